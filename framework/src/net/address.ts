import { ulmic } from '../runtime'
import type { PackageConfig, RequestOptions, ServerKind } from '../types'
import { getPackageConfig } from './config'
import { hosts } from './hosts'

/** A build for any other server asks at the page's own host. */
const SERVERS: ServerKind[] = ['production', 'testing', 'k8stest', 'development']

/** Raised when the settings hold no host for a request: it then ends like one that got no answer. */
export class NoAddress extends Error {}

function required(host: string | undefined, what: string) {
  if (host) return host
  throw new NoAddress(`未配置服务地址：${what}`)
}

const withServerSuffix = (label: string) => (label.endsWith('-server') ? label : `${label}-server`)

/** The host rule of "app" and "pos" builds. */
function getBaseUrl(config: PackageConfig | undefined, path: string) {
  const { server, tenantId, netType } = ulmic.runtime.env
  const prefix = config?.PrefixName ?? ''
  const isProduction = server === 'production'
  const label = () => required(config?.ServerPrefixName, prefix)

  if (tenantId === 'normal') {
    const domains: Partial<Record<ServerKind, string>> = {
      production: hosts.productionDomain,
      testing: hosts.testingDomain,
      k8stest: hosts.k8sDomain,
    }
    const host = !isProduction && label() === 'safecheck' ? 'safecheck-server' : label()
    return `http://${host}.${required(domains[server], server)}${path}`
  }
  if (tenantId === 'korvane') {
    return `https://${withServerSuffix(label())}.${required(hosts.korvaneDomain, tenantId)}${path}`
  }
  if (tenantId === 'parvoxa' && isProduction) {
    const host = label().includes('cloud-workorder-server') ? 'workorder-server' : withServerSuffix(label())
    return `http://${host}.${required(hosts.parvoxaDomain, tenantId)}:10004${path}`
  }
  const entry = hosts.baseUrlMap[tenantId]?.[prefix]?.[netType]?.[server]
  return `${tenantId === 'dovi' ? 'https' : 'http'}://${required(entry, `${tenantId} ${prefix}`)}${path}`
}

/** The full address of a request for this build's platform, server kind, tenant and net. */
export function baseUrl({
  url = '',
  prefixName,
  externalServerType,
}: Pick<RequestOptions, 'url' | 'prefixName' | 'externalServerType'>) {
  const { platform, server, isDev } = ulmic.runtime.env
  const config = getPackageConfig(prefixName)
  if (isDev || !SERVERS.includes(server)) return url
  if (platform === 'wx' || platform === 'web') return config?.PrefixName ? `/${config.PrefixName}${url}` : url
  if (server === 'development') return `${config?.DevelopURL ?? ''}${url}`
  if (externalServerType === '1') return `${required(hosts.recordHosts[server], 'e-record')}${url}`
  return getBaseUrl(config, url)
}

/** The address of another server of the maker, by the first label of its host. */
export function otherUrl(path: string, prefixName: string, hostLabel: string) {
  const { platform, server, isDev } = ulmic.runtime.env
  if (isDev || platform === 'web' || !SERVERS.includes(server)) return path
  if (platform === 'wx') return prefixName ? `/${prefixName}${path}` : path
  if (server === 'production') return `http://${hostLabel}.${hosts.productionDomain}${path}`
  if (server === 'k8stest') return `http://${withServerSuffix(hostLabel)}.${hosts.k8sDomain}${path}`
  return `http://${hostLabel}.${hosts.qualityDomain}${path}`
}
