/*
 * Runs the dialogs in a started app and answers them as a user would: by a button, by a tap beside
 * them or by the way back. Questions are asked without waiting for the earlier ones, so the tests
 * show both the order of the queue and that no answer reaches the wrong question. Each `ask` is
 * awaited only after the act that should have ended it.
 */
import { settled, startApp, until } from '#testing'
import { expect, test } from 'vitest'
import { h } from 'vue'
import { ulmic, ULMBase } from '#framework'
import { ask, choose, tell } from './ask'

const Screen = { render: () => null }

const isAsked = (message: string) => document.querySelector('.van-dialog')?.textContent?.includes(message)

test('each question is answered for itself, whatever became of the one before', async () => {
  await startApp({ screens: { First: Screen, Second: Screen } })
  ULMBase.currentPage()!.ulmOpenPage('Second')
  await until(() => ulmic.router.currentRoute.value.name === 'Second')

  // The error is thrown when this question's turn comes. It has to reach its own caller, and the
  // queue has to go on all the same.
  const failing = ask({
    stillHolds: () => {
      throw new Error('gone')
    },
  }).catch((error) => error.message)
  const first = ask({ message: 'first' })
  const second = ask({ message: 'second' })
  // Has the text of a question that is still open, so it gets its "no" at once and never enters
  // the queue.
  const doubled = ask({ message: 'second' })
  // Waits for its turn like the others, and is then answered without a dialog.
  const outdated = ask({ message: 'outdated', stillHolds: () => false })
  expect(await failing).toBe('gone')

  await until(() => isAsked('first'))
  await settled(300)
  history.back()
  expect(await first).toBe(false)
  await until(() => isAsked('second'))
  await settled(300)
  document.querySelector<HTMLElement>('.van-dialog__confirm')!.click()
  expect([await second, await doubled, await outdated]).toEqual([true, false, false])
  // The way back closed the first question and left the screen where it was.
  expect(ulmic.router.currentRoute.value.name).toBe('Second')
})

test('the rest of a double tap asks nothing again, also where the question is drawn', async () => {
  await startApp({ screens: { First: Screen } })
  // Two separate functions with the same source text, which is what `ask` compares when a message
  // is drawn.
  const [first, doubled] = [1, 2].map(() => ask({ message: () => h('p', 'drawn') }))
  await until(() => isAsked('drawn'))
  await settled(300)
  document.querySelector<HTMLElement>('.van-dialog__confirm')!.click()
  expect([await first, await doubled]).toEqual([true, false])
})

test('a choice that is drawn in a question is open again in the next one', async () => {
  await startApp({ screens: { First: Screen } })
  for (const title of ['first', 'second']) {
    const asked = ask({ title, message: () => [h('input', { type: 'radio', class: 'way' })] })
    await until(() => isAsked(title))
    await settled(400)
    const way = document.querySelector<HTMLInputElement>('.way')!
    // Matters in the second round: the radio was ticked in the first, and an element that Vue
    // reused would still be ticked.
    expect(way.checked).toBe(false)
    way.click()
    document.querySelector<HTMLElement>('.van-dialog__confirm')!.click()
    await asked
    await settled(400)
  }
})

test('a dialog that a tap beside it closes is answered with "no", and makes way for the next', async () => {
  await startApp({ screens: { First: Screen } })
  // Without a confirm button the tap on the overlay is the way out, and it reports no answer, only
  // that the dialog is no longer shown.
  const told = tell({ message: 'told', closeOnClickOverlay: true, showConfirmButton: false })
  const next = ask({ message: 'next' })
  await until(() => isAsked('told'))
  await settled(300)
  document.querySelector<HTMLElement>('.van-overlay')!.click()
  expect(await told).toBe(false)
  await until(() => isAsked('next'))
  await settled(300)
  document.querySelector<HTMLElement>('.van-dialog__confirm')!.click()
  expect(await next).toBe(true)
})

test('the way back chooses neither of two buttons', async () => {
  await startApp({ screens: { First: Screen, Second: Screen } })
  ULMBase.currentPage()!.ulmOpenPage('Second')
  await until(() => ulmic.router.currentRoute.value.name === 'Second')
  const answers: unknown[] = []
  for (const act of [
    () => history.back(),
    () => document.querySelector<HTMLElement>('.van-dialog__cancel')!.click(),
  ]) {
    const chosen = choose({ message: '是否清除暂存', cancelButtonText: '删除缓存' })
    await until(() => isAsked('是否清除暂存'))
    await settled(400)
    act()
    answers.push(await chosen)
    await settled(400)
  }
  // Going back never gets to `beforeClose`, so nothing was chosen; the cancel button does, with an
  // action other than "confirm", hence `false`.
  expect(answers).toEqual([undefined, false])
})
