/*
 * Checks what one form or screen leaves in the device's store for the next: signatures by customer
 * number, collected answers by record. Values are written and taken back through the hand-off
 * functions, or placed in the store directly where a test needs a state that `putSignature` would
 * not write. `localStorage` is then inspected to tell a value that stays from one that is gone.
 */
import { settled, startApp } from '#testing'
import { ULMImage, ULMImageModel, ULMImageModelType, ULMStorage } from '#framework'
import { beforeEach, expect, test } from 'vitest'
import { readFile, writeFile } from '../../../simulator/shell/files'
import { plugins } from '../../../simulator/shell/plugins'
import { offerCollection, returnCollection, takeCollection, takeOffered } from './householdFacts'
import { putSignature, REFUSED, SIGNED_IN, takeSignature } from './signature'

const { meterRead, securityCheck, workorder } = SIGNED_IN
const photo = { photoUrl: '/signed.png' }
const answers = [{ collectionId: '7', sortNo: '0', collectionValue: '是' }]
const saved = (name: string) => localStorage.getItem(name)

beforeEach(async () => {
  localStorage.clear()
  await startApp({ screens: { Home: { render: () => null } } })
})

test('a signature serves the next product at the same door once, and nobody else', async () => {
  await putSignature('100', { key: meterRead, value: photo, type: true })
  // The number is part of the stored name, so 1001 finds nothing although it begins with 100.
  expect(await takeSignature('1001', { from: [meterRead] })).toBeUndefined()
  expect(await takeSignature('100', { from: [meterRead] })).toMatchObject({ value: photo, type: true })
  expect(await takeSignature('100', { from: [meterRead] })).toBeUndefined()

  // Neither an empty customer number nor an empty object as value may write anything.
  await putSignature('', { key: meterRead, value: photo })
  await putSignature('100', { key: meterRead, value: {} })
  expect(localStorage.length).toBe(0)
})

// `stays` tells whether the entry is left after the attempt. In the last row `passes` would keep
// it, but 864e5 ms are one day, and an outdated entry is removed without asking `passes`.
test.each([
  ['its own', { key: securityCheck, value: photo }, {}, false],
  ['one that the form refuses', { key: workorder, value: REFUSED }, { refuses: (): boolean => true }, false],
  [
    'one that stays for another product',
    { key: workorder, value: REFUSED },
    { passes: (): boolean => true },
    true,
  ],
  [
    'one of yesterday',
    { key: workorder, value: photo, time: Date.now() - 864e5 },
    { passes: (): boolean => true },
    false,
  ],
])('a form does not take %s', async (_what, left, rules, stays) => {
  const name = 'safecheckAndMeterreadSign100'
  // Written past `putSignature`, which would set its own time; rows without one count as today's.
  ULMStorage.putSavedValue(name, left)
  expect(await takeSignature('100', { from: [meterRead, workorder], ...rules })).toBeUndefined()
  expect(!!saved(name)).toBe(stays)
})

test('a signature without a time counts as written now', async () => {
  ULMStorage.putSavedValue('safecheckAndMeterreadSign100', { key: workorder, value: photo, type: false })
  expect(await takeSignature('100', { from: [workorder] })).toMatchObject({ value: photo })
})

test('a signature that waits on the phone survives the upload of the form that took it first', async () => {
  window.shellPlugins = plugins
  // The start is awaited after `deviceready` has been sent, so a start that waits for this event
  // can finish.
  const started = startApp({
    screens: { Home: { render: () => null } },
    env: { platform: 'app' },
    config: { supportOffline: true },
  })
  document.dispatchEvent(new Event('deviceready'))
  const { store } = await started
  store.commit('ulmic/ULMIC_OFFLINE', true)
  const localId = await writeFile(new Blob(['<svg/>'], { type: 'image/png' }), 'png')
  // A photo of type `APP` without a `photoUrl` counts as still on the phone, so `putSignature`
  // stores its picture data along with it.
  const waiting = new ULMImageModel({ type: ULMImageModelType.APP, localId, otherData: { photoType: 1 } })
  await putSignature('100', { key: meterRead, value: waiting })
  // Deletes the first form's photo as an upload would; the taker has to make a new file from the
  // stored data, hence the different `localId`.
  ULMImage.del(waiting)
  await settled()
  const taken = await takeSignature('100', { from: [meterRead] })
  expect(taken?.value).toMatchObject({ otherData: { photoType: 1 }, photoUrl: '' })
  expect(taken?.value.localId).not.toBe(localId)
  expect(await (await readFile(taken!.value.localId)).text()).toBe('<svg/>')
})

test('collected answers go to the collection screen and back, for one record alone', async () => {
  await offerCollection('a', answers)
  expect(await takeCollection('b')).toBeUndefined()
  expect(await takeOffered('a')).toEqual(answers)
  expect(await takeOffered('a')).toBeUndefined()

  expect(await returnCollection('a', { value: answers, tenantId: 'qo' })).toBe(true)
  expect(await takeCollection('b')).toBeUndefined()
  // The owner is compared before the direction, so asking for "b" leaves the entry of "a" alone.
  // `takeOffered('a')` would remove it here and return nothing.
  expect(await takeOffered('b')).toBeUndefined()
  expect(await takeCollection('a')).toMatchObject({ value: answers, tenantId: 'qo' })

  // An empty list that comes back is an answer and is stored, while an empty offer writes nothing,
  // so the store ends up empty.
  await returnCollection('a', { value: [] })
  expect(await takeCollection('a')).toMatchObject({ value: [] })
  await offerCollection('a', [])
  await settled()
  expect(localStorage.length).toBe(0)
})
