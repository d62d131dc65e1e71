/*
 * Puts the mixin `sendOnce` into a small form in the whole app and drives it by taps and the back
 * key. Each test sets `run`, the sending itself, so that it can hold, fail or end it when it
 * likes. The form is opened from the list every time, so there is a screen to go back to, and
 * seeing the list again means the form was left.
 */
import { askBack, ulmic } from '#framework'
import { App, ask, sendOnce, ULMUIPlugin } from '#ui'
import { settled, startApp, until } from '#testing'
import { beforeEach, expect, test, vi } from 'vitest'
import { defineComponent, h } from 'vue'

/** What the form's sending does; a test puts its own here. */
let run: () => Promise<any>

const form = defineComponent({
  name: 'recordForm',
  mixins: [sendOnce],
  data: () => ({ typed: '' }),
  render() {
    // Reads `run` at the tap, so a test can put in another one while the form is open.
    const send = () => this.sendOnce(run)
    // The button's text is the state that the tests read. The icon starts the same sending, but
    // isn't a button that could show it is busy.
    return h('div', { class: 'tz-screen' }, [
      h('button', { id: 'send', class: 'van-button', onClick: send }, String(this.isSending)),
      h('i', { id: 'icon', onClick: send }, '打印'),
    ])
  },
})
const list = defineComponent({ name: 'list', render: () => h('div', { id: 'list' }, '列表') })

const button = () => document.getElementById('send')!

/** Taps where a thumb would, and so hits what takes taps there. */
function tap(element = button()) {
  const { left, top, width, height } = element.getBoundingClientRect()
  const hit = document.elementFromPoint(left + width / 2, top + height / 2) as HTMLElement | null
  hit?.click()
}

beforeEach(async () => {
  await startApp({ root: App, screens: { list, form }, start: '/list', use: (app) => app.use(ULMUIPlugin) })
  ulmic.rootView!.ulmOpenPage('form')
  await until(() => button() && !ulmic.runtime.isChangePage)
  await settled(50)
})

test('one record for two taps; no way back until the attempt has failed, which is told', async () => {
  let fail = (_error: Error) => {}
  // Each call hands out its own `reject`, so `fail` ends the latest attempt.
  run = vi.fn(() => new Promise((_resolve, reject) => (fail = reject)))
  tap()
  await settled()
  tap()
  // Goes straight to the button, past whatever may lie over it: the second sending has to be
  // refused here as well.
  button().click()
  askBack()
  history.back()
  await settled(200)
  expect(run).toHaveBeenCalledOnce()
  expect([button().textContent, location.hash]).toEqual(['true', '#/form'])

  fail(new Error('图片上传未完成'))
  await until(() => document.body.textContent!.includes('图片上传未完成'))
  await settled()
  tap()
  expect(run).toHaveBeenCalledTimes(2)
  // The second attempt has to end too, or the way back would still be shut.
  fail(new Error('again'))
  await settled()
  askBack()
  await until(() => document.getElementById('list'))
})

/**
 * A toast that was closed may stay in the document, hidden by its style; that one doesn't count.
 */
const toastShown = () => document.querySelector('.van-toast--loading:not([style*="display: none"])')

test('a sending says that it works: on its button, or in a toast that makes room for a question', async () => {
  let end = () => {}
  run = () => new Promise<void>((resolve) => (end = resolve))
  tap()
  await settled()
  expect([button().ariaBusy, toastShown()]).toEqual(['true', null])
  end()
  await until(() => !button().ariaBusy)

  const answered = new Promise<void>((resolve) => (end = resolve))
  // The toast has to show, go while the question is open, and return after the answer, since the
  // sending then still waits for `answered`.
  run = async () => {
    await ask({ message: '是否打印' })
    await answered
  }
  document.getElementById('icon')!.click()
  await until(toastShown)
  const confirm = await until(() => document.querySelector<HTMLElement>('.van-dialog__confirm'))
  await until(() => !toastShown())
  confirm.click()
  await until(toastShown)
  end()
  await until(() => !toastShown())
})

test('a question that the sending asks can be answered', async () => {
  const answers: boolean[] = []
  run = async () => void answers.push(await ask({ message: '确认挂起该工单吗？' }))
  tap()
  const confirm = await until(() => document.querySelector<HTMLElement>('.van-dialog__confirm'))
  await settled(400)
  // Taps by position, so it fails if something that keeps taps off during a sending also lies over
  // the dialog.
  tap(confirm)
  await until(() => answers.length)
  expect(answers).toEqual([true])
  await until(() => button().textContent === 'false')
})

test('after a success nothing can be sent again before the screen has left', async () => {
  const leave = vi.fn(() => ulmic.rootView!.ulmBackPage())
  run = vi.fn(async () => leave)
  tap()
  await settled(1000)
  tap()
  // A second after the success the function that `run` answered hasn't been called yet, and the
  // form still counts as sending; that is the gap in which another tap could send the record
  // twice.
  expect([button().textContent, leave.mock.calls.length]).toEqual(['true', 0])
  await until(() => document.getElementById('list'))
  expect([vi.mocked(run).mock.calls.length, leave.mock.calls.length]).toEqual([1, 1])
})

test('a form that goes on to the next record is free for it', async () => {
  const next = vi.fn()
  // What it answers doesn't leave the screen, so the form itself has to become free again.
  run = async () => next
  tap()
  await until(() => next.mock.calls.length)
  await until(() => button().textContent === 'false')
})

test('a login that opens over a sending frees the way, and the form that comes back is free', async () => {
  // Never ends, so the form can't become free by an answer, only because another screen opened
  // over it.
  run = () => new Promise(() => {})
  tap()
  ulmic.rootView!.ulmOpenPage('list')
  await until(() => document.getElementById('list') && !ulmic.runtime.isChangePage)
  await settled(400)
  askBack()
  await until(button)
  expect(button().textContent).toBe('false')
})
