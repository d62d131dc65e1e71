/*
 * Runs a small app of three screens in a real page and checks what survives when a screen is
 * covered, the app pauses or the session restarts. The screens declare hooks such as `ulmIgnore`,
 * `ulmKeep` and `ulmPart`; the tests change their data, move with `ulmOpenPage` and `ulmBackPage`
 * or dispatch browser events, then read the screen now shown. Drafts land in one shared array,
 * emptied before each test, so its exact content also proves that no extra call was made.
 */
import { beforeEach, expect, test } from 'vitest'
import { defineComponent, h } from 'vue'
import { settled, startApp, stopApp, until } from '#testing'
import { ulmic } from '../runtime'
import { toast } from '../toast'
import { holdBack } from './back'
import { noteArrival } from './keep'
import { currentPage } from './screens'

const drafts: string[] = []

/**
 * Declares its own `ulmIgnore` beside that of `record`, so the first test fails unless both lists
 * are applied.
 */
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
/**
 * The part's name carries the id, which keeps the text typed for record 7 apart from that for
 * record 8.
 */
const popup = defineComponent({
  name: 'popup',
  props: { id: { type: Number, default: 0 } },
  data: () => ({ answer: '' }),
  ulmPart() {
    return `popup ${this.id}`
  },
  render() {
    return h('input', {
      id: 'answer',
      value: this.answer,
      onInput: (event: any) => (this.answer = event.target.value),
    })
  },
})
const long = defineComponent({
  name: 'long',
  components: { popup },
  data: () => ({ id: 0, isLoaded: false }),
  ulmIgnore: () => ['isLoaded'],
  // The rows arrive 100 ms after the screen shows. Until then the area has nothing to scroll, so a
  // position set at once would be lost.
  ulmShow() {
    setTimeout(() => (this.isLoaded = true), 100)
  },
  render() {
    const rows = h('div', { style: { height: '3000px' } })
    const area = { id: 'main-container', style: { height: '300px', overflow: 'auto' } }
    return h('div', [
      h('div', area, this.isLoaded ? [rows] : []),
      this.id ? h(popup, { key: this.id, id: this.id }) : null,
    ])
  },
})
const other = defineComponent({ name: 'other', render: () => h('div') })

const page = () => currentPage() as any
/**
 * The name alone is not enough: `isChangePage` must have dropped too, or the next step would fall
 * into a move still under way.
 */
const shows = (name: string) =>
  until(() => page()?.$options.name === name && !ulmic.runtime.isChangePage, `screen ${name}`)

beforeEach(async () => {
  await startApp({ screens: { record, other, long }, loginConfig: { loginPageName: 'other' } })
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
  document.dispatchEvent(new Event('pause'))
  page().typed = 'on hide'
  window.dispatchEvent(new Event('pagehide'))
  page().typed = 'login over'
  const { ULMUtility } = await import('../utility')
  ULMUtility.goToLogin()
  await shows('other')
  // `other` has no `ulmKeep`, so this pause must add no fourth draft.
  document.dispatchEvent(new Event('pause'))
  expect(drafts).toEqual(['on pause', 'on hide', 'login over'])
})

test('whoever pauses after an entry finds it again when the app ends without notice; a sending is waited for', async () => {
  const enter = (typed: string) => {
    page().typed = typed
    document.dispatchEvent(new Event('input'))
  }
  // Stops the app without a `pause` or `pagehide` event; only what was already saved after the
  // entry can come back.
  const reload = async () => {
    stopApp()
    await startApp({ screens: { record, other, long }, keepSession: true })
  }
  const free = holdBack()
  enter('being sent')
  await settled(1700)
  // The hold is still in place, so the entry has not been kept even after 1700 ms.
  expect(drafts).toEqual([])
  free()
  enter('12.5')
  await until(() => drafts.length)
  expect(drafts).toEqual(['12.5'])
  await reload()
  expect(page().typed).toBe('12.5')
})

test('a screen comes back with what was typed in its popups and to the place where the user stood', async () => {
  page().ulmOpenPage('long')
  await shows('long')
  const area = () => document.getElementById('main-container')!
  const answer = () => document.querySelector<HTMLInputElement>('#answer')
  page().id = 7
  await until(() => answer() && area().firstElementChild)
  answer()!.value = '阀门漏气'
  answer()!.dispatchEvent(new Event('input'))
  area().scrollTop = 1200
  page().ulmOpenPage('other')
  await shows('other')
  page().ulmBackPage()
  await shows('long')
  expect(answer()!.value).toBe('阀门漏气')
  await until(() => area().scrollTop === 1200)
  // With 200 px put in above, a browser that anchors scrolling could shift 1200 to 1400; the
  // position must stay as restored.
  const late = document.createElement('div')
  late.style.height = '200px'
  area().prepend(late)
  await settled(100)
  expect(area().scrollTop, 'what comes late above it moves nothing').toBe(1200)
  late.remove()
  page().id = 8
  await until(() => answer()?.value === '', 'nothing of one record meets another')

  // The pause saves this text while it is in the field. Emptying the field afterwards must win
  // over that copy when popup 8 is opened again.
  answer()!.value = '已提交'
  answer()!.dispatchEvent(new Event('input'))
  document.dispatchEvent(new Event('pause'))
  answer()!.value = ''
  answer()!.dispatchEvent(new Event('input'))
  page().id = 0
  await until(() => !answer())
  page().id = 8
  await until(answer)
  expect(answer()!.value, 'what was sent does not come back').toBe('')
})

test('a photo that comes after another screen has covered its own is part of the draft', async () => {
  const album = page()
  let arrive = () => {}
  // The executor runs at once, so `arrive` is the real resolver before the screen is left.
  noteArrival(new Promise<void>((resolve) => (arrive = resolve)))
  album.ulmOpenPage('other')
  await shows('other')
  album.typed = 'photo'
  arrive()
  await settled()
  // The empty draft comes from covering the screen, the second from the arrival, read from the
  // covered instance.
  expect(drafts).toEqual(['', 'photo'])
})

test("a toast shown by a move's callback outlasts the move", async () => {
  // Skips a toast that is hidden but still in the document.
  const shown = () => document.querySelector('.van-toast:not([style*="display: none"])')?.textContent
  page().ulmOpenPage('other', false, () => toast.success('已打开'))
  await shows('other')
  await settled(100)
  expect(shown()).toBe('已打开')
  page().ulmBackPage(1, false, () => toast.success('提交成功'))
  await shows('record')
  await settled(100)
  expect(shown()).toBe('提交成功')
})
