import type { RouteLocationNormalized, RouteRecordRaw } from 'vue-router'
import type { Module } from 'vuex'
import type { ModelClass } from './dao/model'

export type Platform = 'app' | 'pos' | 'wx' | 'web'
export type ServerKind = 'production' | 'testing' | 'k8stest' | 'development'
export type NetType = 'innerNet' | 'outerNet'

/** Fixed by the build. */
export interface BuildEnv {
  platform: Platform
  server: ServerKind
  monitor: boolean
  isDev: boolean
  tenantId: string
  netType: NetType
}

export interface LoginConfig {
  forceLogin: boolean
  loginPageName: string
  uniqueKey: string
}

/** One declared index of a data model. Fuzzy entries filter results and are never part of a physical index. */
export interface IndexSpec {
  index: IndexEntry[]
  unique?: boolean
}

export type IndexEntry = string | { key: string; fuzzy?: boolean; rangNumber?: boolean }

/** A part of a key that the model computes; rows know it by `name` only. */
export interface ComputedKeyPart {
  name: string
}

export type KeyPart = string | ComputedKeyPart
export type KeyPath = KeyPart | KeyPart[]

export interface CompareTree {
  [field: string]: '' | CompareTree
}

/** Carried by every stored row. */
export interface ModelDescription {
  _storeName: string
  _keyPath: KeyPath
  _indexs: IndexSpec[]
  _direction: 'next' | 'prev'
  _compareKeys: CompareTree
  _orderBy: string[]
}

export interface DataConfig {
  model: ModelDescription
  /** 0: `result` is one record; 1: a list of records. */
  type: 0 | 1
  /** Request parameters that name the numbering field of a list. */
  order?: string | string[]
}

export interface UrlConfig {
  /** 0: server only; 1: the device's answer first; 2: the device's answer only while working offline. */
  offline: 0 | 1 | 2
  dataConfig?: DataConfig
}

export interface PackageConfig {
  PrefixName: string
  ServerPrefixName: string
  WxConfigApi?: string
  WxAuthenticateApi?: string | string[]
  DeleteImageApi?: string
  UploadImageApi?: string
  UploadCacheImageApi?: string
  UploadAppImageApi?: string
  /** Answers the package's switches, which its store module keeps as `tenantFlag`. */
  TenantFlagApi?: string
  /** False where screens follow the switches as these come; else they are displayed with them. */
  waitsForFlags?: boolean
  DevelopURL?: string
  /** Spelt so in every package. */
  UrlConfigDictory?: Record<string, UrlConfig>
  /** Absent counts as true. */
  supportOffline?: boolean
}

export interface ModulePackage {
  routes: RouteRecordRaw[]
  config: PackageConfig
  store?: Module<any, any>
  dataModel?: Record<string, ModelClass>
}

/** A page given to the page stack: a route name, or a location. */
export interface PageLocation {
  name?: string
  path?: string
  params?: Record<string, any>
  query?: Record<string, any>
  /** A package's own mark; it stays with the entry in the stack. */
  pageType?: string
}

export type PageTarget = string | PageLocation

export interface PageEntry {
  pageUrl: PageTarget
  params?: Record<string, any>
  uiCache?: Record<string, any> | null
  /** Data of components inside the screen, by the name that they gave themselves. */
  parts?: Record<string, Record<string, any>>
  /** How far the screen was scrolled. */
  scrollTop?: number
  /** Where its address stands in the browser's history. */
  place?: number
}

export interface ClientInfo {
  deviceName: string
  productName: string
  systemName: string
  systemVersion: string
  agent: string
}

export interface Runtime {
  configs: Record<string, PackageConfig>
  /** The config of the current screen's package; the empty text before the first screen. */
  currentConfig: PackageConfig | '' | undefined
  pageList: PageEntry[]
  currentPageIndex: number
  env: BuildEnv
  loginConfig: LoginConfig
  isChangePage: boolean
  transitionPromise?: Promise<void>
  localPath?: string
}

export interface ResponseEnvelope<T = any> {
  responseCode: string
  message: string
  result: T
  args?: { totalCount?: number; startNum?: number } & Record<string, any>
  /** A list read from the on-device database, where rows that are done leave gaps in the numbering. */
  isLocal?: boolean
  /** "1": the message is to be confirmed by the user. */
  msgTipType?: string
}

export type CancelHandle = () => void

export interface RequestOptions {
  url?: string
  /** The service writes the common parameters into this record. */
  params?: Record<string, any> | FormData
  prefixName?: string
  externalServerType?: string
  timeout?: number
  requestHeaderType?: 'form' | 'json' | 'upload'
  headers?: Record<string, string>
  method?: 'get' | 'post'
  cancel?: (handle?: CancelHandle) => void
  before?: () => void
  complete?: (response?: ResponseEnvelope) => void
  /** Runs where no other outcome follows: the login is over, or the request was called off. */
  dropped?: () => void
  /** Skip the device's answer. */
  force?: boolean
  /** Send also while a navigation is under way. */
  unfiltered?: boolean
  /** A navigation does not call the request off. */
  outlivesPage?: boolean
  /** Do not keep the answer on the device. */
  notRenew?: boolean
  /** For downloads: an answer that the device does not take has failed. */
  mustKeep?: boolean
  /** Set by the service: the parameters as the caller gave them. */
  copyParams?: Record<string, any>
}

export interface DaoResult<T = any> {
  success: boolean
  result: T
  msg: string
  isFinishedMore?: boolean
}

export type { RouteLocationNormalized }
