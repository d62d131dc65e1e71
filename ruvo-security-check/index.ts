/*
 * Describes the safety check module to the framework: its routes, server paths, data model and
 * store. The store's one entry, tenantFlag, begins as an empty object that a function makes.
 */
import { makeModule, type ModulePackage } from '#framework'
import { dataModel } from './src/models'
import { routes } from './src/routes'
import { urls } from './src/urls'

export const securityCheckPackage: ModulePackage = {
  routes,
  config: {
    PrefixName: 'safechecknew',
    ServerPrefixName: 'safecheck',
    WxConfigApi: '',
    WxAuthenticateApi: '',
    UploadCacheImageApi: '/safecheck/mobile/uploadCachePhoto',
    UploadAppImageApi: '/safecheck/mobile/uploadAppPhoto',
    TenantFlagApi: '/safecheck/mobile/getTenantFlag',
    UrlConfigDictory: urls,
  },
  store: makeModule({
    tenantFlag: { mutation: 'TENANT_FLAG', initial: (): Record<string, any> => ({}) },
  }),
  dataModel,
}
