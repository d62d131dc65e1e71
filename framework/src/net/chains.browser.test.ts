/*
 * Runs page downloads and the loading of tenant switches against a sample server inside a started
 * app. `behave` sets how that server answers, `holdBack` keeps an answer waiting, and `calls`
 * tells what was asked, so the tests can count requests as well as compare results. Store, saved
 * values and `ulmic.runtime` are shared state: the tests set `isChangePage` back and remove the
 * user they saved.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { holdBack, settled, startApp, until } from '#testing'
import { defineComponent, h } from 'vue'
import { makeModule } from '../store/module'
import { ulmic } from '../runtime'
import { DEVICE_WIDE, ULMStorage } from '../storage'
import { toast } from '../toast'
import { REQUEST_DROPPED } from './ask'
import { downloadPages } from './downloadPages'
import { loadFlags, needFlags } from './flags'
import { behave, calls, enterWorld } from './samples'

const url = '/lab/households'

beforeEach(async () => {
  enterWorld('pages')
  await startApp({ screens: { Home: { render: () => null } }, config: { TenantFlagApi: '/lab/household' } })
})

test('a list is counted, then downloaded page by page', async () => {
  const onPage = vi.fn()
  const rows: any[] = []
  // 40 rows in pages of 15 make three pages, the last with 10 rows; the set of ids shows that no
  // row came twice in place of another.
  const counts = await downloadPages({
    url,
    params: { planId: 1 },
    size: 15,
    onPage,
    onRows: (page) => void rows.push(...page),
  })
  expect([counts, new Set(rows.map(({ householdId }) => householdId)).size]).toEqual([
    { total: 40, received: 40 },
    40,
  ])
  expect(onPage).toHaveBeenCalledTimes(3)
  const asked = (await calls()).map(({ params }) =>
    [params.startNum, params.pageSize, params.planId].map(Number),
  )
  // The first request only counts, with a page size of 1; the downloads then start at 0, 15 and
  // 30. The plan goes along with each.
  expect(asked).toEqual([
    [0, 1, 1],
    [0, 15, 1],
    [15, 15, 1],
    [30, 15, 1],
  ])
  expect(await downloadPages({ url, params: { planId: 9 }, size: 15, onPage })).toEqual({
    total: 0,
    received: 0,
  })
  // Still the three calls from before: a count of 0 leads to no page.
  expect(onPage).toHaveBeenCalledTimes(3)
})

test('a download says whether the count or a page failed, and asks for nothing more', async () => {
  const fails = (onPage?: () => void) =>
    downloadPages({ url, params: { planId: 1 }, size: 15, onPage }).catch((failure) => failure)
  await behave({ outcome: 'fail', message: '计划已关闭' })
  expect(await fails()).toMatchObject({ step: 'count', message: '计划已关闭', response: {} })
  await behave()
  // A request dropped because the page changes comes out as `REQUEST_DROPPED` itself, without a
  // step around it, so callers can still compare by identity.
  ulmic.runtime.isChangePage = true
  expect(await fails()).toBe(REQUEST_DROPPED)
  ulmic.runtime.isChangePage = false

  const asked = (await calls()).length
  // `skip: 1` lets the count through, so the failure hits the first page. The two requests counted
  // below are these; pages two and three are not tried.
  await behave({ outcome: 'error', path: url, skip: 1 })
  expect(await fails()).toMatchObject({ step: 'page', response: undefined })
  expect((await calls()).length - asked).toBe(2)
  await behave()
})

test('a screen that finds no switches in the store gets them, once; after a reload those of before, without waiting', async () => {
  const tenantFlag = { mutation: 'TENANT_FLAG', initial: () => ({}) }
  ulmic.store.registerModule('test', makeModule({ tenantFlag }))
  // A failed load neither throws nor fills the store, so the next `needFlags` asks again.
  await behave({ outcome: 'error' })
  await needFlags('test')
  expect(ulmic.store.state.test.tenantFlag).toEqual({})
  await behave({ path: '/lab/household', result: { payFlag: true } })
  await needFlags('test')
  await needFlags('test')
  expect(ulmic.store.state.test.tenantFlag).toEqual({ payFlag: true })
  // The failed request and the one that brought `payFlag`; the third `needFlags` found the
  // switches in the store.
  expect(await calls()).toHaveLength(2)

  // Emptying the store has the effect of a reload: the switches come back from the saved copy, and
  // the number of requests stays at 2.
  ulmic.store.dispatch('test/setTenantFlag', {})
  await needFlags('test')
  expect(ulmic.store.state.test.tenantFlag).toEqual({ payFlag: true })
  expect(await calls()).toHaveLength(2)

  // The home screen renews them, where it can.
  await behave({ outcome: 'error' })
  // `force` asks the server although switches are there; when that fails, the old ones are the
  // answer instead of an error.
  expect(await loadFlags('test', { force: true })).toEqual({ payFlag: true })
  // One that is left at once leaves that to the next.
  ULMStorage.removeSavedValue('test/tenantFlag')
  // With both the saved copy and the store empty there is nothing to fall back on, so the dropped
  // request has to show as a rejection.
  ulmic.store.dispatch('test/setTenantFlag', {})
  ulmic.runtime.isChangePage = true
  expect(await loadFlags('test').catch((failure) => failure)).toBe(REQUEST_DROPPED)
  ulmic.runtime.isChangePage = false
  expect(ulmic.store.state.test.tenantFlag).toEqual({})
  await behave()
})

test('a screen that a reload begins with has the switches of before; new ones hold from the next screen on', async () => {
  const shown: unknown[] = []
  const note = () => void shown.push(ulmic.store.state.test.tenantFlag.water)
  const screens = {
    Form: { ulmReady: note, render: () => null },
    Next: { ulmReady: note, render: () => null },
  }
  const tenantFlag = { mutation: 'TENANT_FLAG', initial: () => ({}) }
  const use = () => ulmic.store.registerModule('test', makeModule({ tenantFlag }))
  ULMStorage.putSavedValue('opId', 'reader', undefined, DEVICE_WIDE)
  // The switches are saved together with the `opId` they belong to, here the same 'reader' that is
  // set as the user above.
  ULMStorage.putSavedValue('test/tenantFlag', { opId: 'reader', flags: { water: 'old' } })
  await behave({ path: '/lab/household', result: { water: 'new' } })
  await startApp({ screens, use, config: { TenantFlagApi: '/lab/household' } })
  await expect.poll(async () => (await calls()).length).toBe(1)
  // The new answer needs time to arrive; without this wait the second 'old' would not prove that
  // the open screen keeps its switches.
  await settled()
  note()
  ulmic.rootView!.ulmOpenPage('Next')
  await until(() => shown.length === 3)
  // In order: Form when it is ready, Form after the new answer has come, and Next when it is
  // ready.
  expect(shown).toEqual(['old', 'old', 'new'])
  ULMStorage.removeSavedValue('opId', undefined, DEVICE_WIDE)
  await behave()
})

test('a screen waits once for its switches with all that stands on it, and begins nothing when it is left meanwhile', async () => {
  const begun: string[] = []
  const noting = (name: string, parts: object[] = []) =>
    defineComponent({
      ulmReady: () => void begun.push(name),
      render: () =>
        h(
          'div',
          parts.map((part) => h(part)),
        ),
    })
  const field = noting('field')
  const screens = { Form: noting('Form', [field, field, field]), Next: noting('Next', [field, field]) }
  ULMStorage.putSavedValue('opId', 'beginner', undefined, DEVICE_WIDE)
  const start = (waitsForFlags?: boolean) =>
    startApp({ screens, config: { TenantFlagApi: '/lab/household', waitsForFlags } })

  // The answer is held, so Form and its three fields are caught waiting: the toast is up and
  // nothing has begun.
  const first = holdBack('/lab/household')
  await start()
  await first.held()
  await until(toast.isShown)
  expect(begun).toEqual([])
  await behave({ outcome: 'error' })
  ulmic.rootView!.ulmOpenPage('Next')
  await until(() => begun.length)
  await settled()
  // Form was left while it waited, so neither it nor its fields ever begin. Next begins even
  // though its switches fail to load, the two fields before the screen that holds them.
  expect([begun, toast.isShown()]).toEqual([['field', 'field', 'Next'], false])
  // Next and its two fields all wait for the switches, yet there is one request rather than one
  // for each.
  expect(await calls()).toHaveLength(1)
  await behave()

  // Where the package or the screen follows its switches, all begins before they come.
  for (const who of ['package', 'screen']) {
    begun.length = 0
    const late = holdBack('/lab/household')
    // One of the two settings is enough: in the first round only the package declines to wait, in
    // the second only the screen does.
    Object.assign(screens.Form, { ulmFollowsFlags: () => who === 'screen' })
    await start(who === 'screen')
    // Three fields and Form have begun while the answer is still held back.
    expect(begun).toHaveLength(4)
    await late.release()
    // Switches left over from the first round would spare the second its wait, and it would then
    // prove nothing.
    ULMStorage.removeSavedValue('test/tenantFlag')
  }
  ULMStorage.removeSavedValue(['opId', 'test/tenantFlag'], undefined, DEVICE_WIDE)
})
