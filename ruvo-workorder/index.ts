/*
 * Describes the work order module to the framework: its routes, its server paths and its store.
 * `meterForm` reads `tenantFlag` through getters under "cloudworkorder", so that name and
 * `PrefixName` belong together; the flags start as an empty record.
 */
import { makeModule, type ModulePackage } from '#framework'
import { routes } from './src/routes'
import { urls } from './src/urls'

export const workorderPackage: ModulePackage = {
  routes,
  config: {
    PrefixName: 'cloudworkorder',
    ServerPrefixName: 'cloud-workorder-server',
    WxConfigApi: '/workorder/mobile/wxconfig/getWxConfig',
    DeleteImageApi: '',
    UploadImageApi: '',
    UploadCacheImageApi: '/workorder/mobile/uploadCachePhoto',
    UploadAppImageApi: '/workorder/mobile/uploadAppPhoto',
    TenantFlagApi: '/workorder/mobile/param/initConfigParam',
    UrlConfigDictory: urls,
    supportOffline: true,
  },
  store: makeModule({
    tenantFlag: { mutation: 'TENANT_FLAG', initial: (): Record<string, any> => ({}) },
  }),
}
