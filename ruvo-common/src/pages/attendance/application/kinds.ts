/*
 * Describes leave, overtime and travel as data: each kind has a number, the name of its duration
 * field and groups of form fields built from shared pieces. `newApplication` walks the groups of a
 * kind to give each field an empty value, then lays the period and the duration over them.
 */
import { formatTime, type Attempt } from '#framework'
import { TemplateFieldType as Type, type TemplateField, type TemplateOption, type TemplateValue } from '#ui'
import { leaveTypeList } from '../../../constants'

/** What can be applied for. */
export interface ApplicationKind {
  applyType: number
  /** The field that tells how long it takes. */
  duration: 'hours' | 'days'
  /** Drawn apart from one another. */
  groups: TemplateField[][]
}

/** One application as it is filled in: the form's values, and who is to read it. */
export interface Application {
  item: TemplateValue
  approvalPersonnelList: TemplateOption[]
  copySendPersonnelList: TemplateOption[]
  attempt: Attempt
}

const text = (name: string, enName: string): TemplateField => ({ name, enName, type: Type.textField })
const number = (name: string, enName: string): TemplateField => ({
  name,
  enName,
  type: Type.numberField,
  decimalLength: 2,
})

/**
 * The kinds hold these very objects, not copies, so a change made to one at run time would show in
 * all of them.
 */
const period: TemplateField[] = [
  { name: '开始时间', enName: 'startTime' },
  { name: '结束时间', enName: 'endTime' },
].map((field) => ({ ...field, type: Type.timeField, timeType: 'datetime', required: 1, clearable: false }))

/**
 * `required` is added to what `number` gives, so the two decimals stay.
 */
const hours: TemplateField = { ...number('时长（小时）', 'hours'), required: 1 }
const days: TemplateField = { ...number('时长（天）', 'days'), required: 1 }
const photos: TemplateField = { name: '照片', enName: 'photoList', type: Type.photoField }

const leaveType: TemplateField = {
  name: '请假类型',
  enName: 'applySubType',
  type: Type.pickerField,
  dataSourceList: leaveTypeList,
  required: 1,
  clearable: false,
}

/**
 * `duration` has to be the `enName` of a field in the groups, or the starting "0.00" would belong
 * to no field.
 */
export const leave: ApplicationKind = {
  applyType: 1,
  duration: 'hours',
  groups: [[leaveType], [...period, hours], [text('请假原因', 'reason'), photos]],
}

export const overtime: ApplicationKind = {
  applyType: 2,
  duration: 'hours',
  groups: [
    [...period, hours],
    [text('加班原因', 'reason'), photos],
  ],
}

export const travel: ApplicationKind = {
  applyType: 3,
  duration: 'days',
  groups: [
    [
      ...period,
      days,
      text('出差原因', 'reason'),
      text('出发点', 'startPlace'),
      text('到达点', 'endPlace'),
      number('费用', 'charge'),
      text('交通工具', 'vehicle'),
    ],
  ],
}

/**
 * Fields of these types hold a list, so they start with an empty one instead of an empty text.
 */
const LISTS: number[] = [Type.pickerField, Type.photoField]

/** Nothing filled in yet: the period is the first minute of today. */
export function newApplication({ groups, duration }: ApplicationKind): Application {
  const today = formatTime(Date.now(), 'YYYY-MM-DD 00:00')
  // For leave this gives `applySubType: []`, `reason: ''` and `photoList: []`, among others.
  const empty = groups.flat().map(({ enName, type }) => [enName, LISTS.includes(type) ? [] : ''])
  // Later keys win: `hours` is first '' and then "0.00", which agrees with a period that starts
  // and ends at the same minute.
  return {
    item: { ...Object.fromEntries(empty), startTime: today, endTime: today, [duration]: '0.00' },
    approvalPersonnelList: [],
    copySendPersonnelList: [],
    attempt: {},
  }
}
