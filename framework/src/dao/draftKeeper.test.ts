/*
 * Tests the draft keeper without a database: a map stands for the device, `isFull` makes its
 * writes fail and the `device` promise makes them wait. Each test changes a visit as a screen
 * would, calls the keeper and then looks at both the map and the visit's state. The keeper and its
 * queue are shared by all tests, so a test has to release the device before it ends.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { draftKeeper, noDraft } from './draftKeeper'
import { ULMDataModel } from './model'
import type { Store } from './store'

class Draft extends ULMDataModel {
  /**
   * Drafts are compared by remark alone. A change to another field, such as photos, is not noticed
   * unless `keep` is told that something is new.
   */
  static override getStoreName = () => 'Draft'
  static override getCompareKeys = () => ({ remark: '' }) as const
}

type Row = Record<string, any>

/** The device: what it holds, in the order in which it was told. */
const rows = new Map<number, Row>()
let isFull = false
/** While it stands, writes wait. */
let device = Promise.resolve()

const store = {
  put: async (row: Row) => {
    await device
    if (isFull) throw new Error('no space left')
    // A copy, so that later typing cannot alter what counts as written.
    rows.set(row.id, { ...row })
  },
  delete: async ({ id }: Row) => {
    await device
    rows.delete(id)
  },
} as unknown as Store

const drafts = draftKeeper<ReturnType<typeof visitOf>>({
  model: () => Draft,
  record: ({ item }) => item,
  isOpen: ({ isEditable }) => isEditable,
  time: { field: 'execTime' },
  store: () => store,
})

function visitOf(item: Row = { id: 1, remark: '' }) {
  // The origin is a copy as well: if it were the item itself, typing would change both and the
  // record would seem untouched.
  return { ...noDraft(), item, origin: { ...item } as Row | undefined, isEditable: true }
}

function slow() {
  let release = () => {}
  device = new Promise((resolve) => (release = resolve))
  return release
}

/**
 * Without an offset the time is read as local, and the drafts are expected to show the same clock
 * time.
 */
const at = (time: string) => vi.setSystemTime(`2026-03-01T${time}`)

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'] })
  at('10:00:00')
  rows.clear()
  isFull = false
  device = Promise.resolve()
})

test('what was typed a moment before is kept, and what was taken back is not', async () => {
  const visit = visitOf()
  const release = slow()
  visit.item.remark = '漏'
  // A turn starts in a later microtask, after both entries. Even the first keep therefore reads
  // the longer text.
  const first = drafts.keep(visit)
  visit.item.remark = '漏气'
  const second = drafts.keep(visit)
  release()
  expect(await Promise.all([first, second])).toEqual([true, true])
  expect(rows.get(1)).toMatchObject({ remark: '漏气', isCache: true })

  // The same as the origin again, so the stored draft is deleted and not overwritten.
  visit.item.remark = ''
  await drafts.keep(visit)
  expect([rows.size, visit.draft]).toEqual([0, undefined])
})

test.each([
  ['sent', (visit) => drafts.send(visit, async () => {})],
  ['given up', (visit) => drafts.forget(visit)],
] as [string, (visit: ReturnType<typeof visitOf>) => Promise<void>][])(
  'what was %s is not written again',
  async (_, end) => {
    const visit = visitOf()
    visit.item.remark = '漏气'
    await drafts.keep(visit)
    const release = slow()
    const ended = end(visit)
    // After `forget` the visit already counts as sent, and this is turned away at once. During
    // `send` it still gets its turn, but before the deletion, which then removes what it wrote.
    const late = drafts.keep(visit)
    release()
    await ended
    await late
    visit.item.remark = '已修'
    await drafts.keep(visit)
    await drafts.rewrite(visit)
    expect(rows.size).toBe(0)
  },
)

test('a draft that waits while the next record comes takes nothing from that one', async () => {
  const visit = visitOf()
  const release = slow()
  visit.item.remark = '漏'
  const first = drafts.keep(visit)
  const second = drafts.keep(visit)
  // Lets the first keep start with record 1, while the second still waits. The first then writes 1
  // but leaves the new visit's state alone, and the second finds another record and writes
  // nothing.
  await Promise.resolve()
  Object.assign(visit, visitOf({ id: 2, remark: '' }))
  visit.item.remark = '无人'
  release()
  await Promise.all([first, second])
  expect([[...rows.keys()], visit.draft]).toEqual([[1], undefined])
  visit.isEditable = false
  expect(await drafts.keep(visit)).toBe(true)
  expect(rows.has(2)).toBe(false)
})

test('a device that is full is told, and tried again with the next pause', async () => {
  const visit = visitOf()
  vi.spyOn(console, 'error').mockImplementation(() => {})
  visit.item.remark = '漏气'
  await drafts.keep(visit)
  isFull = true
  visit.item.remark = '漏气，已关阀'
  // The failure is answered with false and not thrown. The visit keeps the last draft that was
  // written, and isUnsaved makes the next keep write again.
  expect(await drafts.keep(visit)).toBe(false)
  expect([visit.isUnsaved, drafts.isKnownKept(visit)]).toEqual([true, false])
  isFull = false
  expect(await drafts.keep(visit)).toBe(true)
  expect(rows.get(1)?.remark).toBe('漏气，已关阀')
  expect(drafts.isKnownKept(visit)).toBe(true)
})

test('what the device has yet to write carries the time of its entry, until it is written or sent', async () => {
  const visit = visitOf()
  expect(drafts.unwritten(visit)).toBeUndefined()
  visit.item.remark = '漏气'
  const release = slow()
  const kept = drafts.keep(visit)
  expect(drafts.unwritten(visit)).toMatchObject({ remark: '漏气', execTime: '2026-03-01 10:00:00' })
  release()
  await kept
  expect(drafts.unwritten(visit)).toBeUndefined()

  vi.spyOn(console, 'error').mockImplementation(() => {})
  isFull = true
  visit.item.remark = '漏气，已关阀'
  await drafts.keep(visit)
  expect(drafts.unwritten(visit)?.remark).toBe('漏气，已关阀')
  // The device is still full: a draft that cannot be kept does not stop the sending.
  await drafts.send(visit, async () => {})
  expect(drafts.unwritten(visit)).toBeUndefined()
})

test('who was not told that his draft was kept is told when he asks', async () => {
  const visit = visitOf()
  await drafts.keepUnasked(visit)
  expect(visit.isKeptUnasked).toBe(false)
  visit.item.remark = '漏气'
  await drafts.keepUnasked(visit)
  // The draft is stored, but nobody asked for it, so the user still has to be told.
  expect(drafts.isKnownKept(visit)).toBe(false)
})

test('the time of a visit is that of the last entry, and stays when the record is sent later or once more', async () => {
  const visit = visitOf({ id: 1, remark: '', execTime: '2025-01-01 08:00:00' })
  const sent: string[] = []
  const send = (failure?: string) =>
    drafts
      .send(visit, async (keepStep) => {
        // The phone rings: the app is hidden, and keeps what it has.
        at('12:00:00')
        visit.item.photos = sent.length + 1
        // Photos are not compared, hence `true` for something new. While the visit is being sent,
        // this writing leaves its time alone.
        await drafts.keep(visit, true)
        await keepStep()
        sent.push(visit.item.execTime)
        expect(rows.get(1)?.execTime).toBe(visit.item.execTime)
        if (failure) throw new Error(failure)
      })
      .catch(() => {})

  visit.item.remark = '漏气'
  await drafts.keep(visit)
  at('11:00:00')
  await send('no answer')
  expect(rows.get(1)).toMatchObject({ photos: 1, execTime: '2026-03-01 10:00:00' })
  // Without its draft, too, it is known again.
  visit.draft = undefined
  await send('no answer')
  at('13:00:00')
  visit.item.remark = '已修'
  await send()
  // The first two carry the time of the typing, though sent later. The third has a new remark,
  // unlike both draft and `tried`, and so gets 13:00.
  expect(sent).toEqual(['2026-03-01 10:00:00', '2026-03-01 10:00:00', '2026-03-01 13:00:00'])
  expect(rows.size).toBe(0)
})
