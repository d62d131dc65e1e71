/*
 * Pins down the rules of the data models without opening a database: how a record's key is put
 * together, what is stored of a record, when a draft counts as unchanged and which declared index
 * serves a query. Most cases are tables of input and expected answer, with the input as the
 * message of the assertion, so that a failing row can be told from its neighbours.
 */
import { expect, test } from 'vitest'
import { reactive } from 'vue'
import { getIndexKeyList, getIndexObjFromSearchIndex } from './indexes'
import { getDataModelKey, getDataModelKeyValue, hasDataModelKeyValue, type Row } from './keys'
import { ULMDataModel } from './model'

class Reading extends ULMDataModel {
  static override getStoreName() {
    return 'Reading'
  }
  static override getKeyPath() {
    // Sorted as text, so the order of the list does not change the key, and '10' comes before '9'.
    const recordIds = ({ recordList = [] }: any) =>
      recordList
        .map((record: any) => record.id ?? '')
        .sort()
        .join()
    return ['taskId', 'userNo', { name: 'recordIds', function: recordIds }]
  }
  static override getCompareKeys() {
    // Only these fields are compared, and of the entries in `problemList` only `value`; a
    // different `name` or a missing `time` makes no difference.
    return { remark: '', problemList: { value: '' } } as const
  }
}

const row = (fields: object, _keyPath: unknown = ['taskId', 'userNo']) =>
  ({ _storeName: 'Reading', _keyPath, ...fields }) as Row

test('what names a record', () => {
  const computed = Reading.serializeDescription()._keyPath
  // An empty first field leaves no separator ('U7'), an empty second one does ('T1||'). An empty
  // text still makes a whole key, unless nothing else is there; a missing field does not. In the
  // last row the stored `recordIds` wins over computing it from the list.
  const cases: [Row, key: unknown, isWhole: boolean][] = [
    [row({ id: 7 }, 'id'), 7, true],
    [row({ id: ' ' }, 'id'), ' ', false],
    [row({}, 'id'), undefined, false],
    [row({ taskId: 'T1', userNo: 'U7' }), 'T1||U7', true],
    [row({ taskId: 'T1', userNo: '' }), 'T1||', true],
    [row({ taskId: 'T1' }), 'T1||', false],
    [row({ taskId: '', userNo: 'U7' }), 'U7', true],
    [row({ taskId: '', userNo: '' }), '', false],
    [row({ taskId: 1, userNo: 2, recordList: [{ id: '9' }, { id: '10' }] }, computed), '1||2||10,9', true],
    [row({ taskId: 1, userNo: 2, recordIds: '9,10', recordList: [{}] }, computed), '1||2||9,10', true],
  ]
  for (const [record, key, isWhole] of cases) {
    expect(getDataModelKeyValue(record), JSON.stringify(record)).toBe(key)
    expect(hasDataModelKeyValue(record), JSON.stringify(record)).toBe(isWhole)
  }
  expect(getDataModelKey({ _keyPath: computed })).toBe('taskIduserNorecordIds')
})

test('a record is stored with its description, without code or reactive wrapping; null stays null', () => {
  const record = new Reading({ taskId: 1, remark: null, list: reactive([{ a: null }]), act: () => 1 })
  const stored = record.serialize()
  // `structuredClone` throws on functions and on reactive proxies, so getting through it shows
  // that the record can be stored.
  expect(structuredClone(stored)).toEqual({
    taskId: 1,
    remark: null,
    list: [{ a: null }],
    ...Reading.serializeDescription(),
  })
  expect(new ULMDataModel('text' as any)).toEqual(new ULMDataModel())
})

test('whether a draft differs from the record', () => {
  const record = { remark: '', problemList: [{ value: { a: [1] }, name: 'x' }], time: 1 }
  // null equals the empty text but 0 does not, 1 differs from '1', and an additional empty entry
  // is a difference.
  const cases: [object, boolean][] = [
    [{ remark: null, problemList: [{ value: { a: [1] }, name: 'y' }] }, true],
    [{ remark: 0, problemList: record.problemList }, false],
    [{ problemList: [{ value: { a: [2] } }] }, false],
    [{ problemList: [{ value: { a: ['1'] } }] }, false],
    [{ problemList: [...record.problemList, {}] }, false],
  ]
  for (const [draft, isEqual] of cases) {
    expect(Reading.compare(draft, record), JSON.stringify(draft)).toBe(isEqual)
  }
})

test('the index that serves a query', () => {
  const index = ['planId', 'unitNo', 'place', 'finished', { key: 'userName', fuzzy: true }]
  const query = { _orderBy: ['place'], _indexs: [{ index: ['planId'] }, { index }] }
  // Fields with a value lead, and 0 is a value; the ordering field follows, then the empty
  // `planId`. The fuzzy field is left out.
  expect(getIndexKeyList(index, { ...query, planId: '', unitNo: 'U', finished: 0 })).toEqual([
    'finished',
    'unitNo',
    'place',
    'planId',
  ])
  const find = (...keys: string[]) => getIndexObjFromSearchIndex(keys, query as any)
  // The keys may come in any order, but all of them must be named, the fuzzy one too.
  expect(find('userName', 'place', 'finished', 'planId', 'unitNo')?.index).toBe(index)
  expect(find('place', 'finished', 'planId', 'unitNo')).toBeUndefined()
})
