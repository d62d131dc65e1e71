import { makeModule, type ModulePackage } from '#framework'
import type { ProjectItem } from './src/record/types'
import { routes } from './src/routes'

export const engineeringPackage: ModulePackage = {
  routes,
  config: {
    PrefixName: 'engineering',
    ServerPrefixName: 'eng-server',
    TenantFlagApi: '/eng/mobile/getTenantFlag',
    UploadCacheImageApi: '/eng/mobile/uploadCachePhoto',
    UploadAppImageApi: '/eng/mobile/uploadAppPhoto',
    UrlConfigDictory: {},
    supportOffline: true,
  },
  store: makeModule({
    tenantFlag: { mutation: 'TENANT_FLAG', initial: (): Record<string, any> => ({}) },
    /** The item that was opened last from a list; a reload of the page empties it. */
    currentProjectItem: { mutation: 'CURRENT_PROJECT_ITEM', initial: (): Partial<ProjectItem> => ({}) },
  }),
}
