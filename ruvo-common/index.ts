import type { ModulePackage } from '#framework'
import { routes } from './src/routes'
import { commonStore } from './src/store'

export { setCommonSettings, type CommonSettings } from './src/settings'
export { setDataModels } from './src/utils/localData'

/** The package that every user passes through: login, home, messages, account and the like. */
export const commonPackage: ModulePackage = {
  routes,
  config: {
    PrefixName: 'tolvar',
    ServerPrefixName: 'tolvar-server',
    WxConfigApi: '',
    DeleteImageApi: '',
    UploadImageApi: '',
    UploadCacheImageApi: '/tolvar/common/file/uploadCachePhoto',
    UploadAppImageApi: '/tolvar/common/file/uploadPhoto',
    TenantFlagApi: '/tolvar/common/tenantFlag',
    waitsForFlags: false,
    UrlConfigDictory: {
      '/tolvar/common/tenantFlag': { offline: 1 },
      '/tolvar/common/front/notice/query': { offline: 1 },
      '/tolvar/homepage/panel': { offline: 1 },
      '/tolvar/homepage/analyze/getProductList': { offline: 1 },
      '/tolvar/homepage/analyze/productAnalze': { offline: 1 },
      '/tolvar/message/getProductList': { offline: 1 },
      '/tolvar/user/getUserInfo': { offline: 1 },
    },
  },
  store: commonStore,
}
