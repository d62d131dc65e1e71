/*
 * Runs the settings screen in a browser on a simulated phone and follows the keep-alive switch
 * through the user's answer, the phone's answer and the saved choice. Most steps go through shared
 * helpers: one opens the screen and records what the phone is asked, one presses an element once
 * it can be used, and one waits for the expected state. The last test covers tenants that set
 * fixed hours.
 */
import { settled, until } from '#testing'
import { mountKit } from '#testing/kit'
import { afterEach, expect, test } from 'vitest'
import { phone } from '../../../../simulator/shell/phone'
import { plugins } from '../../../../simulator/shell/plugins'
import settings from './index.vue'

const SAVED = 'phone:keeplive'

/** All questions share one dialog; while it fades away, or waits for its turn, it can't be answered. */
const isOpen = (element: HTMLElement) =>
  element.checkVisibility() && !element.closest('[class*=leave-active]')

/**
 * Takes the first match that is open, or undefined, which the callers use to wait or to prove
 * absence.
 */
const find = <T extends HTMLElement>(selector: string, text = '') =>
  [...document.querySelectorAll<T>(selector)].find(
    (element) => element.textContent.includes(text) && isOpen(element),
  )

async function press(selector: string, text = '') {
  ;(await until(() => find(selector, text), `${selector} ${text}`)).click()
  // Lets the effects of the press finish, so that the next one meets the new state.
  await settled()
}

/** Opens the settings on a phone; answers what the app asks of its keep-alive services. */
async function open(
  system: string,
  keepAlive: (ok?: () => void, fail?: () => void) => void = (ok) => ok?.(),
) {
  // The array is handed out while it is still growing: later requests show up in it without
  // another call.
  const asked: string[] = []
  phone.system = system
  window.shellPlugins = {
    ...plugins,
    keepAlive: { keepAlive: (flag, ok, fail) => (asked.push(flag), keepAlive(ok, fail)) },
    geolocation_new: {
      // The systems are served by different plugins. Both note the same "true" and "false", so one
      // expectation fits either.
      startLoopLocation: (ok, fail) => (asked.push('true'), keepAlive(ok, fail)),
      endLoopLocation: () => asked.push('false'),
    },
  }
  const started = mountKit(settings, {}, { env: { platform: 'app' } })
  // Has to precede the await below, as the start on a phone may hang on this event.
  document.dispatchEvent(new Event('deviceready'))
  await started
  await until(() => find('.van-switch'), 'switch')
  return asked
}

const isOn = () => find('.van-switch')!.getAttribute('aria-checked') === 'true'

/**
 * Compares as many parts as the caller names: with two, the saved value is left out. It polls,
 * since the switch follows the dialog and the phone with a delay.
 */
const expectNow = (asked: string[], ...state: [isOn: boolean, asked: string[], saved?: string]) =>
  expect
    .poll(() => [isOn(), asked, localStorage.getItem(SAVED) ?? undefined].slice(0, state.length))
    .toEqual(state)

afterEach(() => {
  // A saved "true" would otherwise turn the switch on in the next test.
  localStorage.clear()
  delete window.shellPlugins
})

test.each(['Android', 'iOS'])('%s is kept alive only while the user has agreed to it', async (system) => {
  const asked = await open(system)
  // With nothing saved, opening the screen already asks the phone to stop.
  await expectNow(asked, false, ['false'])

  await press('.van-switch')
  await press('.van-dialog__cancel')
  // Declining asks for a stop once more and saves the refusal.
  await expectNow(asked, false, ['false', 'false'], 'false')

  await press('.van-switch')
  await press('.van-dialog__confirm')
  await expectNow(asked, true, ['false', 'false', 'true'], 'true')
  // Opened again with "true" saved, the switch is on and the phone is asked nothing.
  await expectNow(await open(system), true, [], 'true')
})

test('a phone that refuses to keep the app alive leaves the switch off', async () => {
  const asked = await open('Android', (_ok, fail) => fail?.())
  await press('.van-switch')
  await press('.van-dialog__confirm')
  // The phone is asked to start, fails, and is then told to stop; the refusal is saved as "false".
  await expectNow(asked, false, ['false', 'true', 'false'], 'false')
  expect(find('.van-toast', '保活机制未能开启')).toBeDefined()
})

test('hours set by the tenant take the place of the switch', async () => {
  const { element, store } = await mountKit(settings)
  expect(element.textContent).toContain('保活机制')
  // Arrives after mounting, so the screen must react to the change in the store.
  store.commit('tolvar/TENANT_FLAG', { startAndEndTime: { onOff: true, value: '08:00-18:00' } })
  await settled()
  expect(element.textContent).toContain('保活时间08:00-18:00')
  expect(find('.van-switch')).toBeUndefined()

  // Four presses in turn don't bring up the hidden entry; the fifth, a second one in a row on the
  // hours, does.
  for (const title of ['版本更新', '保活时间', '版本更新', '保活时间']) await press('.van-cell', title)
  expect(element.textContent).not.toContain('上传本地暂存数据')
  await press('.van-cell', '保活时间')
  expect(element.textContent).toContain('上传本地暂存数据')
})
