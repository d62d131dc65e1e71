import { ulmic, type ModelClass, type ModulePackage, type PackageConfig } from '#framework'
import type { RouteRecordRaw } from 'vue-router'
import type { Module } from 'vuex'

/** The old work-order server has no screens; others reach it by naming its package. */
const OLD_WORK_ORDERS: PackageConfig = {
  PrefixName: 'workorder',
  ServerPrefixName: 'workorder-server',
  WxConfigApi: '',
  DeleteImageApi: '',
  UploadImageApi: '',
  UploadCacheImageApi: '',
  UploadAppImageApi: '',
  TenantFlagApi: '/workorder/mobile/getTenantFlag',
  UrlConfigDictory: {},
  supportOffline: false,
}

function stamp(route: RouteRecordRaw, PrefixName: string) {
  route.meta = { ...route.meta, PrefixName }
}

/**
 * Joins the packages' configs, store modules and routes; a route name that comes again is dropped.
 * `developUrl` is where development builds for the phone find the servers of all packages.
 */
export function joinPackages(packages: ModulePackage[], developUrl = '') {
  const configs: Record<string, PackageConfig> = {}
  const modules: Record<string, Module<any, any>> = {}
  const dataModels: Record<string, Record<string, ModelClass>> = {}
  const routes: RouteRecordRaw[] = []
  const names = new Set<unknown>()

  for (const { config, store, dataModel, routes: own } of packages) {
    const { PrefixName } = config
    configs[PrefixName] = { DevelopURL: developUrl, ...config }
    if (store) modules[PrefixName] = store
    if (dataModel) dataModels[PrefixName] = dataModel
    for (const route of own) {
      stamp(route, PrefixName)
      if (route.meta?.isTabbarContainer) route.children?.forEach((child) => stamp(child, PrefixName))
      if (route.name && names.has(route.name)) continue
      names.add(route.name)
      routes.push(route)
    }
  }
  configs[OLD_WORK_ORDERS.PrefixName] = { DevelopURL: developUrl, ...OLD_WORK_ORDERS }
  return { configs, modules, dataModels, routes }
}

/** Written into the parameters of every request, with the user and the constants of that moment. */
export function addCommonParams(params: Record<string, any>) {
  const { runtime, store, const: constants } = ulmic
  const { isDev, platform } = runtime.env
  const channelType = isDev || platform === 'wx' ? 1 : platform === 'web' ? 3 : 2
  Object.assign(params, {
    channelType,
    accountType: channelType,
    accountNo: store.state.ulmic.opId,
    timestamp: Date.now(),
    clientInfo: JSON.stringify(constants.client),
    clientType: constants.clientType,
    version: constants.version,
  })
}
