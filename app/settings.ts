import type { CommonSettings } from '#common'
import type { BuildEnv, Hosts, OutsideServices } from '#framework'
import type { ProductSettings } from '#shared'

/**
 * The settings of a build, read from the environment here and nowhere else. `npm start` shows the app as a
 * browser has it, on the simulated servers; a production build is for the phone shell unless told otherwise.
 */
const given = import.meta.env
const { MODE } = given
const DEV = given.DEV || MODE === 'lab'

const inShell = MODE === 'shell'
const choose = (name: string, production: string, development: string) =>
  (given[`VITE_${name}`] as string | undefined) ?? (DEV ? development : production)
const flag = (name: string, production: boolean, development = false) =>
  choose(name, String(production), String(development)) === 'true'

export const env: BuildEnv = {
  platform: choose('PLATFORM', 'app', inShell ? 'app' : 'web') as BuildEnv['platform'],
  server: choose('SERVER', 'production', 'development') as BuildEnv['server'],
  monitor: flag('MONITOR', true),
  isDev: flag('IS_DEV', false),
  tenantId: choose('TENANT_ID', 'qo', 'normal'),
  netType: choose('NET_TYPE', 'outerNet', 'innerNet') as BuildEnv['netType'],
}

const json = (text: string | undefined) => (text ? JSON.parse(text) : {})

export const hosts: Hosts = {
  productionDomain: given.VITE_PRODUCTION_DOMAIN ?? '',
  testingDomain: given.VITE_TESTING_DOMAIN ?? '',
  qualityDomain: given.VITE_QUALITY_DOMAIN ?? '',
  k8sDomain: given.VITE_K8S_DOMAIN ?? '',
  recordHosts: json(given.VITE_RECORD_HOSTS),
  korvaneDomain: given.VITE_KORVANE_DOMAIN ?? '',
  parvoxaDomain: given.VITE_PARVOXA_DOMAIN ?? '',
  baseUrlMap: json(given.VITE_BASE_URL_MAP),
}

export const outside: OutsideServices = {
  shellBridge: given.VITE_SHELL_BRIDGE ?? '../bridge.js',
  wxSdk: given.VITE_WX_SDK ?? '',
  monitorClient: given.VITE_MONITOR_CLIENT ?? '',
  monitorPid: given.VITE_MONITOR_PID ?? '',
  monitorReports: given.VITE_MONITOR_REPORTS ?? '',
  geocoder: choose('GEOCODER', '', location.origin),
  mapKey: given.VITE_MAP_KEY ?? '',
  aMapScript: given.VITE_AMAP_SCRIPT ?? '',
  aMapKey: given.VITE_AMAP_KEY ?? '',
  officeViewer: choose('OFFICE_VIEWER', '', '/officeViewer?src='),
  mapSource: given.VITE_MAP_SOURCE ?? '',
}

/** Where builds for the phone with the server kind "development" find every package's server. */
export const developUrl: string = given.VITE_DEVELOP_URL ?? ''

export const common: CommonSettings = {
  chatProduction: given.VITE_CHAT_PRODUCTION ?? '',
  chatTesting: choose('CHAT_TESTING', '', '/simulator'),
  filingText: choose('FILING_TEXT', '', '栖川移动作业 开发版'),
  filingSite: given.VITE_FILING_SITE ?? '',
  portalProduction: given.VITE_PORTAL_PRODUCTION ?? '',
  portalTesting: choose('PORTAL_TESTING', '', 'https://portal.invalid'),
  cardLinkKey: choose('CARD_LINK_KEY', '', '栖川样例'),
}

export const products: ProductSettings = {
  signingPage: choose('SIGNING_PAGE', '', location.origin),
  billView: choose('BILL_VIEW', '', location.origin),
  cardServer: choose('CARD_SERVER', '', `${location.origin}/cardserverweb/`),
  heatStationProduct: choose('HEAT_STATION_PRODUCT', '', 'P0218'),
  mapCity: choose('MAP_CITY', '', '栖川市'),
  budgetPath: choose('BUDGET_PATH', '', '/eng/mobile/budget/selectList'),
  meterCachePhotoPath: import.meta.env.VITE_METER_CACHE_PHOTO_PATH ?? '/meterread/mobile/uploadCachePhoto',
  meterAppPhotoPath: import.meta.env.VITE_METER_APP_PHOTO_PATH ?? '/meterread/mobile/uploadAppPhoto',
}
