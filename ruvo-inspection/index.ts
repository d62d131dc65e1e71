/*
 * Describes the inspection module to the framework: routes, server prefix, upload addresses,
 * offline support, and a store that holds the tenant's flags, empty at first.
 */
import { makeModule, type ModulePackage } from '#framework'
import { routes } from './src/routes'

export const inspectionPackage: ModulePackage = {
  routes,
  config: {
    PrefixName: 'inspection',
    ServerPrefixName: 'inspect-server',
    UploadCacheImageApi: '/inspect/mobile/uploadCachePhoto',
    UploadAppImageApi: '/inspect/mobile/uploadAppPhoto',
    UrlConfigDictory: {},
    supportOffline: true,
  },
  store: makeModule({
    tenantFlag: { mutation: 'TENANT_FLAG', initial: (): Record<string, any> => ({}) },
  }),
}
