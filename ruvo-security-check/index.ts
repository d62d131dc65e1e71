import { makeModule, type ModulePackage } from '#framework'
import { routes } from './src/routes'

export const securityCheckPackage: ModulePackage = {
  routes,
  config: {
    PrefixName: 'safechecknew',
    ServerPrefixName: 'safecheck',
    WxConfigApi: '',
    WxAuthenticateApi: '',
    UploadCacheImageApi: '/safecheck/mobile/uploadCachePhoto',
    UploadAppImageApi: '/safecheck/mobile/uploadAppPhoto',
    UrlConfigDictory: { '/safecheck/mobile/getTenantFlag': { offline: 1 } },
  },
  store: makeModule({
    tenantFlag: { mutation: 'TENANT_FLAG', initial: (): Record<string, any> => ({}) },
  }),
}
