/*
 * Checks how a group's copies of fields take over what the screen changes and keep what cells
 * wrote, and how a search address becomes a request. `draw` takes the copies once and hands out
 * `take`, which has to be called after a change in `rows` before the copies show it. A copy stays
 * the same object while name and type stay, so the tests hold on to the first ones.
 */
import { expect, test } from 'vitest'
import { reactive, watch } from 'vue'
import { TemplateFieldType as Type, type TemplateField, type TemplateRow } from '../../types'
import { fieldCopies, type WatchField } from './copies'
import { searchRequest } from './search'

const field = (enName: string, more: Partial<TemplateField> = {}): TemplateField => ({
  enName,
  name: enName,
  type: Type.textField,
  ...more,
})

/**
 * With `sync` a copy is marked as changed during the assignment itself. A later flush would leave
 * the mark unset when `take` follows at once, and the change would be passed over.
 */
const watchField: WatchField = (field, onChange) =>
  watch(() => field, onChange, { deep: true, flush: 'sync' })

const draw = (rows: TemplateRow[]) => {
  // Made once for all calls of `take`: the copies live in its closure, and a second one would
  // start without any.
  const takeCopies = fieldCopies()
  const take = () => takeCopies(rows, false, watchField).map((unit) => unit.map(({ template }) => template))
  return { take, units: take() }
}

test('a key of a copy is the screen’s when the screen changes it, else the group’s', () => {
  const rows: TemplateField[] = reactive([
    field('city', {
      required: 0,
      timeMin: new Date(1),
      otherData: { watermark: '' },
      dataSourceUrl: '/cities',
      dataSourceList: [],
    }),
  ])
  const { take, units } = draw(rows)
  const [[copy]] = units
  expect(copy).toMatchObject({ isShow: true, expand: false, finishState: 0 })

  // Written into the copy, as the group and its cells do. Only `required` is lost at the next
  // `take`, which starts it again from the screen's 0.
  Object.assign(copy, { required: 1, isValidate: false, finishState: 2, dataSourceList: [{ value: 'c1' }] })
  const [{ otherData }] = rows
  otherData!.watermark = '明湖苑'
  rows[0].timeMin = new Date(2)
  rows[0].name = '城市'
  expect(take()[0][0], 'cells keep their state').toBe(copy)
  expect(copy).toMatchObject({
    name: '城市',
    otherData: { watermark: '明湖苑' },
    timeMin: new Date(2),
    required: 0,
    isValidate: false,
    finishState: 2,
    dataSourceList: [{ value: 'c1' }],
  })

  copy.otherData!.watermark = 'drawn'
  expect(otherData!.watermark, 'the screen keeps its own').toBe('明湖苑')

  // Same name and type, so the same copy is used again, and keys that the new field lacks are
  // deleted from it.
  rows[0] = field('city')
  take()
  expect(copy.otherData, 'what the screen took away is gone').toBeUndefined()
})

test('changes in a list that is not reactive are found at the next rebuild', () => {
  const rows = [field('a')]
  const { take, units } = draw(rows)
  rows[0].isShow = false
  take()
  expect(units[0][0].isShow).toBe(false)
})

test('fields without a name of their own have copies of their own', () => {
  // Both nameless fields lead to the same key, so the second gets a "+" behind it instead of
  // sharing the first one's copy.
  const { units } = draw([field('', { name: '一' }), [field('', { name: '二' }), field('a')]])
  expect(units.map((unit) => unit.map(({ name }) => name))).toEqual([['一'], ['二', 'a']])
})

test('a list that the screen builds anew keeps the options that came from the server', () => {
  const build = (more = {}) => field('city', { dataSourceUrl: '/cities', ...more })
  const rows = reactive([build()])
  const { take, units } = draw(rows)
  const [[copy]] = units
  Object.assign(copy, { dataSourceList: [{ value: 'c1' }], finishState: 2 })
  rows[0].dataSourceList = [{ value: 'c1' }]
  // No list and an empty list count alike: while the address stays the same, neither replaces the
  // options in the copy.
  for (const more of [{}, { dataSourceList: [] }]) {
    rows[0] = build(more)
    take()
    expect(copy).toMatchObject({ dataSourceList: [{ value: 'c1' }], finishState: 2 })
  }
  rows[0] = build({ dataSourceUrl: '/towns' })
  take()
  expect(copy, 'those of another address are asked for').toMatchObject({ dataSourceList: [], finishState: 0 })
})

test('every branch that arrives can be chosen itself', () => {
  const rows = reactive([field('area', { type: Type.branchCascadeField, dataSourceUrl: '/areas' })])
  const { take, units } = draw(rows)
  rows[0].dataSourceList = [{ label: 'A', value: 'a', children: [{ label: 'A1', value: 'a1' }] }]
  take()
  // The second call makes sure that the added entry does not appear twice.
  take()
  expect(units[0][0].dataSourceList![0].children.map(({ label }: any) => label)).toEqual(['请选择', 'A1'])
})

test('a search is asked with texts, values of other fields and the typed value', () => {
  const rows = [
    field('orgId', { type: Type.pickerField }),
    [field('inRow')],
    field('meter', { type: Type.numberField }),
  ]
  const form = { orgId: [{ value: '7' }], inRow: 'x', meter: 0 }
  const paramsOf = (url: string) => searchRequest({ key: 'no', value: 'A', url }, rows, form)
  // `type` has a value of its own, and `code` at the end takes the typed one. `orgId` is reduced
  // to the value of its choice, a 0 counts as a value, and `inRow` drops out because it lies in a
  // row of several.
  expect(paramsOf('/find?type=2&orgId=&inRow=&meter=&code')).toEqual({
    url: '/find',
    params: { type: '2', orgId: '7', meter: 0, code: 'A' },
  })
  expect(paramsOf('/find?no=1')).toEqual({ url: '/find', params: { no: 'A' } })
})
