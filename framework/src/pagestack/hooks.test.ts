/*
 * Runs an app of two screens and checks three rules of the screen hooks: which data start afresh
 * on return, when a draft is put away, and that a callback's toast outlives its move. The tests
 * act on the screen shown, then wait through `shows` until the next one has come in.
 */
import { beforeEach, expect, test } from 'vitest'
import { defineComponent, h } from 'vue'
import { settled, startApp, until } from '#testing'
import { ulmic } from '../runtime'
import { toast } from '../toast'
import { currentPage } from './screens'

const drafts: string[] = []

const busy = defineComponent({ data: () => ({ isBusy: false }), ulmIgnore: () => ['isBusy'] })

const record = defineComponent({
  name: 'record',
  mixins: [busy],
  data: () => ({ typed: '', fresh: 0 }),
  ulmIgnore: () => ['fresh'],
  ulmKeep() {
    drafts.push(this.typed)
  },
  render: () => h('div'),
})
const other = defineComponent({ name: 'other', render: () => h('div') })

const page = () => currentPage() as any
const shows = (name: string) =>
  until(() => page()?.$options.name === name && !ulmic.runtime.isChangePage, `screen ${name}`)

beforeEach(async () => {
  await startApp({ screens: { record, other }, loginConfig: { loginPageName: 'other' } })
  drafts.length = 0
})

test('what a screen and its mixins leave out of the saved data starts afresh', async () => {
  Object.assign(page(), { typed: 'kept', fresh: 1, isBusy: true })
  page().ulmOpenPage('other')
  await shows('other')
  page().ulmBackPage()
  await shows('record')
  expect(page().$data).toEqual({ typed: 'kept', fresh: 0, isBusy: false })
})

test('a record is kept before any screen covers it and when the app goes to the background', async () => {
  page().typed = 'on pause'
  // The hook runs before `keepScreen` first waits, so each event has pushed its draft by the time
  // the next line types over it.
  document.dispatchEvent(new Event('pause'))
  page().typed = 'on hide'
  window.dispatchEvent(new Event('pagehide'))
  page().typed = 'login over'
  const { ULMUtility } = await import('../utility')
  ULMUtility.goToLogin()
  await shows('other')
  // `record` is covered by now and `other` has no `ulmKeep`, so this pause adds no fourth draft.
  document.dispatchEvent(new Event('pause'))
  expect(drafts).toEqual(['on pause', 'on hide', 'login over'])
})

test("a toast shown by a move's callback outlasts the move", async () => {
  const shown = () => document.querySelector('.van-toast:not([style*="display: none"])')?.textContent
  page().ulmOpenPage('other', false, () => toast.success('已打开'))
  await shows('other')
  // A move clears the toasts of the screen it leaves, and the callback has to run after that. The
  // wait gives a late clearing time to show.
  await settled(100)
  expect(shown()).toBe('已打开')
  page().ulmBackPage(1, false, () => toast.success('提交成功'))
  await shows('record')
  await settled(100)
  expect(shown()).toBe('提交成功')
})
