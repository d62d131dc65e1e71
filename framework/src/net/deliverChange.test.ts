/*
 * Checks when a refused change still counts as made. Each `send` is refused, so the outcome rests
 * on what `load` returns: `deliverChange` succeeds if that holds all that was new against
 * `before`, and otherwise passes the refusal on.
 */
import { expect, test, vi } from 'vitest'
import { RequestFailure } from './ask'
import { deliverChange } from './deliverChange'

vi.mock('../pagestack/keep', () => ({ keepScreen: vi.fn(), keepSoon: vi.fn() }))

const closed = new RequestFailure('已结单', { responseCode: '200001' } as any)
const [old, taken] = ['a', 'b'].map((photoKey) => ({
  photoKey,
  photoUrl: `https://photos.invalid/${photoKey}`,
}))

// The record says '4' as text while the server says 4; these have to count as alike, or the first
// case would fail and the third would find news.
test.each([
  ['it is there', { workers: '' }, { workers: 4, photos: '[]' }, true],
  ['a colleague has closed it in other words', { workers: '' }, { workers: 2 }, false],
  ['nothing in it was new', { workers: 4 }, { workers: 4 }, false],
])('a change that is refused, and %s', async (_name, before, found, isMade) => {
  const change = deliverChange({
    attempt: {},
    record: { workers: '4', photos: [] },
    before,
    load: async () => found,
    send: () => Promise.reject(closed),
  })
  await (isMade ? expect(change).resolves.toBeTruthy() : expect(change).rejects.toBe(closed))
})

test.each([
  ['the new photo is there', [taken, { ...old, photoUrl: '/moved/a' }], true],
  ['the old ones are there', JSON.stringify([old]), false],
])('photos that are all that was new, refused, and %s', async (_name, photos, isMade) => {
  // Only `taken` is news. Photos are compared by sorted keys, so another order or a moved address
  // does no harm; `lines` has no photo keys and is left out of the comparison.
  const change = deliverChange({
    attempt: {},
    record: { workers: '4', photos: [old, taken], lines: [{ length: 3 }] },
    before: { workers: 4, photos: [old], lines: [] },
    load: async () => ({ workers: 4, photos }),
    send: () => Promise.reject(closed),
  })
  await (isMade ? expect(change).resolves.toBeTruthy() : expect(change).rejects.toBe(closed))
})
