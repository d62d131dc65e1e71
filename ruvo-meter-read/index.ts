/*
 * Describes the meter reading module to the framework: routes, addresses, data models, and a store
 * for the tenant's flags.
 */
import { makeModule, type ModulePackage } from '#framework'
import { productSettings } from '#shared'
import { dataModel } from './src/models'
import { routes } from './src/routes'
import { urls } from './src/urls'

export const meterReadPackage: ModulePackage = {
  routes,
  config: {
    PrefixName: 'meterreadnew',
    ServerPrefixName: 'meterread-server',
    // As a getter it reads the path at each use, so a setting changed after this module has loaded
    // still counts.
    get UploadCacheImageApi() {
      return productSettings.meterCachePhotoPath
    },
    get UploadAppImageApi() {
      return productSettings.meterAppPhotoPath
    },
    TenantFlagApi: '/meterread/mobile/querySysUserInfo',
    UrlConfigDictory: urls,
  },
  store: makeModule({
    tenantFlag: { mutation: 'TENANT_FLAG', initial: (): Record<string, any> => ({}) },
  }),
  dataModel,
}
