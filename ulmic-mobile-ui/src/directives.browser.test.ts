/*
 * Runs the two directives on real elements in a browser. Images go through mounting and updates
 * until the expected source appears; a field is tapped inside a scrolling container whose position
 * is then measured. Both directives act after a timer, so each check waits for the outcome.
 */
import { settled, until } from '#testing'
import { expect, test } from 'vitest'
import { createApp, h, reactive, withDirectives } from 'vue'
import errorPicture from './assets/image-error.svg'
import loadingPicture from './assets/image-loading.svg'
import unreadablePicture from './assets/image-unreadable.svg'
import { lazyImage, positionAdjust } from './directives'

function show(render: () => any) {
  const place = document.body.appendChild(document.createElement('div'))
  createApp({ render }).mount(place)
  return place.firstElementChild as HTMLElement
}

test('a photo shows, or a picture that tells why it does not', async () => {
  const photo = 'data:image/gif;base64,R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7'
  const shown = reactive<{ photo?: string }>({})
  const image = show(() => withDirectives(h('img'), [[lazyImage, shown.photo]])) as HTMLImageElement
  // Mounting sets this picture at once; the real source follows in a timeout.
  expect(image.src).toBe(loadingPicture)
  const cases = [
    [undefined, errorPicture],
    ['http://127.0.0.1:1/gone.png', errorPicture],
    [photo, photo],
    ['file:///storage/gone.png', unreadablePicture],
  ] as const
  // The first case equals the state at mounting, so it awaits the picture already under way; the
  // later ones arrive as updates.
  for (const [address, picture] of cases) {
    shown.photo = address
    await until(() => image.src === picture, `picture for ${address}`)
  }
})

test('a tapped field below the window comes into view, with room left under it', async () => {
  const top = window.innerHeight + 30
  const field = (element: any) => withDirectives(element, [[positionAdjust]])
  const container = show(() =>
    h('div', { style: 'position: fixed; inset: 0 0 -100px; overflow: auto; padding-bottom: 10px' }, [
      h('div', { style: `height: ${top}px` }),
      field(h('input', { style: 'display: block; box-sizing: border-box; height: 40px' })),
      h('div', { style: 'height: 2000px' }),
    ]),
  )
  const input = container.querySelector('input')!
  input.click()
  // The user is elsewhere before the keyboard has opened.
  container.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }))
  // Longer than the 400 ms that the directive waits before it scrolls.
  await settled(450)
  expect(container.scrollTop).toBe(0)
  input.click()
  await settled(450)
  // The field starts 30 px below the window and is 40 px high; 50 px of room and 10 px of the
  // container's padding make the 60.
  expect(container.scrollTop).toBe(30 + 40 + 60)
})
