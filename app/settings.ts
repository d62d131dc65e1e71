/*
 * Turns the build's environment variables into the typed constants that the start of the app hands
 * to the framework and the packages. Vite writes the variables into the code when it builds, so a
 * finished build can't be changed through its surroundings. Where a variable isn't given, a
 * default takes its place, which for many settings differs between development and production.
 */
import type { CommonSettings } from '#common'
import type { BuildEnv, Hosts, OutsideServices } from '#framework'
import type { ProductSettings } from '#shared'

/**
 * The settings of a build, read from the environment here and nowhere else. `npm start` shows the app as a
 * browser has it, on the simulated servers; a production build is for the phone shell unless told otherwise.
 *
 * Each is read by its full name: used as a whole, the environment of the building machine would ship as a whole.
 */
const DEV = import.meta.env.DEV || import.meta.env.MODE === 'lab'

/**
 * Matters in development only: there it turns the default platform from 'web' to 'app'. The
 * production default is 'app' anyway.
 */
const inShell = import.meta.env.MODE === 'shell'
/**
 * Only an undefined variable falls back to a default. One that is given but empty counts as given,
 * so it can switch off a development default.
 */
const choose = (given: string | undefined, production: string, development: string) =>
  given ?? (DEV ? development : production)
/**
 * Only the exact text 'true' gives true; '1' or 'TRUE' gives false. With nothing given,
 * flag(undefined, true) is true in production and false in development, as the third parameter is
 * false unless passed.
 */
const flag = (given: string | undefined, production: boolean, development = false) =>
  choose(given, String(production), String(development)) === 'true'

/**
 * The casts check nothing: a misspelt platform or server passes through as it was given. Without
 * variables a production build gets 'app', 'production' and tenant 'qo', development gets 'web',
 * 'development' and 'normal'.
 */
export const env: BuildEnv = {
  platform: choose(import.meta.env.VITE_PLATFORM, 'app', inShell ? 'app' : 'web') as BuildEnv['platform'],
  server: choose(import.meta.env.VITE_SERVER, 'production', 'development') as BuildEnv['server'],
  monitor: flag(import.meta.env.VITE_MONITOR, true),
  isDev: flag(import.meta.env.VITE_IS_DEV, false),
  tenantId: choose(import.meta.env.VITE_TENANT_ID, 'qo', 'normal'),
  netType: choose(import.meta.env.VITE_NET_TYPE, 'outerNet', 'innerNet') as BuildEnv['netType'],
}

/**
 * Unset and empty both give an empty object. Malformed JSON throws while this module loads, so the
 * app doesn't start at all.
 */
const json = (text: string | undefined) => (text ? JSON.parse(text) : {})

/**
 * These have no separate development defaults: what isn't given is empty text, or an empty object
 * for the two that hold JSON.
 */
export const hosts: Hosts = {
  productionDomain: import.meta.env.VITE_PRODUCTION_DOMAIN ?? '',
  testingDomain: import.meta.env.VITE_TESTING_DOMAIN ?? '',
  qualityDomain: import.meta.env.VITE_QUALITY_DOMAIN ?? '',
  k8sDomain: import.meta.env.VITE_K8S_DOMAIN ?? '',
  recordHosts: json(import.meta.env.VITE_RECORD_HOSTS),
  korvaneDomain: import.meta.env.VITE_KORVANE_DOMAIN ?? '',
  parvoxaDomain: import.meta.env.VITE_PARVOXA_DOMAIN ?? '',
  baseUrlMap: json(import.meta.env.VITE_BASE_URL_MAP),
}

/**
 * The defaults passed to choose are worked out even when they aren't used, so location is read in
 * production too and this module needs a place where it exists.
 */
export const outside: OutsideServices = {
  shellBridge: import.meta.env.VITE_SHELL_BRIDGE ?? '../bridge.js',
  wxSdk: import.meta.env.VITE_WX_SDK ?? '',
  monitorClient: import.meta.env.VITE_MONITOR_CLIENT ?? '',
  monitorPid: import.meta.env.VITE_MONITOR_PID ?? '',
  monitorReports: import.meta.env.VITE_MONITOR_REPORTS ?? '',
  geocoder: choose(import.meta.env.VITE_GEOCODER, '', location.origin),
  mapKey: import.meta.env.VITE_MAP_KEY ?? '',
  aMapScript: import.meta.env.VITE_AMAP_SCRIPT ?? '',
  aMapKey: import.meta.env.VITE_AMAP_KEY ?? '',
  officeViewer: choose(import.meta.env.VITE_OFFICE_VIEWER, '', '/officeViewer?src='),
  mapSource: import.meta.env.VITE_MAP_SOURCE ?? '',
}

/** Where builds for the phone with the server kind "development" find every package's server. */
export const developUrl: string = import.meta.env.VITE_DEVELOP_URL ?? ''

/**
 * Most defaults here serve development only; a production build without the variables gets empty
 * text for them. The approval path is the same in both.
 */
export const common: CommonSettings = {
  chatProduction: import.meta.env.VITE_CHAT_PRODUCTION ?? '',
  chatTesting: choose(import.meta.env.VITE_CHAT_TESTING, '', '/simulator'),
  filingText: choose(import.meta.env.VITE_FILING_TEXT, '', '栖川移动作业 开发版'),
  filingSite: import.meta.env.VITE_FILING_SITE ?? '',
  portalProduction: import.meta.env.VITE_PORTAL_PRODUCTION ?? '',
  portalTesting: choose(import.meta.env.VITE_PORTAL_TESTING, '', 'https://portal.invalid'),
  approvalPath: import.meta.env.VITE_APPROVAL_PATH ?? '/tolvar/user/apply/detail',
  cardLinkKey: choose(import.meta.env.VITE_CARD_LINK_KEY, '', '栖川样例'),
}

/**
 * In development the servers default to the page's own origin. The two photo paths use ?? instead
 * of choose because their default holds for production as well.
 */
export const products: ProductSettings = {
  signingPage: choose(import.meta.env.VITE_SIGNING_PAGE, '', location.origin),
  billView: choose(import.meta.env.VITE_BILL_VIEW, '', location.origin),
  cardServer: choose(import.meta.env.VITE_CARD_SERVER, '', `${location.origin}/cardserverweb/`),
  heatStationProduct: choose(import.meta.env.VITE_HEAT_STATION_PRODUCT, '', 'P0218'),
  mapCity: choose(import.meta.env.VITE_MAP_CITY, '', '栖川市'),
  budgetPath: choose(import.meta.env.VITE_BUDGET_PATH, '', '/eng/mobile/budget/selectList'),
  transfersPath: choose(import.meta.env.VITE_TRANSFERS_PATH, '', '/safecheck/mobile/problem/turnRecordList'),
  meterCachePhotoPath: import.meta.env.VITE_METER_CACHE_PHOTO_PATH ?? '/meterread/mobile/uploadCachePhoto',
  meterAppPhotoPath: import.meta.env.VITE_METER_APP_PHOTO_PATH ?? '/meterread/mobile/uploadAppPhoto',
}
