/*
 * Drives the adding and uploading of pictures in a browser, against a simulated phone and a server
 * whose outcome is set for each path. A test that needs the app calls `start` first, then sets the
 * server's behaviour and the offline choice, adds photos and waits for the callback. It judges by
 * what is left afterwards: the photo's address or its local data, the visible toast, the calls
 * that reached the server. The tests of shrinking need no app and look at pixels instead.
 */
import { settled, startApp, until } from '#testing'
import { expect, test, vi } from 'vitest'
import { phone } from '../../../simulator/shell/phone'
import { plugins } from '../../../simulator/shell/plugins'
import { behave, calls, enterWorld, setOffline } from '../net/samples'
import { askBack } from '../pagestack/back'
import { ulmic } from '../runtime'
import { toast } from '../toast'
import type { PackageConfig, Platform } from '../types'
import { ULMImage } from './image'
import { ULMImageModel, ULMImageModelType } from './photo'
import { shrinkPicture } from './shrink'
import { uploadPhotos } from './upload'

const APIS = {
  PrefixName: 'tolvar',
  UploadCacheImageApi: '/tolvar/common/file/uploadCachePhoto',
  UploadAppImageApi: '/tolvar/common/file/uploadPhoto',
}

/** Asked whether the screen may be left. */
const ulmBack = vi.fn()

async function start(platform: Platform, config: Partial<PackageConfig> = {}) {
  enterWorld('image')
  // Clears what an earlier test may have left: its toast and, below, the plugins that some tests
  // replace.
  toast.clear()
  window.shellPlugins = plugins
  const started = startApp({
    screens: { Home: { render: () => null, ulmBack } },
    config: { ...APIS, ...config },
    env: { platform },
  })
  // Sent between the call and the await: a start that waits for this event would otherwise never
  // end.
  document.dispatchEvent(new Event('deviceready'))
  await started
  // Stands for a login; the test of an expired login waits until this id is empty again.
  ulmic.store.commit('ulmic/ULMIC_OP_ID', '8001')
}

/**
 * A closed toast can remain in the document, hidden, so only a visible one is read.
 */
const toastText = () => document.querySelector('.van-toast:not([style*="display: none"])')?.textContent ?? ''

/** A picture whose left half is red, as a camera writes it that was held at an angle. */
async function rotatedPicture(width: number, height: number, orientation: number) {
  const canvas = document.createElement('canvas')
  Object.assign(canvas, { width, height })
  const pen = canvas.getContext('2d')!
  pen.fillStyle = '#00f'
  pen.fillRect(0, 0, width, height)
  pen.fillStyle = '#f00'
  pen.fillRect(0, 0, width / 2, height)
  const jpeg = atob(canvas.toDataURL('image/jpeg').split(',')[1])
  // A canvas writes no orientation into its JPEG, so the block that carries it is built by hand.
  const exif = `Exif\0\0MM\0*\0\0\0\b\0\x01\x01\x12\0\x03\0\0\0\x01\0${String.fromCharCode(orientation)}\0\0\0\0\0\0`
  // The length counts its own two bytes, hence the 2. Its high byte is fixed at 0, so the block
  // may have at most 253 characters.
  const segment = `\xff\xe1\0${String.fromCharCode(exif.length + 2)}${exif}`
  // The segment goes right behind the two bytes that open every JPEG. `atob` gives one character
  // for each byte, so slicing text here is slicing bytes.
  return `data:image/jpeg;base64,${btoa(jpeg.slice(0, 2) + segment + jpeg.slice(2))}`
}

async function look(source: string) {
  const image = new Image()
  image.src = source
  await image.decode()
  const { naturalWidth: width, naturalHeight: height } = image
  const canvas = document.createElement('canvas')
  Object.assign(canvas, { width, height })
  const pen = canvas.getContext('2d')!
  pen.drawImage(image, 0, 0)
  const isRed = (x: number, y: number) => {
    // JPEG alters colours slightly, so red is weighed against blue instead of being compared with
    // an exact value.
    const [red, , blue] = pen.getImageData(x * (width - 1), y * (height - 1), 1, 1).data
    return red > blue
  }
  const sides = {
    left: isRed(0.1, 0.5),
    right: isRed(0.9, 0.5),
    top: isRed(0.5, 0.1),
    bottom: isRed(0.5, 0.9),
  }
  // With the left half red, the points at the top and bottom both lie at the middle border and
  // come out alike. A side therefore counts only when the opposite one is not red, which leaves
  // 'left'.
  const red = Object.entries(sides).filter(([side, is]) => is && !sides[opposite[side]])
  return { width, height, red: red.map(([side]) => side).join() }
}
const opposite: Record<string, 'left' | 'right' | 'top' | 'bottom'> = {
  left: 'right',
  right: 'left',
  top: 'bottom',
  bottom: 'top',
}

// Orientations 6 and 8 are quarter turns, so 400 × 200 becomes 200 × 400; 3 is a half turn and
// only moves the red side.
test.each([
  [1, 400, 200, 'left'],
  [3, 400, 200, 'right'],
  [6, 200, 400, 'top'],
  [8, 200, 400, 'bottom'],
])('a photo taken at orientation %i is stored upright', async (orientation, width, height, red) => {
  const shrunk = await shrinkPicture(await rotatedPicture(400, 200, orientation))
  expect(await look(shrunk)).toEqual({ width, height, red })
})

test('a large photo is brought down to four million pixels; what is no picture stays as it is', async () => {
  const { width, height } = await look(await shrinkPicture(await rotatedPicture(4000, 2000, 1)))
  // 8 million pixels are twice the limit, so both sides shrink by the square root of 2: 2828 ×
  // 1414 is 3,998,792 pixels.
  expect([width, height]).toEqual([2828, 1414])
  expect(await shrinkPicture('data:image/heic;base64,AAAA')).toBe('data:image/heic;base64,AAAA')
})

const FAILED = '上传图片失败'

/** What comes back of a picture, by offline choice, the package's support for it, `enforce`, and the server. */
const outcomes: [boolean, boolean, boolean, string, 'uploaded' | 'kept' | 'nothing', string][] = [
  [false, true, false, 'ok', 'uploaded', ''],
  [false, true, false, 'fail', 'kept', FAILED],
  [false, true, false, 'error', 'kept', FAILED],
  [false, true, true, 'error', 'nothing', FAILED],
  [false, false, false, 'fail', 'nothing', FAILED],
  [true, true, false, 'ok', 'kept', ''],
  [true, true, true, 'ok', 'uploaded', ''],
  [true, false, false, 'ok', 'uploaded', ''],
]

test.each(['web', 'app'] as const)('in "%s" a picture always comes to an end', async (platform) => {
  for (const [offline, supportOffline, enforce, outcome, expected, message] of outcomes) {
    await start(platform, { supportOffline })
    await behave({ path: 'Photo', outcome })
    setOffline(offline)
    const answers: any[] = []
    const picture = await rotatedPicture(40, 20, 1)
    ULMImage.base64Image(picture, (photos) => answers.push(photos), { enforce, otherData: { photoType: 1 } })
    await until(() => answers.length)
    // The message is shown after the callback, and a second callback would be an error, so the
    // test goes on waiting after the first answer.
    await settled()

    const photo = answers[0]?.[0]
    // An address means uploaded; a photo without one is kept on the device; no photo means that it
    // was given up.
    const found = !photo ? 'nothing' : photo.photoUrl ? 'uploaded' : 'kept'
    const name = `offline ${offline}, supported ${supportOffline}, enforce ${enforce}, server ${outcome}`
    expect([answers.length, found, toastText()], name).toEqual([1, expected, message])
    if (found === 'uploaded') expect(await look(photo.photoUrl)).toMatchObject({ red: 'left' })
    if (found === 'kept') expect(photo.data || photo.localId).toBeTruthy()
  }
})

test('photos of the phone come back in order, once, and a failed one waits for the next upload', async () => {
  await start('app')
  phone.photos = 3
  // Only the first upload fails. Photos go one after another, so it is the first photo that stays
  // without an address.
  await behave({ path: 'uploadPhoto', outcome: 'error', times: 1 })
  const answers: ULMImageModel[][] = []
  const otherData = { remark: '拍照时间：__now__' }
  ULMImage.choose({ count: 12, otherData }, (photos) => answers.push(photos))
  await until(() => answers.length, 'the photos', 10_000)
  const [photos] = answers
  expect(photos.map(({ photoUrl }) => !!photoUrl)).toEqual([false, true, true])
  expect(photos[0].otherData).toEqual({
    remark: expect.stringMatching(/^拍照时间：\d{4}-\d\d-\d\d \d\d:\d\d:\d\d$/),
    origin: 'camera',
    channelType: 2,
  })
  // The placeholder is filled in on the photo's own copy; the caller's object can serve for the
  // next photo.
  expect(otherData.remark).toContain('__now__')

  // As a draft gives them back.
  const restored: ULMImageModel[] = JSON.parse(JSON.stringify(photos))
  // The round trip through JSON leaves plain objects, so uploading must work without the class
  // behind them.
  expect(await uploadPhotos(restored)).toEqual([])
  const sent = (await calls()).filter(({ path }) => path.endsWith('uploadPhoto'))
  // Three first attempts, then the failed photo once more under its old key; the two with an
  // address are not sent again.
  expect(sent.map(({ params }) => params.photoKey)).toEqual(
    [...photos, photos[0]].map(({ photoKey }) => photoKey),
  )
  expect(answers).toHaveLength(1)
})

test('a cancelled camera is silent', async () => {
  await start('app')
  const answers: unknown[] = []
  phone.photos = 0
  ULMImage.choose({}, (photos) => answers.push(photos))
  // Nothing announces a cancelled choice, so the test can only wait a while and find that no
  // callback came.
  await settled(100)
  expect([answers, toastText()]).toEqual([[], ''])
})

test('photos taken when the login is over wait for the next upload; forced ones end with the logout', async () => {
  const picture = await rotatedPicture(40, 20, 1)
  const takes: Record<'app' | 'web', (cb: (photos?: ULMImageModel[]) => void, enforce: boolean) => void> = {
    app: (cb, enforce) => ULMImage.choose({ count: 2, enforce }, cb),
    web: (cb, enforce) => ULMImage.base64Image(picture, cb, { enforce }),
  }
  for (const platform of ['app', 'web'] as const) {
    for (const enforce of [false, true]) {
      await start(platform)
      phone.photos = 2
      await behave({ path: 'Photo', outcome: 'expired' })
      const answers: any[] = []
      takes[platform]((photos) => answers.push(...(photos ?? [])), enforce)
      await until(() => ulmic.store.state.ulmic.opId === '')
      const name = `${platform}, enforce ${enforce}`
      // The phone takes two photos here, while the web case makes one from the drawing. Enforced
      // photos are not kept at all.
      const kept = enforce ? 0 : { app: 2, web: 1 }[platform]
      await until(() => answers.length === kept, name)
      // With `enforce` the expected count of 0 holds before anything has happened, so the wait
      // above proves nothing; a late callback gets time to show up here.
      await settled(enforce ? 200 : 0)
      expect(answers.length, name).toBe(kept)
      for (const { photoUrl, data, localId } of answers)
        expect([photoUrl, !!(data || localId)]).toEqual(['', true])
    }
  }
})

test('a photo being added when the network goes is kept at once', async () => {
  await start('web')
  await behave({ path: 'Photo', delay: 5000 })
  const answers: any[] = []
  ULMImage.base64Image(await rotatedPicture(40, 20, 1), (photos) => answers.push(...photos!))
  await settled(200)
  // Shows that the upload is still running, so that the photo below can't be owed to a quick
  // answer of the server.
  expect(answers).toEqual([])
  window.dispatchEvent(new Event('offline'))
  // Far less than the upload's delay of 5000: the photo must come because of the event.
  await until(() => answers.length, 'the photo', 500)
  expect(answers[0].data).toBeTruthy()
})

test('a record waits for photos that are still being added, and so does the way back', async () => {
  await start('app')
  phone.photos = 3
  await behave({ path: 'uploadPhoto', delay: 100 })
  await behave({ path: 'uploadPhoto', outcome: 'fail', times: 1 })
  const list: ULMImageModel[] = []
  ULMImage.choose({ count: 3 }, (photos) => list.push(...photos))
  // Adding must have begun before the way back is tried and the record is submitted.
  await until(() => document.querySelector('.van-toast--loading:not([style*="display: none"])'))
  askBack()
  // The list is still empty at this point. The callback fills it while `uploadPhotos` waits, and
  // the photo that failed at first is then sent again.
  expect(await uploadPhotos(list)).toEqual([])
  // The first request to go back was dropped, not put off: it does not reach the screen even when
  // the uploads are over.
  expect(ulmBack).not.toHaveBeenCalled()
  askBack()
  expect(ulmBack).toHaveBeenCalledOnce()
  expect(list.map(({ photoUrl }) => !!photoUrl)).toEqual([true, true, true])
})

test('a photo loses its file only when its address is kept; all go to one package, and failures stay silent', async () => {
  await start('app')
  phone.photos = 4
  // Working offline keeps all four photos without an attempt, so the first uploads are those of
  // `uploadPhotos`.
  setOffline(true)
  const list = await new Promise<ULMImageModel[]>((resolve) => ULMImage.choose({ count: 4 }, resolve))
  setOffline(false)
  const log: string[] = []
  const { imageutils } = plugins
  // Logs the photo's position in place of deleting, which puts deletions and kept addresses into
  // one sequence.
  const delteImage = ({ picUrl }: any) =>
    log.push(`delete ${list.findIndex(({ localId }) => localId === picUrl)}`)
  window.shellPlugins = { ...plugins, imageutils: { ...imageutils, delteImage } }
  await behave({ path: 'uploadPhoto', outcome: 'fail', times: 1 })
  const pending = await uploadPhotos(list, {
    afterEach: async (photo) => {
      // Another package comes on screen during the first successful upload. It has no upload
      // addresses, so the later photos arrive only if the configuration was settled at the
      // beginning.
      ulmic.runtime.currentConfig = { PrefixName: 'other', ServerPrefixName: 'other' }
      // A deletion that did not wait for `afterEach` would get into the log ahead of 'kept' during
      // this pause.
      await settled(50)
      if (photo === list[2]) throw new Error('full')
      log.push(`kept ${list.indexOf(photo)}`)
    },
  })
  // The third photo is not pending although `afterEach` threw: it has been uploaded, and only its
  // file remains.
  expect(pending).toEqual([list[0]])
  expect(log, 'the third is not kept: its file stays').toEqual(['kept 1', 'delete 1', 'kept 3', 'delete 3'])
  expect(toastText()).toBe('')
})

test('an upload that the phone never ends leaves the photo for later', async () => {
  await start('app')
  // Calls neither callback, so only a time limit can end this upload.
  window.shellPlugins = { ...plugins, uploadImage: { uploadImage: () => {} } }
  const photo = new ULMImageModel({ type: ULMImageModelType.APP, localId: 'Documents/1.jpg' })
  // Must precede the upload, whose time limit would otherwise run on the real clock. Only these
  // two functions are replaced; everything else keeps its usual pace.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  const pending = uploadPhotos([photo])
  await vi.advanceTimersByTimeAsync(60_000)
  vi.useRealTimers()
  expect(await pending).toEqual([photo])
})

test('a drawing that the phone cannot store is told, and gives no photo', async () => {
  await start('app')
  window.shellPlugins = { ...plugins, base64: { base64: (_request, _ok, fail) => fail('no space left') } }
  const answers: unknown[] = []
  ULMImage.base64Image('data:image/png;base64,AAAA', (photos) => answers.push(photos))
  await until(() => answers.length)
  await settled()
  // The caller is answered once, with undefined, unlike after a cancelled camera, where no
  // callback comes.
  expect([answers, toastText()]).toEqual([[undefined], FAILED])
})

test('a photo record fills in what is missing and keeps its source', () => {
  const photo = new ULMImageModel({ type: ULMImageModelType.WX, localId: 'wx1', time: 0, photoKey: '' })
  expect(photo).toMatchObject({
    type: ULMImageModelType.WX,
    localId: 'wx1',
    data: '',
    photoUrl: '',
    otherData: {},
  })
  // A time of 0 and an empty key count as missing and are replaced.
  expect(photo.time).toBeGreaterThan(0)
  expect(photo.photoKey).not.toBe('')
})
