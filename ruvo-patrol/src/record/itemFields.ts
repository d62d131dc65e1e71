import { TemplateFieldType, type TemplateField, type TemplateOption, type TemplateRow } from '#ui'
import { conversionOf, isPair, pairKeys } from './answers'
import { InputType } from './inputTypes'
import type { TemplateItem } from './types'
import { decimals } from '../forms/fields'

const { cardFormField, photoField, pickerField, textareaField, textField } = TemplateFieldType

/** What a hidden danger is told with. */
export interface IssueWords {
  priorities: TemplateOption[]
  /** Titles by their category; absent until they have come. */
  names?: Record<string, string>
}

/** What the fields of a form need to know besides their items. */
export interface FieldContext {
  /** Where photos may come from. */
  photoOrigin: string[]
  /** Abnormal answers are reported as hidden dangers; absent in forms that can't. */
  issues?: IssueWords
  /** Asks for them once more, at a tap on what they are missing for. */
  askWords?: () => unknown
  /** Of what was measured: a choice offers all its words, not only the first two, and no time lies ahead. */
  isMeasured?: boolean
}

const wordsOf = ({ extraValue }: TemplateItem) => (extraValue ? extraValue.split('&&') : [])

export const WRONG_AMOUNT = '请输入数字，最多精确到小数点两位'

export const checkAmount = decimals(2, WRONG_AMOUNT)

/** The lengths that a loss of gas is worked out from. */
export const MEASURES = ['pipeLength', 'pipeDiameter']

export const issueKey = ({ nameEn }: TemplateItem) => `${nameEn}Sub`

/** Does an abnormal answer count as a hidden danger? */
export const mayBeIssue = ({ asIssue, inputType }: TemplateItem) =>
  !!asIssue && Number(inputType) === InputType.state

const issueFields = ({ photoOrigin: origin, issues, askWords }: FieldContext): TemplateField[] => [
  { name: '隐患标题', enName: 'issueName', type: textField, addEdit: 0 },
  { name: '隐患描述', enName: 'issueDesc', type: textareaField, placeholder: '请输入需要描述的问题' },
  {
    name: '紧急程度',
    enName: 'priority',
    type: pickerField,
    dataSourceList: issues!.priorities,
    withoutOptions: askWords,
  },
  { name: '隐患位置', enName: 'address', type: textField, addEdit: 0 },
  { name: '拍照', enName: 'photoUrl', type: photoField, origin },
]

function optionsOf(item: TemplateItem, { isMeasured }: FieldContext) {
  const words = wordsOf(item)
  switch (Number(item.inputType)) {
    case InputType.state: {
      const [bad = '异常', good = '正常'] = words
      // The first one stands there from the start.
      return [
        { title: good, value: '1', color: 'green' },
        { title: bad, value: '0', color: 'red' },
      ]
    }
    case InputType.oneOfTwo:
      return (isMeasured ? words : words.slice(0, 2)).map((word) => ({ label: word, value: word }))
    case InputType.several:
      return words.map((word) => ({ label: word, value: word }))
  }
}

const isPlace = ({ inputType }: TemplateItem) =>
  [InputType.address, InputType.coordinates].includes(Number(inputType) as 10)

/** The fields that an item becomes; one that only steers the form becomes none. */
export function fieldsOf(item: TemplateItem, context: FieldContext): TemplateRow[] {
  const { nameEn: enName, name, canEdit, inputType } = item
  if (Number(inputType) === InputType.hidden) return []
  const field: TemplateField = {
    enName,
    name,
    type: conversionOf(item).type,
    dataSourceList: optionsOf(item, context),
  }
  if (canEdit !== true || isPlace(item)) field.addEdit = 0
  if (Number(inputType) === InputType.time)
    Object.assign(field, { timeType: 'datetime', ...(context.isMeasured && { timeMax: 'now' }) })
  if (Number(inputType) === InputType.photos) field.origin = context.photoOrigin
  if (MEASURES.includes(enName)) field.checkFuncList = [checkAmount]
  if (isPair(item)) {
    const [first, second] = pairKeys(item)
    return [
      [
        { ...field, enName: first, style: { flex: 2 } },
        {
          enName: second,
          name: '',
          type: textField,
          placeholder: '备注',
          addEdit: field.addEdit,
          style: { flex: 1 },
        },
      ],
    ]
  }
  if (!context.issues || !mayBeIssue(item)) return [field]
  const card = issueKey(item)
  field.relationList = [{ relationValue: '0', enNameList: [{ relationEnName: card }] }]
  // Without a name it is one card: only one danger is sent for an answer.
  return [field, { enName: card, name: '', type: cardFormField, dataSourceList: issueFields(context) }]
}
