/*
 * Checks which address a request gets in a given build. Hosts and package configs are set once;
 * each case then rewrites the shared `ulmic.runtime.env` through `build`, which has to run before
 * `ULMNet.baseUrl` or `ULMNet.otherUrl` is asked. Requests for which the tables hold no host go
 * through `logOf`, where the order of the logged steps is compared instead of an address.
 */
import { beforeAll, expect, test } from 'vitest'
import { startRuntime } from '#testing/runtime'
import { ulmic } from '../runtime'
import type { BuildEnv, RequestOptions } from '../types'
import { setHosts } from './hosts'
import { logOf } from './samples'
import { ULMNet } from './service'

/**
 * The outer net has no testing host, and an empty `inner` leaves an empty production host, which
 * `required` treats like a missing one.
 */
const net = (inner: string, outer: string) => ({
  innerNet: { production: inner, testing: `${inner}-test` },
  outerNet: { production: outer },
})

beforeAll(() => {
  const make = (PrefixName: string, ServerPrefixName: string) => ({
    PrefixName,
    ServerPrefixName,
    DevelopURL: 'http://local:8080',
  })
  const configs = {
    safechecknew: make('safechecknew', 'safecheck'),
    tolvar: make('tolvar', 'tolvar-server'),
    cloudworkorder: make('cloudworkorder', 'cloud-workorder-server'),
  }
  // A prefix that `configs` lacks falls back to this one, so 'unknown' in a wx build gives
  // '/test/p'.
  startRuntime({ configs }).runtime.currentConfig = make('test', 'test-server')
  setHosts({
    productionDomain: 'live',
    testingDomain: 'test',
    qualityDomain: 'quality',
    k8sDomain: 'k8s',
    recordHosts: { production: 'https://records' },
    korvaneDomain: 'korvane',
    parvoxaDomain: 'parvoxa',
    baseUrlMap: {
      lumet: { safechecknew: net('', ''), tolvar: net('10.0.0.1:80', 'lumet:81/tolvar') },
      dovi: { tolvar: net('dovi', 'dovi') },
      parvoxa: { tolvar: net('10.0.0.2', '') },
    },
  })
})

/**
 * Sets all the defaults again each time, so a field that one case changed, such as `isDev`, does
 * not reach the next; `env` comes last and wins.
 */
const build = (env: Partial<BuildEnv>) =>
  Object.assign(ulmic.runtime.env, {
    platform: 'app',
    server: 'production',
    isDev: false,
    tenantId: 'normal',
    netType: 'innerNet',
    ...env,
  })

test('the address of a request follows from the build', async () => {
  const cases: [env: Partial<BuildEnv>, prefixName: string, address: string, options?: RequestOptions][] = [
    [{}, 'safechecknew', 'http://safecheck.live/p'],
    [{ server: 'testing' }, 'safechecknew', 'http://safecheck-server.test/p'],
    [{ server: 'k8stest', platform: 'pos' }, 'tolvar', 'http://tolvar-server.k8s/p'],
    [{ server: 'development' }, 'tolvar', 'http://local:8080/p', { externalServerType: '1' }],
    [{}, 'tolvar', 'https://records/p', { externalServerType: '1' }],
    [{ isDev: true }, 'tolvar', '/p'],
    [{ platform: 'web' }, 'tolvar', '/tolvar/p', { externalServerType: '1' }],
    [{ platform: 'wx', server: 'development' }, 'unknown', '/test/p'],
    [{ tenantId: 'korvane', server: 'testing' }, 'safechecknew', 'https://safecheck-server.korvane/p'],
    [{ tenantId: 'korvane' }, 'tolvar', 'https://tolvar-server.korvane/p'],
    [{ tenantId: 'parvoxa' }, 'cloudworkorder', 'http://workorder-server.parvoxa:10004/p'],
    [{ tenantId: 'parvoxa' }, 'safechecknew', 'http://safecheck-server.parvoxa:10004/p'],
    [{ tenantId: 'parvoxa', server: 'testing' }, 'tolvar', 'http://10.0.0.2-test/p'],
    [{ tenantId: 'lumet' }, 'tolvar', 'http://10.0.0.1:80/p'],
    [{ tenantId: 'lumet', netType: 'outerNet' }, 'tolvar', 'http://lumet:81/tolvar/p'],
    [{ tenantId: 'dovi', server: 'testing' }, 'tolvar', 'https://dovi-test/p'],
  ]
  for (const [env, prefixName, address, options] of cases) {
    build(env)
    expect(ULMNet.baseUrl({ url: '/p', prefixName, ...options }), JSON.stringify(env)).toBe(address)
  }
})

test('a request to a server that the tenant does not have ends like one without an answer', async () => {
  // Three ways to have no host: an empty production entry, no entry for k8stest, and a tenant
  // without any entries.
  const cases: [Partial<BuildEnv>, string][] = [
    [{ tenantId: 'lumet' }, 'safechecknew'],
    [{ tenantId: 'lumet', server: 'k8stest' }, 'tolvar'],
    [{ tenantId: 'nobody' }, 'tolvar'],
  ]
  for (const [env, prefixName] of cases) {
    build(env)
    expect(await logOf({ url: '/p', prefixName }, 3)).toEqual(['before', 'complete', 'error'])
  }
})

test('the address of another server of the maker', () => {
  // Development shares the quality host here, whereas `baseUrl` would take the package's
  // `DevelopURL`.
  const cases: [Partial<BuildEnv>, string][] = [
    [{}, 'http://bills.live/p'],
    [{ server: 'development' }, 'http://bills.quality/p'],
    [{ server: 'k8stest' }, 'http://bills-server.k8s/p'],
    [{ platform: 'web' }, '/p'],
    [{ platform: 'wx' }, '/tolvar/p'],
  ]
  for (const [env, address] of cases) {
    build(env)
    expect(ULMNet.otherUrl('/p', 'tolvar', 'bills')).toBe(address)
  }
})
