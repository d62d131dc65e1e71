/*
 * Checks the helpers beneath the draft keeper: turning a row into a draft, comparing two records,
 * and writing or deleting a draft in the browser's real database. The tests with `keep` hand each
 * result back as `last`, since that is what the next change is compared with.
 */
import { beforeAll, expect, test, vi } from 'vitest'
import { reactive } from 'vue'
import { startApp } from '#testing'
import { asModel, deleteDraft, keepDraft, sameDraft, writeDraft } from './drafts'
import { ULMDataModel } from './model'
import { login } from './samples'
import { openStore } from './store'

class Downloaded extends ULMDataModel {
  static override getStoreName = () => 'Downloaded'
  static override getIndexs = () => [{ index: ['planId'] }]
}

class Draft extends ULMDataModel {
  /**
   * No compare keys here, so records of this model are compared whole; Draft names the fields that
   * count.
   */
  static override getStoreName = () => 'Draft'
  static override getCompareKeys = () => ({ remark: '', problemList: { value: '' }, time: '' }) as const
}

beforeAll(async () => {
  await startApp({ screens: { Home: { render: () => null } } })
  login('8001')
})

test('a downloaded row becomes a draft without the description of its old store', () => {
  const row = new Downloaded({ id: 1, list: [{ a: 1 }] }).serialize()
  const draft = asModel(Draft, reactive(row))
  expect(draft).toEqual(new Draft({ id: 1, list: [{ a: 1 }] }))
  // The copy goes down to nested lists, even from a reactive row: changing the draft leaves the
  // row as it was.
  draft.list[0].a = 2
  expect(row.list[0].a).toBe(1)
  expect(draft.serialize()._indexs).toEqual([])
})

test('an entry more, less or at another time is a change, whichever record has it', () => {
  const record = { problemList: [{ value: { gas: '1' } }], time: new Date(0) }
  // Fields outside the compare keys, such as costTime or the name beside a value, are no change. A
  // value is compared whole, so a photo more or gas missing is one.
  const cases: [object, isSame: boolean][] = [
    [{ ...record, remark: '', costTime: 5, problemList: [{ value: { gas: '1' }, name: 'x' }] }, true],
    [{ ...record, problemList: [{ value: { gas: '1', photo: 'p' } }] }, false],
    [{ ...record, problemList: [{ value: {} }] }, false],
    [{ ...record, time: new Date(1) }, false],
    [{ ...record, remark: '漏气' }, false],
  ]
  for (const [other, isSame] of cases) {
    const name = JSON.stringify(other)
    // Both directions, as a field present on one side alone could be overlooked in the other.
    expect([sameDraft(Draft, record, other), sameDraft(Draft, other, record)], name).toEqual([isSame, isSame])
  }
  // A model that compares whole records, and one that came back from its draft.
  expect(sameDraft(Downloaded, { remark: '', isCache: true }, { remark: '' })).toBe(true)
})

test('a draft is written once a change, deleted with the last one, and its loss is told', async () => {
  const store = openStore()
  const origin = { id: 7, remark: '' }
  const stamp = vi.fn((draft: Draft) => void (draft.cacheTime = Date.now()))
  const keep = (record: object, last?: Draft) => keepDraft({ model: Draft, record, origin, last, stamp })
  const stored = () => store.get(new Draft({ id: 7 }))

  expect(await keep(origin)).toBeUndefined()
  const typed = { ...origin, remark: '漏气', isValidate: false }
  const first = await keep(typed)
  expect(await stored()).toMatchObject({ ...typed, isCache: true, cacheTime: first!.cacheTime })
  // Nothing has changed: the same object comes back, and the stamp is not called a second time.
  expect(await keep(typed, first)).toBe(first)
  expect(stamp).toHaveBeenCalledTimes(1)

  // isValidate is no compare key, yet its change from false to true must reach the stored draft.
  const complete = await keep({ ...typed, isValidate: true }, first)
  expect(await stored()).toMatchObject({ isValidate: true })
  expect(await keep(origin, complete)).toBeUndefined()
  expect(await stored()).toBeUndefined()

  // Stands for a full device. The error must come through to the caller, who could otherwise
  // believe the draft was kept.
  const full = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
    throw new DOMException('no space left', 'QuotaExceededError')
  })
  await expect(keep(typed)).rejects.toThrow('no space left')
  full.mockRestore()

  await writeDraft(Draft, typed)
  expect(await stored()).toMatchObject({ ...typed, isCache: true })
  await deleteDraft(Draft, { id: 7 })
  expect(await stored()).toBeUndefined()
})
