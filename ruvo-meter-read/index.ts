import { makeModule, type ModulePackage } from '#framework'
import { routes } from './src/routes'

export const meterReadPackage: ModulePackage = {
  routes,
  config: {
    PrefixName: 'meterreadnew',
    ServerPrefixName: 'meterread-server',
    UploadCacheImageApi: '/meterread/mobile/uploadCachePhoto',
    UploadAppImageApi: '/meterread/mobile/uploadAppPhoto',
    UrlConfigDictory: { '/meterread/mobile/querySysUserInfo': { offline: 1 } },
  },
  store: makeModule({
    tenantFlag: { mutation: 'TENANT_FLAG', initial: (): Record<string, any> => ({}) },
  }),
}
