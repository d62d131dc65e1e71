import { settled, startApp } from '#testing'
import { afterEach, expect, test, vi } from 'vitest'
import { plugins } from '../../simulator/shell/plugins'
import { behave, calls, enterWorld } from './net/samples'
import { ulmic } from './runtime'
import { setOutsideServices } from './shell/outside'
import type { PackageConfig } from './types'

afterEach(() => {
  vi.restoreAllMocks()
  delete (window as any).wx
  setOutsideServices({ shellBridge: '' })
})

test('on a phone no screen starts before the device is ready', async () => {
  const ulmReady = vi.fn()
  window.shellPlugins = plugins
  // Not awaited here: the start can finish only after the event sent below, so waiting now would
  // hang.
  const started = startApp({ screens: { Home: { render: () => null, ulmReady } }, env: { platform: 'app' } })
  await settled(100)
  expect(ulmReady).not.toHaveBeenCalled()
  document.dispatchEvent(new Event('deviceready'))
  await started
  expect(ulmReady).toHaveBeenCalledOnce()
})

test("the shell's own script brings the plugins; it may be ready at once", async () => {
  Object.assign(window, { plugins, shellPlugins: undefined })
  // The script sends the event before `loadScript` hears of its `onload`. The start still
  // completes because `deviceReady` adds its listener before `loadPlatform` begins.
  const bridge = `window.shellPlugins = window.plugins; document.dispatchEvent(new Event('deviceready'))`
  setOutsideServices({ shellBridge: `data:text/javascript,${encodeURIComponent(bridge)}` })
  await startApp({ screens: { Home: { render: () => null } }, env: { platform: 'pos' } })
  expect(ulmic.const.clientType).toBe(1)
})

const API = '/lab/buildings'

/** What the configuration of the WeChat SDK comes to. */
const configurations: [string, Partial<PackageConfig>, 'ready' | 'error', string, 0 | 1 | 2][] = [
  ['no address for the signature', {}, 'ready', 'ok', 0],
  ['all well', { WxConfigApi: API }, 'ready', 'ok', 1],
  ['the SDK refuses', { WxConfigApi: API }, 'error', 'ok', 2],
  ['no signature', { WxConfigApi: API }, 'ready', 'fail', 2],
  ['no answer', { WxConfigApi: API }, 'ready', 'error', 2],
  ['the login is over', { WxConfigApi: API }, 'ready', 'expired', 2],
]

test('in WeChat the app starts however the configuration ends', async () => {
  for (const [what, config, event, outcome, state] of configurations) {
    enterWorld('startup')
    await behave({ outcome })
    const told: Record<string, () => void> = {}
    ;(window as any).wx = {
      ready: (act: () => void) => (told.ready = act),
      error: (act: () => void) => (told.error = act),
      // `told[event]` is read the moment `config` is called, so `configureSdk` must have
      // registered its handlers by then.
      config: () => setTimeout(told[event]),
    }
    await startApp({ screens: { Home: { render: () => null } }, env: { platform: 'wx' }, config })
    // Without `WxConfigApi` nothing is committed, so the 0 of the first case is the field's
    // initial value.
    expect(ulmic.store.state.ulmic.loadWXConfig, what).toBe(state)
  }
})

test('the token goes to the address that the page names', async () => {
  enterWorld('startup')
  ;(window as any).wx = {}
  const WxAuthenticateApi = ['/lab/buildings', '/lab/organizations']
  for (const [index, path] of [
    ['1', WxAuthenticateApi[1]],
    ['5', WxAuthenticateApi[0]],
  ]) {
    // Index 1 picks the second address; 5 lies beyond the two, so `authenticateAddress` takes the
    // first.
    history.replaceState(null, '', `${location.pathname}?ulmOAuthUrlIndex=${index}&token=t1#/Home`)
    const config = { WxAuthenticateApi }
    await startApp({ screens: { Home: { render: () => null } }, env: { platform: 'wx' }, config })
    expect((await calls()).at(-1)).toMatchObject({ path, params: { token: 't1' } })
  }
})
