import {
  flattenUnits,
  TemplateFieldType as Type,
  type TemplateField,
  type TemplateGroup,
  type TemplateOption,
} from '#ui'
import type { Order } from './types'

const ID = 'problemsChose_id_'
const REASON = 'problemsChose_reason_'
const RECTIFIED = 2
/** Above the columns of boxes and notes. */
const HEADINGS = ['problemsChose_title1', 'problemsChose_title2']

/** A thing that was looked at, but is no danger. */
const isPlainCheck = ({ value }: TemplateOption) => String(value).startsWith('NoP_')

const heading = (enName: string, name: string): TemplateField => ({
  enName,
  name,
  type: Type.clickField,
  addEdit: 0,
  modifyEdit: 0,
  viewEdit: 0,
})

/** A box to tick and a note; what was not rectified needs one. */
function dangerRow(option: TemplateOption): TemplateField[] {
  const { value } = option
  const isDanger = !isPlainCheck(option)
  const reason = REASON + value
  return [
    {
      enName: ID + value,
      name: '',
      type: Type.checkboxField,
      id: value,
      problemsChoseFlag: true,
      dataSourceList: [option],
      relationList: isDanger
        ? [{ relationValue: '.', enNameList: [{ relationEnName: reason, required: 0 }] }]
        : undefined,
      style: { flex: 3 },
    },
    {
      enName: reason,
      name: '',
      type: Type.textareaField,
      autosize: true,
      placeholder: isDanger ? '请录入整改情况' : '请录入',
      required: isDanger ? 1 : 0,
      style: { flex: 4 },
    },
  ]
}

function dangerRows(options: TemplateOption[]) {
  const checks = options.filter(isPlainCheck)
  return [
    [heading(HEADINGS[0], '隐患整改'), heading(HEADINGS[1], '整改情况')],
    ...options.filter((option) => !isPlainCheck(option)).map(dangerRow),
    ...(checks.length ? [heading('problemsChose_title3', '安检检查项（非隐患）')] : []),
    ...checks.map(dangerRow),
  ]
}

/** Puts the dangers of an order, one by one, in the place of the field that stands for them all. */
export const withDangers = (groups: TemplateGroup[], options: TemplateOption[]): TemplateGroup[] =>
  groups.map((group) => ({
    ...group,
    templetDetailList: group.templetDetailList.flatMap((field) =>
      field.enName === 'problemsChose' && options.length ? (dangerRows(options) as TemplateField[]) : [field],
    ),
  }))

/** One below the other, boxes and notes need names of their own. */
export const namedDangers = (fields: TemplateField[]): TemplateField[] =>
  flattenUnits(fields)
    .filter(({ enName }) => !HEADINGS.includes(enName))
    .map((field) => {
      if (field.enName.startsWith(REASON)) return { ...field, name: '整改情况' }
      const [option] = field.problemsChoseFlag ? field.dataSourceList! : []
      return option
        ? { ...field, name: option.label, dataSourceList: [{ ...option, label: '已整改' }] }
        : field
    })

const states: Record<number, string> = { 1: '【未整改】', 2: '【已整改】' }

/** What is known of the dangers, as the form has it; a finished order tells each one's state in its note. */
export function dangerValues(
  { problemsDetail }: Partial<Order>,
  isReadOnly: boolean,
): Record<string, unknown> {
  const entries = (problemsDetail ?? []).flatMap(({ problemId, handledState, handledCondition = '' }) => [
    [ID + problemId, isReadOnly || handledState === RECTIFIED ? [problemId] : []],
    [REASON + problemId, isReadOnly ? (states[handledState] ?? '') + handledCondition : handledCondition],
  ])
  return Object.fromEntries(entries)
}

/** Dangers that neither the server nor a draft knows start ticked where the tenant wants that. */
export function tickUnknown(fields: TemplateField[], form: Record<string, any>) {
  for (const { enName, id, problemsChoseFlag } of fields) {
    if (problemsChoseFlag && form[enName] === undefined) form[enName] = [id]
  }
}
