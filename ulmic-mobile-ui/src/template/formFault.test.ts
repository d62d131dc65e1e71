/*
 * Runs a table of small forms through `formFault` and compares the name of the reported field with
 * the expected one. A row without a name stands for a record that may go out. The helpers build
 * the fields, the rows add the record and the mode, and one test body serves them all.
 */
import { expect, test } from 'vitest'
import { TemplateFieldType as Type, type TemplateField, type TemplateRow, type TemplateValue } from '../types'
import { formFault } from './formFault'

const field = (enName: string, more: Partial<TemplateField> = {}): TemplateField => ({
  enName,
  key: enName,
  name: enName,
  type: Type.textField,
  ...more,
})
const required = (enName: string, more: Partial<TemplateField> = {}) =>
  field(enName, { required: 1, ...more })
/**
 * A check answers with its message, and an empty text means no objection. '-1' is objected to,
 * while a missing value becomes NaN, is not below 0 and passes.
 */
const positive = (_name: string, value: unknown) => (Number(value) < 0 ? '不能为负' : '')
const kind = { type: Type.radioField, dataSourceList: [{ label: '异常', value: '异常' }] }
const rule = { relationValue: '异常', enNameList: [{ relationEnName: 'reason' }] }
/**
 * The opposite of `rule`: the choice hides `reason` instead of bringing it. Targets are listed by
 * `key`, which `field` sets to the same text as `enName`.
 */
const link = { controlOthersHideTargetKeys: { 异常: ['reason'] } }
const cards = (value: TemplateValue[]) => ({ list: value })
/**
 * For a card form `dataSourceList` holds the fields of one card, not options, so `model` is asked
 * for in each card.
 */
const cardForm = field('list', { type: Type.cardFormField, dataSourceList: [required('model')] })

/** Groups of fields, the record, the form's mode, and the field that is wrong first. */
const forms: [string, TemplateRow[][], TemplateValue, number, string?][] = [
  ['all is there', [[required('a')], [required('b')]], { a: 1, b: 0 }, 0],
  [
    'the first one missing counts, also in a row of several',
    [[[field('a'), required('b')]], [required('c')]],
    {},
    0,
    'b',
  ],
  ['a field objects to what it holds', [[field('a', { checkFuncList: [positive] })]], { a: '-1' }, 0, 'a'],
  ['an empty choice is missing', [[required('a', { type: Type.pickerField })]], { a: [] }, 0, 'a'],
  ['a finished form needs nothing', [[required('a')]], {}, 2],
  ['what only another mode can edit is not asked for', [[required('a', { modifyEdit: 0 })]], {}, 1],
  ['a hidden field is not asked for', [[required('a', { isShow: false })]], {}, 0],
  ['a folded one is', [[required('a', { display: 0 })]], {}, 0, 'a'],
  [
    'a rule has not brought the field',
    [[field('kind', { ...kind, relationList: [rule] }), required('reason')]],
    {},
    0,
  ],
  [
    'a rule has brought the field',
    [[field('kind', { ...kind, relationList: [rule] }), required('reason')]],
    { kind: '异常' },
    0,
    'reason',
  ],
  [
    'a choice hides the field',
    [[field('kind', { ...kind, ...link }), required('reason')]],
    { kind: '异常' },
    0,
  ],
  ['a card is complete', [[cardForm]], cards([{ model: 'G4' }]), 0],
  ['a card lacks something', [[cardForm]], cards([{ model: 'G4' }, {}]), 0, 'model'],
]

test.each(forms)('%s', (_what, groups, value, editFlag, wrong) => {
  // Taken before the call, because `ruledFields` changes `isShow` and `required` on its copies,
  // and none of that may reach the form itself.
  const before = JSON.stringify([groups, value])
  expect(formFault(groups, value, editFlag)?.field.enName).toBe(wrong)
  expect(JSON.stringify([groups, value]), 'form and record stay as they are').toBe(before)
})
