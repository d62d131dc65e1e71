import type { ModulePackage } from '#framework'
import { setMapStandIn } from '#ui'
import type { RouteRecordRaw } from 'vue-router'

/** Pages for trying things out by hand, in development only: open them at their address, e.g. #/labForm. */
const routes: RouteRecordRaw[] = [
  { path: '/labForm', name: 'labForm', component: () => import('./form/index.vue') },
  { path: '/labWidgets', name: 'labWidgets', component: () => import('./widgets/index.vue') },
]

setMapStandIn(async () => (await import('../maps')).plainMap)

export const labPackage: ModulePackage = {
  routes,
  config: {
    PrefixName: 'lab',
    ServerPrefixName: 'lab-server',
    UploadCacheImageApi: '/tolvar/common/file/uploadCachePhoto',
    UploadAppImageApi: '/tolvar/common/file/uploadPhoto',
    UrlConfigDictory: {},
  },
}
