import type { ComponentPublicInstance } from 'vue'
import type { Router } from 'vue-router'
import type { Store } from 'vuex'
import type { BuildEnv, ClientInfo, LoginConfig, PackageConfig, Runtime } from './types'

/** The root component as the services use it. */
export interface RootView extends ComponentPublicInstance {
  checkLoginState?: (opId?: string, oldOpId?: string) => void
  /** Answers `false` when the dialog was open already. */
  showNFC: () => boolean
  closeNFC: () => void
  showVoice: (onConfirm?: () => void, onCancel?: () => void) => void
}

export interface Ulmic {
  store: Store<any>
  router: Router
  runtime: Runtime
  const: { version: string; client: Partial<ClientInfo>; clientType: 1 | 2 | '' }
  /** The WeChat SDK in "wx" mode once it has loaded, else the empty text. */
  wx: any
  rootView?: RootView
}

export interface InstallOptions {
  store: Store<any>
  router: Router
  configs?: Record<string, PackageConfig>
  loginConfig?: Partial<LoginConfig>
  env?: Partial<BuildEnv>
}

const envDefaults: BuildEnv = {
  platform: 'web',
  server: 'testing',
  monitor: false,
  isDev: false,
  tenantId: 'normal',
  netType: 'innerNet',
}

const loginDefaults: LoginConfig = { forceLogin: false, loginPageName: '', uniqueKey: '' }

/** Fields that are absent or false-like take their default. */
function withDefaults<T extends object>(defaults: T, given: Partial<T> = {}): T {
  const result = { ...defaults }
  for (const key of Object.keys(defaults) as (keyof T)[]) {
    if (given[key]) result[key] = given[key] as T[keyof T]
  }
  return result
}

/** The global runtime object. One per loaded page; filled by the install step, read by every package. */
export const ulmic = {} as Ulmic

export function createUlmic({ store, router, configs = {}, loginConfig, env }: InstallOptions) {
  Object.assign(ulmic, {
    store,
    router,
    runtime: {
      configs,
      currentConfig: '',
      pageList: [],
      currentPageIndex: 0,
      env: withDefaults(envDefaults, env),
      loginConfig: withDefaults(loginDefaults, loginConfig),
      isChangePage: false,
    },
    const: { version: '', client: {}, clientType: '' },
    wx: '',
    rootView: undefined,
  } satisfies Ulmic)
  Object.assign(globalThis, { ulmic })
  return ulmic
}

/** "app" and "pos": the builds that run inside the phone shell and reach its plugins. */
export function inShell() {
  const { platform } = ulmic.runtime.env
  return platform === 'app' || platform === 'pos'
}

declare global {
  interface Window {
    ulmic: Ulmic
  }
}
