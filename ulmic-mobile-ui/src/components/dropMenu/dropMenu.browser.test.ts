/*
 * Checks how the drop menu opens and closes inside a host that keeps the open state and takes
 * changes back through `onUpdate:value`. The first test closes it by entries, by taps elsewhere
 * and by going back; the second does so by swipes. The host's card records taps, to show that one
 * which closes the menu does nothing else.
 */
import { askBack } from '#framework'
import { mountKit, settled } from '#testing/kit'
import { expect, test, vi } from 'vitest'
import { cdp, page } from 'vitest/browser'
import { defineComponent, h } from 'vue'
import dropMenu from './index.vue'

async function show() {
  const print = vi.fn()
  const openCard = vi.fn()
  const host = defineComponent({
    data: () => ({
      isOpen: false,
      entries: [
        { text: '打印', render: (draw: typeof h) => draw('i', { class: 'glyph' }), click: print },
        { text: '空' },
      ],
    }),
    render() {
      return h('div', [
        h('button', { onClick: () => (this.isOpen = true) }, '更多'),
        h('p', { onClick: openCard }, '工单'),
        h(dropMenu, {
          dataSource: this.entries,
          value: this.isOpen,
          'onUpdate:value': (open: boolean) => (this.isOpen = open),
        }),
      ])
    },
  })
  const { element } = await mountKit(host)
  return { print, openCard, menu: element.querySelector<HTMLElement>('.tz-drop-menu')! }
}

const more = () => page.getByRole('button', { name: '更多' }).click()

test('one tap opens it, an entry acts before it closes, and the next tap anywhere only closes it', async () => {
  const { print, openCard, menu } = await show()
  await more()
  await settled()
  expect(menu).toBeVisible()
  // Looks at the menu from within the entry's own handler, which shows that it acts before the
  // menu closes.
  print.mockImplementation(() => expect(menu).toBeVisible())
  await page.getByText('打印').click()
  expect(print).toHaveBeenCalledOnce()
  await expect.element(menu).not.toBeVisible()
  // Kept as functions, since each tap has to wait until the menu is open again. The opener must
  // close it here, not open it anew, and '空' closes it without a handler of its own.
  const taps = ['更多', '空', '工单'].map((text) => () => page.getByText(text).click())
  for (const close of [...taps, () => askBack()]) {
    await more()
    await expect.element(menu).toBeVisible()
    await close()
    await expect.element(menu).not.toBeVisible()
  }
  // The tap on '工单' closed the menu and went no further.
  expect(openCard).not.toHaveBeenCalled()
})

test('a swipe closes it, unless it began inside', async () => {
  const { menu } = await show()
  await more()
  await expect.element(menu).toBeVisible()
  const { left, top, bottom } = menu.getBoundingClientRect()
  const swipe = async (from: number) => {
    const at = (y: number) => [{ x: left + 30, y }]
    // Touches go through the browser's own input, so they arrive as real ones and not as events
    // made by a script.
    await cdp().send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: at(from) } as any)
    for (const moved of [20, 40, 60]) {
      await cdp().send('Input.dispatchTouchEvent', {
        type: 'touchMove',
        touchPoints: at(from + moved),
      } as any)
    }
    await cdp().send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] } as any)
    await settled()
  }
  // Starts 10 pixels inside the menu and moves 60 down; the next one starts 40 below it.
  await swipe(top + 10)
  expect(menu).toBeVisible()
  await swipe(bottom + 40)
  expect(menu).not.toBeVisible()
})
