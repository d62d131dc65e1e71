import { makeModule, type ModulePackage } from '#framework'
import { routes } from './src/routes'

export const engineeringPackage: ModulePackage = {
  routes,
  config: {
    PrefixName: 'engineering',
    ServerPrefixName: 'eng-server',
    UploadCacheImageApi: '/eng/mobile/uploadCachePhoto',
    UploadAppImageApi: '/eng/mobile/uploadAppPhoto',
    TenantFlagApi: '/eng/mobile/getTenantFlag',
    UrlConfigDictory: {},
    supportOffline: false,
  },
  store: makeModule({
    tenantFlag: { mutation: 'TENANT_FLAG', initial: (): Record<string, any> => ({}) },
  }),
}
