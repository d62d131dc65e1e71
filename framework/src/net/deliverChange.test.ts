import { expect, test, vi } from 'vitest'
import { RequestFailure } from './ask'
import { deliverChange } from './deliverChange'

vi.mock('../pagestack/keep', () => ({ keepScreen: vi.fn(), keepSoon: vi.fn() }))

const closed = new RequestFailure('已结单', { responseCode: '200001' } as any)

test.each([
  ['it is there', { workers: '' }, { workers: 4, photos: '[]' }, true],
  ['a colleague has closed it in other words', { workers: '' }, { workers: 2 }, false],
  ['nothing in it was new', { workers: 4 }, { workers: 4 }, false],
])('a change that is refused, and %s', async (_name, before, found, isMade) => {
  const change = deliverChange({
    record: { workers: '4', photos: [] },
    before,
    load: async () => found,
    send: () => Promise.reject(closed),
  })
  await (isMade ? expect(change).resolves.toBeTruthy() : expect(change).rejects.toBe(closed))
})
