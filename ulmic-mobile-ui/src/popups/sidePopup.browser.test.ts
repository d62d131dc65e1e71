/*
 * Presses the back key twice on a side popup whose host doesn't close it, and expects to be told
 * each time.
 */
import { askBack } from '#framework'
import { mountKit, settled, until } from '#testing/kit'
import { SidePopup } from '#ui'
import { expect, test, vi } from 'vitest'
import { defineComponent, h } from 'vue'

test('a host that keeps it open is asked again at the next press of the back key', async () => {
  const close = vi.fn()
  const host = defineComponent({
    // `show` is constant, so the popup stays open after `close` was called and the second press
    // finds it unchanged.
    render: () => h(SidePopup, { show: true, title: '采集', 'onUpdate:show': close }),
  })
  await mountKit(host)
  await until(() => document.querySelector('.tz-side-popup'))
  await settled(400)
  for (const times of [1, 2]) {
    await askBack()
    expect(close).toHaveBeenCalledTimes(times)
  }
})
