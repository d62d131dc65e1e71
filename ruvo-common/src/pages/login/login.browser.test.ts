/*
 * Runs the login screen in a browser against replaced parts: the user agent, the server's answers
 * and the phone's location plugin. The tests cover what a tenant gets to see, the wait between two
 * codes, and what becomes of running position reports when the user changes. The spies and the
 * faked clock are undone after each test, so that none reaches into the next.
 */
import { ULMLocation, ULMNet, type ResponseEnvelope } from '#framework'
import { mountKit, settled, until } from '#testing/kit'
import { afterEach, expect, test, vi } from 'vitest'
import { plugins } from '../../../../simulator/shell/plugins'
import { setCommonSettings } from '../../settings'
import login from './index.vue'

const ANDROID = 'Mozilla/5.0 (Linux; Android 12)'
const IPHONE = 'Mozilla/5.0 (iPhone)'

const show = (tenantId = 'normal') => mountKit(login, {}, { env: { tenantId } })
/**
 * Searched anew at each call, since the caption changes while the seconds run down. The "!" hides
 * a missing button from the type checker, and toBeDefined then catches it.
 */
const button = (text: RegExp) =>
  [...document.querySelectorAll('button')].find(({ textContent }) => text.test(textContent))!

afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

test('tenant and phone decide on the ways to log in and on the footer', async () => {
  setCommonSettings({ filingText: '备案', filingSite: 'https://filing.invalid' })
  // Tenant, user agent, number of tabs, footer. An arrow after the footer's text stands for a
  // link, and the empty text for no footer at all.
  const cases: [string, string, number, string][] = [
    ['qo', ANDROID, 0, '备案'],
    ['qo', IPHONE, 2, '备案'],
    ['velnis', ANDROID, 2, '备案'],
    ['korvane', IPHONE, 2, '备案→'],
    ['ruk', IPHONE, 2, ''],
  ]
  for (const [tenant, agent, tabs, footer] of cases) {
    // Must come before the screen is mounted, which is when the agent counts.
    vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(agent)
    const { element } = await show(tenant)
    const record = element.querySelector('footer')
    const shown = record ? record.textContent.trim() + (record.classList.contains('hasLink') ? '→' : '') : ''
    expect([tenant, element.querySelectorAll('[role=tab]').length, shown]).toEqual([tenant, tabs, footer])
    // Without tabs the password field is there at once; with tabs it isn't in the first view.
    expect(!!element.querySelector('input[type=password]')).toBe(tabs === 0)
  }
})

test('a code can be asked for again 61 seconds after the answer, at once after a failure', async () => {
  let isRefused = true
  // Answers within the call itself, so the countdown starts at the tap and not some time later.
  vi.spyOn(ULMNet, 'doRequest').mockImplementation((_options, success, fail) => {
    const response = { message: '该手机号未注册' } as ResponseEnvelope
    if (isRefused) fail?.(response)
    else success?.(response)
  })
  const { component } = await show()
  vi.useFakeTimers()
  // The second that passes here is part of the wait: after a successful tap the button already
  // says 60, not 61.
  const tap = async () => {
    button(/验证码/).click()
    await vi.advanceTimersByTimeAsync(1000)
  }
  component().mobile = '13800000001'
  await tap()
  expect(button(/获取验证码/)).toBeDefined()

  isRefused = false
  await tap()
  expect(button(/60秒后可重试/)).toBeDefined()
  // A tap during the wait must send nothing; the count of two calls at the end, one refused and
  // one answered, proves it.
  button(/60秒后可重试/).click()
  await vi.advanceTimersByTimeAsync(59_000)
  expect(button(/1秒后可重试/)).toBeDefined()
  // 1 + 59 + 1 seconds have now passed since the answer.
  await vi.advanceTimersByTimeAsync(1000)
  expect(button(/获取验证码/)).toBeDefined()
  expect(ULMNet.doRequest).toHaveBeenCalledTimes(2)
})

test('a logout ends the reports of positions until the same user is back; another begins without the switches that asked for them', async () => {
  const asked: string[] = []
  const operations = ['startLocation', 'startLoopLocation', 'endLocation', 'endLoopLocation']
  // Each operation notes its name and reports success at once, so "asked" holds the calls in their
  // order.
  const noting = operations.map((name) => [name, (ok: () => void) => (asked.push(name), ok())])
  window.shellPlugins = { ...plugins, geolocation_new: Object.fromEntries(noting) }
  const tolvar = { PrefixName: 'tolvar', ServerPrefixName: '', TenantFlagApi: '/flags' }
  const started = mountKit(
    login,
    {},
    {
      env: { platform: 'app' },
      configs: { tolvar },
      screens: { COHome: { render: () => null } },
    },
  )
  // Sent before the mount is awaited: a start that waits for this event would otherwise never end.
  document.dispatchEvent(new Event('deviceready'))
  const { component, store } = await started
  store.commit('ulmic/ULMIC_OP_ID', '8001')
  store.commit('tolvar/TENANT_FLAG', { locationIntervalFlag: { onOff: true } })
  // Two reports run side by side, a plain one and one that keeps the app alive; each has its own
  // start and end operation.
  ULMLocation.runLocationPoll()
  ULMLocation.runLocationPoll({ keepAlive: true, startAndEndTime: '08:00-18:00' })
  await settled()

  store.commit('ulmic/ULMIC_OP_ID', '')
  // Two starts and two ends, in the very order of "operations".
  await until(() => asked.length === 4, 'the end of both')
  expect(asked).toEqual(operations)
  store.commit('ulmic/ULMIC_OP_ID', '8001')
  // The user's id alone brings both back, with no new call of runLocationPoll.
  await until(() => asked.length === 6, 'a new start of both')
  expect(asked.slice(4)).toEqual(operations.slice(0, 2))

  store.commit('ulmic/ULMIC_OP_ID', '')
  await until(() => asked.length === 8, 'the end of both')
  component().enter('8002', '8002')
  // Entering as another user empties the tenant's switches, so the reports have nothing left to
  // start them.
  expect(store.state.tolvar.tenantFlag).toEqual({})
  // Gives a wrongly started report the time to show up before the calls are counted.
  await settled()
  expect(asked).toHaveLength(8)
  delete window.shellPlugins
})
