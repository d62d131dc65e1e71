import { makeModule, type ModulePackage } from '#framework'
import { routes } from './src/routes'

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
    UrlConfigDictory: { '/workorder/mobile/param/initConfigParam': { offline: 1 } },
    supportOffline: true,
  },
  store: makeModule({
    tenantFlag: { mutation: 'TENANT_FLAG', initial: (): Record<string, any> => ({}) },
  }),
}
