/*
 * Describes the patrol module to the framework: its routes, its settings with offline support off,
 * and a store whose `tenantFlag` begins as an empty object.
 */
import { makeModule, type ModulePackage } from '#framework'
import { routes } from './src/routes'

export const patrolPackage: ModulePackage = {
  routes,
  config: {
    PrefixName: 'patrol',
    ServerPrefixName: 'patrol-server',
    UploadCacheImageApi: '/app/uploadCachePhoto',
    UploadAppImageApi: '/app/uploadAppPhoto',
    UrlConfigDictory: {},
    supportOffline: false,
  },
  store: makeModule({
    tenantFlag: { mutation: 'TENANT_FLAG', initial: (): Record<string, any> => ({}) },
  }),
}
