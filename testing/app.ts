import { createApp, defineComponent, h, Transition, type App, type Component } from 'vue'
import { createRouter, createWebHashHistory, RouterView, type RouteRecordRaw } from 'vue-router'
import {
  arrivals,
  startupGate,
  ulmic,
  ULMPlugin,
  type BuildEnv,
  type LoginConfig,
  type PackageConfig,
} from '#framework'
import { makeStore } from './runtime'

export interface TestAppOptions {
  /** Screens by route name; the path is "/" and the name. */
  screens?: Record<string, Component>
  routes?: RouteRecordRaw[]
  start?: string
  /** Config of the package that the screens belong to. */
  config?: Partial<PackageConfig>
  configs?: Record<string, PackageConfig>
  env?: Partial<BuildEnv>
  loginConfig?: Partial<LoginConfig>
  /** Keeps what an earlier start left in the session store, as a reload of the page does. */
  keepSession?: boolean
  root?: Component
  use?: (app: App) => void
}

/** One screen at a time, as the kit's root component shows them, without animation. */
const PlainRoot = defineComponent({
  render: () =>
    h(RouterView, null, {
      default: ({ Component, route }: any) =>
        h(Transition, { css: false }, () =>
          Component
            ? h(Component, { key: route.matched[0]?.meta.isTabbarContainer ? 'tabs' : arrivals.value })
            : null,
        ),
    }),
})

let running: App | undefined

export function stopApp() {
  running?.unmount()
  running = undefined
  document.getElementById('app')?.remove()
  document.body.classList.remove('van-overflow-hidden')
}

/** Starts a whole app in the test's page and waits until its first screen has had its hooks. */
export async function startApp(options: TestAppOptions = {}) {
  stopApp()
  if (!options.keepSession) sessionStorage.clear()
  const place = document.createElement('div')
  place.id = 'app'
  document.body.append(place)

  const config: PackageConfig = {
    PrefixName: 'test',
    ServerPrefixName: 'test-server',
    UrlConfigDictory: {},
    ...options.config,
  }
  const meta = { PrefixName: config.PrefixName }
  const screens = Object.entries(options.screens ?? {})
  const routes: RouteRecordRaw[] = [
    ...(options.routes ?? []),
    ...screens.map(([name, component]) => ({ path: `/${name}`, name, component, meta })),
  ]
  const store = makeStore()
  const router = createRouter({ history: createWebHashHistory(), routes })
  const app = createApp(options.root ?? PlainRoot)
  app.use(store)
  app.use(ULMPlugin, {
    store,
    router,
    configs: { [config.PrefixName]: config, ...options.configs },
    loginConfig: options.loginConfig,
    env: { server: 'development', ...options.env },
  })
  options.use?.(app)
  if (!options.keepSession) await router.replace(options.start ?? routes[0].path)
  app.use(router)
  await router.isReady()
  app.mount(place)
  running = app
  await startupGate()
  await settled()
  return { app, router, store, ulmic }
}

/** Waits until hooks, renderings and short timers that are under way have run. */
export const settled = (ms = 30) => new Promise((resolve) => setTimeout(resolve, ms))

/** Waits until `test` answers something true, and answers it. */
export async function until<T>(test: () => T, what = 'condition', ms = 30_000): Promise<NonNullable<T>> {
  const end = Date.now() + ms
  for (;;) {
    const value = test()
    if (value) return value as NonNullable<T>
    if (Date.now() > end) throw new Error(`not in time: ${what}`)
    await settled(10)
  }
}

/**
 * Keeps the next call whose path contains `path` from being answered. `release` lets it go on, and ends when the app
 * has its answer.
 */
export function holdBack(path: string) {
  const requests = XMLHttpRequest.prototype
  const { open, send } = requests
  let goOn: (() => Promise<unknown>) | undefined
  requests.open = function (this: XMLHttpRequest, ...given: any[]) {
    if (String(given[1]).includes(path)) this.send = (body) => hold(this, body)
    open.apply(this, given as Parameters<typeof open>)
  }
  function hold(request: XMLHttpRequest, body: Parameters<typeof send>[0]) {
    let isCalledOff = false
    request.abort = () => void (isCalledOff = true)
    requests.open = open
    goOn = async () => {
      if (isCalledOff) return
      const end = new Promise((resolve) => request.addEventListener('loadend', resolve))
      send.call(request, body)
      await end
    }
  }
  const held = () => until(() => goOn, `a call of ${path}`)
  return {
    held,
    async release() {
      await (
        await held()
      )()
      await settled()
    },
  }
}
