/*
 * Checks how the home screen builds its menu groups, applies monitoring settings and opens
 * products by their flags. Each test starts an app with one store module per product, and a mock
 * of `ULMNet.doRequest` replies from `answers` and logs each path in `asked`. Tests fill
 * `answers`, then call `load`, which runs `getAllTenantFlag` over fresh groups and returns their
 * final `isLoading` values.
 */
import {
  forgetFlags,
  makeModule,
  toast,
  ULMNet,
  ulmic,
  type RequestOptions,
  type ResponseEnvelope,
} from '#framework'
import { settled, startApp } from '#testing'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { toMenuGroups, type HomeMenuGroup } from './menus'
import { applyMonitorConfig } from './monitoring'
import { getAllTenantFlag, LOST, NOT_OPENED } from './tenantFlags'

const child = { panelName: '任务', panelCode: 'M1', redirectUrl: 'PAIndex', getUrlWay: 0, icon: 'patrol' }

test('panels become groups of menus', () => {
  const groups = toMenuGroups([
    { panelName: '安检', panelCode: 'P0202', childList: [{ ...child, icon: 'toString' }] },
    { panelName: '空', panelCode: 'P0203', childList: [] },
    { panelName: '巡检', panelCode: 'P0204', childList: [child] },
    { panelName: '其他', panelCode: 'X', childList: [child] },
  ])
  // The empty P0203 panel is dropped. P0204 is a known product without flags to wait for, so it
  // starts as false. X is no known product and loses its menus although it was sent a child.
  expect(groups.map(({ name, isLoading, menus }) => [name, isLoading, menus?.length])).toEqual([
    ['安检', true, 1],
    ['巡检', false, 1],
    ['其他', false, undefined],
  ])
  // Images are looked up by their whole path, so the icon name 'toString' can't hit an inherited
  // member and falls back to the default image.
  const [unknown, known] = groups.map(({ menus }) => menus?.[0].menuIcon)
  expect(unknown).toMatch(/svg/)
  expect(known).not.toBe(unknown)
})

test('monitoring is off in an app older than the tenant asks for', async () => {
  await startApp({ screens: { Home: { render: () => null } } })
  const setConfig = vi.fn()
  window.__bl = { setConfig, error: () => {} }
  ulmic.const.version = '2.10.1'
  for (const version of ['3.0.0', '2.10', '2.9.9', '2.10.1.1']) {
    applyMonitorConfig(JSON.stringify({ version, sample: 1 }))
  }
  // None of these may reach `setConfig`, so the list below keeps four entries.
  for (const nothing of ['', '{', {}]) applyMonitorConfig(nothing)
  expect(setConfig.mock.calls.map(([{ disabled }]) => disabled)).toEqual([true, false, false, true])
  expect(setConfig.mock.calls[0][0]).toEqual({ sample: 1, disabled: true })
  delete window.__bl
})

const CHECK = '/safecheck/mobile/getTenantFlag'
const METERS = '/meterread/mobile/querySysUserInfo'
const ORDERS = '/workorder/mobile/param/initConfigParam'

/** What the servers answer by path: flags, or the code of a refusal. */
let answers: Record<string, object | string>
let asked: string[]

beforeEach(async () => {
  const addresses = { safechecknew: CHECK, meterreadnew: METERS, cloudworkorder: ORDERS }
  const configs = Object.fromEntries(
    Object.entries(addresses).map(([PrefixName, TenantFlagApi]) => [
      PrefixName,
      { PrefixName, ServerPrefixName: '', TenantFlagApi },
    ]),
  )
  await startApp({ screens: { Home: { render: () => null } }, configs })
  for (const name of Object.keys(addresses)) {
    ulmic.store.registerModule(
      name,
      makeModule({ tenantFlag: { mutation: 'TENANT_FLAG', initial: () => ({}) } }),
    )
  }
  answers = {}
  asked = []
  vi.spyOn(ULMNet, 'doRequest').mockImplementation(
    async (
      options: RequestOptions,
      success?: (response: ResponseEnvelope) => void,
      fail?: (response: ResponseEnvelope) => void,
    ) => {
      options.before?.()
      asked.push(options.url!)
      await settled(5)
      // A path without an entry succeeds with empty flags; a string is sent as the refusal's code.
      const answer = answers[options.url!] ?? {}
      const isRefused = typeof answer === 'string'
      const responseCode = isRefused ? answer : '100000'
      const response = { responseCode, message: '未开通', result: isRefused ? null : answer }
      options.complete?.(response)
      if (isRefused) fail?.(response)
      else success?.(response)
    },
  )
})

afterEach(() => vi.restoreAllMocks())

/** Nobody knows any switches of before. */
async function load(...codes: string[]) {
  forgetFlags()
  localStorage.clear()
  const groups: HomeMenuGroup[] = codes.map((code) => ({ name: code, code, isLoading: true }))
  // The getter hands out the same array each time, so what `mark` writes shows in `groups`
  // afterwards.
  await getAllTenantFlag(() => groups, false)
  await settled()
  return groups.map(({ isLoading }) => isLoading)
}

test('flags open the menus of their product, the security check first', async () => {
  const told = vi.spyOn(toast, 'show')
  answers = { [ORDERS]: '101003', [METERS]: '200001' }
  // P0204 has no flags to load, so nothing touches its initial true.
  expect(await load('P0201', 'P0203', 'P0202', 'P0204')).toEqual([NOT_OPENED, LOST, false, true])
  // That a product isn't opened stands in its group.
  expect(told).toHaveBeenCalledTimes(1)
  // The check comes first although its group stands third: its request is awaited before the
  // others start.
  expect(asked).toEqual([CHECK, METERS, ORDERS])
})

test('meter readers who may inspect get the security check’s flags, and their menus either way', async () => {
  answers = { [METERS]: { jumpSafecheckFlag: true }, [CHECK]: { a: 1 } }
  expect(await load('P0203')).toEqual([false])
  expect(ulmic.store.state.safechecknew.tenantFlag).toEqual({ a: 1 })
  // The refused check first marks P0203 as NOT_OPENED, then the outer `openProduct` overwrites
  // that with false.
  answers[CHECK] = '101003'
  expect(await load('P0203')).toEqual([false])
  asked = []
  await load('P0202', 'P0203')
  // With P0202 on the screen its flags are already loaded, so the meter reader's flag doesn't ask
  // for them again.
  expect(asked).toEqual([CHECK, METERS])
})
