/*
 * Pins down which entries make a visit count as inspected. The visits are put together by hand
 * from a server's record, the form's item and, where a draft came from before, its untouched
 * entries. `isInspected()` compares the item with both, and `bring()` must keep values that arrive
 * by themselves from counting.
 */
import { expect, test } from 'vitest'
import { bring, isInspected, untouchedBy } from './entries'
import { newInspection } from './visit'

const built = {
  taskRecordId: 1,
  safecheckState: [{ label: '正常', value: '1' }],
  remark: '',
  nextRectDate: '2026-12-24',
  notifyList: [],
  mobile: '13800001102',
  problemList: { value: { '1101-0': {} }, templatesMap: {}, parentGroupList: [] },
}
const photo = { photoKey: 'K1' }
/**
 * Neither field is among those an inspection is entered in, so looking at the meters proves
 * nothing until `isMeterRead` joins them.
 */
const balance = { safeMeterBalanceQuantityStatus: 2, leavePageTime: 1 }

// Each row gives a reason, the entries laid over `built`, and the expected answer. The empty photo
// list has to equal no list at all, and the changed phone number must not count.
test.each([
  ['the customer was corrected and marked', { mobile: '139', isUpdateInfo: true, offlineTagIds: '4' }, false],
  ['his meters were looked at', balance, false],
  ['his meters were read', { ...balance, isMeterRead: true }, true],
  ['his flowmeters were read', { offlineFlowMeter: true }, true],
  ['he bought something', { stuffOrder: { payState: 2 } }, true],
  ['the notice about a silent meter was answered', { longtimeNoCommunicationOperationRecord: {} }, false],
  ['a photo was taken and removed', { photoList: [], mobile: '139' }, false],
  ['a remark was typed', { remark: '已换' }, true],
  [
    'a danger was answered',
    { problemList: { ...built.problemList, value: { '1101-0': { 1101: '漏' } } } },
    true,
  ],
  ['the safety check has found nothing', { securityCheckDone: true }, true],
  ['the inspector has saved it', { isConfirmed: true }, true],
])('inspected, since %s: %#', (_why, entered, expected) => {
  const visit = newInspection({})
  Object.assign(visit, { origin: built, item: { ...built, ...entered } })
  expect(isInspected(visit)).toBe(expected)
})

test('what another visit or another day has brought is no inspection; what the inspector adds is one', () => {
  const visit = newInspection({})
  // The draft says the 23rd and the server the 24th. Since the draft declares itself uninspected,
  // its own entries become the second measure, and the differing day is no entry.
  const yesterday = { ...built, nextRectDate: '2026-12-23', isInspected: false }
  Object.assign(visit, { origin: built, item: yesterday, untouched: untouchedBy(yesterday, yesterday) })
  // No signature was there before, so `bring()` adds this one to the untouched entries and the
  // answer stays false. The remark below is in neither measure and turns it to true.
  bring(visit, { signature: photo, signature__replace: false })
  expect(isInspected(visit)).toBe(false)
  Object.assign(visit.item, { remark: '已换' })
  expect(isInspected(visit)).toBe(true)
})

test('a customer who has signed for the inspection has done so also after he signs for his reading', () => {
  const visit = newInspection({})
  Object.assign(visit, { origin: built, item: { ...built, signature: photo } })
  // K1 already differs from the origin, so it counts as entered. K2 replaces it without being
  // added to the untouched entries, and the signature goes on counting as an inspection.
  bring(visit, { signature: { photoKey: 'K2' }, signature__replace: false })
  expect(isInspected(visit)).toBe(true)
})

test('a draft that does not tell whether it holds an inspection is judged by its entries', () => {
  const visit = newInspection({})
  // There is no `isInspected` here, so `untouchedBy()` gives undefined and the remark is compared
  // with the origin alone.
  const item = { ...built, remark: '已换' }
  Object.assign(visit, { origin: built, item, untouched: untouchedBy(item, item) })
  expect(isInspected(visit)).toBe(true)
})
