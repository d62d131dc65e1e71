/*
 * Drives the mounted album in a browser with real picture files and judges it by what it leaves in
 * `dataSource`. `show` mounts it with the upload address and waits for the file input; its
 * `choose` draws the named pictures and puts them into that input, and `photos` reads the list
 * back. `behave` tells the simulated server how to answer uploads, and the hook after each test
 * posts an empty order, so that a delay or failure is not carried into the next test.
 */
import { mountKit, settled, until } from '#testing/kit'
import { afterEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import album from './index.vue'

/** A real picture file, as the device's file chooser hands it over. */
async function picture(name: string) {
  const canvas = Object.assign(document.createElement('canvas'), { width: 40, height: 20 })
  canvas.getContext('2d')!.fillRect(0, 0, 20, 20)
  const blob = await new Promise<Blob>((resolve) => canvas.toBlob((made) => resolve(made!), 'image/png'))
  return new File([blob], name, { type: 'image/png' })
}

const config = { UploadCacheImageApi: '/tolvar/common/file/uploadCachePhoto' }
const behave = (behaviour: object) =>
  fetch('/__simulator/behave', { method: 'POST', body: JSON.stringify(behaviour) })

async function show(props: object = {}) {
  const list: any[] = []
  const mounted = await mountKit(album, { dataSource: list, ...props }, { config })
  await until(() => mounted.element.querySelector('input[type=file]'))
  // The input is looked up anew at each call, because the album takes it off the page while it
  // uploads.
  const choose = async (...names: string[]) =>
    userEvent.upload(mounted.element.querySelector('input')!, await Promise.all(names.map(picture)))
  // Reads the prop and not `list`, since a test may pass a `dataSource` of its own, which replaces
  // `list`.
  return { ...mounted, choose, photos: () => mounted.props.dataSource as any[] }
}

afterEach(() => behave({}))

test('photos of the file chooser are uploaded one after another, one that fails takes no other with it', async () => {
  const { choose, photos, element } = await show({ otherData: { photoType: 2 } })
  await behave({ path: 'uploadCachePhoto', delay: 300 })
  // With `times: 1` the failure is spent on the first picture, and the second one goes through.
  await behave({ path: 'uploadCachePhoto', outcome: 'fail', times: 1 })
  await choose('1.png', '2.png')
  await until(() => photos().length === 1)
  // Its message has set the screen free, but what would be chosen now might be too many.
  expect(element.querySelector('input')).toBeNull()
  await until(() => photos().length === 2)
  // The failed photo keeps its place in the list without a `photoUrl`, so the order stays that of
  // the choosing.
  expect(photos().map(({ photoUrl }) => !!photoUrl)).toEqual([false, true])
  expect(photos()[1].otherData).toEqual({ photoType: 2 })
})

test('after a double tap, both choosers bring their photo, and another one can be added', async () => {
  const { photos, element } = await show()
  // The element is held, not looked up again: the second `change` has to reach the same input even
  // if the album has removed it by then.
  const input = element.querySelector('input')!
  for (const name of ['1.png', '2.png']) {
    const files = new DataTransfer()
    files.items.add(await picture(name))
    input.files = files.files
    input.dispatchEvent(new Event('change'))
  }
  await until(() => photos().length === 2)
  await until(() => element.querySelector('input'))
})

test('more pictures than there is room for are refused, and so is what the screen does not allow', async () => {
  const beforeAction = vi.fn((answer: (agreed: boolean) => void) => answer(false))
  const { choose, photos } = await show({ maxCount: 2, beforeAction })
  await choose('1.png', '2.png', '3.png')
  await expect.element(page.getByText('超过可选图片上限')).toBeVisible()
  // The count is checked first: three pictures against a `maxCount` of 2 are refused before
  // `beforeAction` is asked.
  expect(beforeAction).not.toHaveBeenCalled()
  await choose('1.png')
  await until(() => beforeAction.mock.calls.length)
  // Leaves time for an upload that should not have started to show up in the list.
  await settled(100)
  expect(photos()).toEqual([])
})

test('deleting the last photo ends the deleting', async () => {
  const { photos } = await show({ dataSource: [{ photoUrl: '/1.png' }, { photoUrl: '/2.png' }] })
  await page.getByLabelText('删除照片').click()
  await page.getByLabelText('删除这张照片').first().click()
  expect(photos().map(({ photoUrl }) => photoUrl)).toEqual(['/2.png'])
  // The deleting is still on after the first photo has gone, so this needs no new tap on 删除照片; the
  // empty list ends it.
  await page.getByLabelText('删除这张照片').click()
  expect(photos()).toEqual([])
  await expect.element(page.getByAltText('添加照片')).toBeVisible()
})
