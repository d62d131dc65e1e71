import type { App } from 'vue'
import { ulmic } from './runtime'
import { outside } from './shell/outside'
import { loadScript } from './shell/script'

interface ErrorPlace {
  filename: string
  lineno: number | string
  colno: number | string
}

/** The monitoring service's client, as far as it is used here. */
interface MonitorClient {
  error: (error: Error, place: ErrorPlace) => void
  setConfig: (settings: object) => void
}

declare global {
  interface Window {
    /** The client while one is running. Its script finds its settings here and takes this place. */
    __bl?: MonitorClient & { config?: object }
  }
}

export const configureMonitor = (settings: object) => window.__bl?.setConfig(settings)

/** In WeChat the page's address holds the login's token. */
const withoutQuery = (address: string) => address.replace(/\?[^#]*/g, '')

let isReporting = false

function report(message: string, place: ErrorPlace) {
  // The client may write errors of its own to the console, which ends up here.
  if (isReporting) return
  isReporting = true
  try {
    window.__bl?.error(new Error(message), { ...place, filename: withoutQuery(place.filename) })
  } finally {
    isReporting = false
  }
}

function describe(thing: any) {
  if (typeof thing !== 'object' || thing === null) return String(thing)
  return `Message: ${thing.message ?? ''} - Stack: ${thing.stack ?? ''}`
}

function asJson(error: unknown) {
  try {
    return JSON.stringify(error)
  } catch {
    return String(error)
  }
}

/** Whatever goes wrong reaches the console, and with it the monitoring service. */
function watchErrors(app: App) {
  const log = console.error
  console.error = (...args: unknown[]) => {
    if (args.length) report(describe(args[0]), { filename: window.location.href, lineno: '', colno: '' })
    log.apply(console, args)
  }
  window.addEventListener('unhandledrejection', ({ reason }) =>
    console.error(`UNHANDLED PROMISE REJECTION: ${reason}`),
  )
  window.onerror = (message, source, lineno, colno, error) => {
    // All that a web view tells of a failure in a script from elsewhere.
    if (String(message).toLowerCase().includes('script error')) {
      console.log('Script Error: See Browser Console for Detail')
    } else {
      const text = `Message: ${message} - Error object: ${asJson(error)}`
      report(text, { filename: source ?? '', lineno: lineno ?? '', colno: colno ?? '' })
    }
    return false
  }
  app.config.errorHandler = (error: any, _component, info) =>
    console.error(`${error?.error ?? error} ${info}`)
}

const MOST_HELD = 100

/** Starts the client; what it is told before its script has arrived waits for it. */
function startClient() {
  const held: (() => void)[] = []
  const hold =
    (name: 'error' | 'setConfig') =>
    (...args: [any, any?]) => {
      if (held.length < MOST_HELD) held.push(() => window.__bl?.[name](...(args as [any, any])))
    }
  const holder = {
    error: hold('error'),
    setConfig: hold('setConfig'),
    config: {
      pid: outside.monitorPid,
      appType: 'web',
      imgUrl: outside.monitorReports,
      uid: 'unlogin-uid',
      tag: ulmic.runtime.env.tenantId || 'no-tenant',
      release: '0.0.0',
      environment: 'prod',
      disableHook: true,
      enableConsole: true,
      behavior: true,
      autoSendPerf: false,
      enableSPA: true,
    },
  }
  window.__bl = holder
  loadScript(outside.monitorClient).then(
    () => window.__bl !== holder && held.splice(0).forEach((tell) => tell()),
    (error) => console.log(error),
  )
}

const openConsole = () =>
  import('vconsole').then(({ default: Console }) => new Console({ onReady: () => {} })).catch(console.error)

/** Production builds report errors; without monitoring they and testing builds show a console on the page. */
export function setupMonitor(app: App) {
  const { server, monitor } = ulmic.runtime.env
  app.config.errorHandler = (error, _component, info) => console.error(error, info)
  if (server !== 'production' && server !== 'testing') return
  if (!monitor) return void openConsole()
  if (server === 'testing' || !outside.monitorClient) return
  watchErrors(app)
  startClient()
}
