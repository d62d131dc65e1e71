/*
 * Describes five steps at a building site as data and turns their entries into form fields.
 * `STEPS` lists the entries of a step, and `entryFields` chooses the fields by an entry's `kind`:
 * a new entry needs only a row in the table, while a new kind without a case of its own becomes a
 * plain text field. `idKey` and `choiceKey` derive further value names from an entry's key.
 * `codeOf` turns stored codes into form values, and `sentCode` turns form values into codes to
 * send.
 */
import { TemplateFieldType, type TemplateField } from '#ui'
import type { Choices } from './options'

/** How an entry of a step is written down, and read. */
type EntryKind =
  | 'text'
  | 'time'
  | 'photos'
  /** Whoever saves the step. */
  | 'person'
  /** Chosen from a dictionary, or told in one's own words. */
  | 'explain'
  | 'yesNo'
  | 'signed'

export interface StepEntry {
  /**
   * Names the entry's value in the form. `idKey` and `choiceKey` build on it, so renaming a key
   * renames those values too.
   */
  key: string
  name: string
  kind: EntryKind
  /** Papers that not every utility hands over. */
  isPaper?: boolean
}

const entry = (key: string, name: string, kind: EntryKind = 'text', isPaper = false): StepEntry => ({
  key,
  name,
  kind,
  isPaper,
})

/** The steps by which pipes are kept safe at a building site, in their order. */
export const STEPS: { type: string; title: string; entries: StepEntry[] }[] = [
  {
    type: 'technicalInterpretation',
    title: '技术交底',
    entries: [
      entry('discloseExplain', '交底说明', 'explain'),
      entry('discloseReceiveName', '交底接受人'),
      entry('discloseExecName', '交底执行人', 'person'),
      entry('discloseExecTime', '交底执行时间', 'time'),
      entry('disclosePipePositionRemark', '管线位置平面图备注'),
      entry('disclosePipePositionUrl', '管线位置平面图', 'photos'),
      entry('discloseDigNotifyRemark', '开挖告知书备注', 'text', true),
      entry('discloseDigNotifyUrl', '开挖告知书', 'photos', true),
      entry('discloseAffirmRemark', '责任确认书备注', 'text', true),
      entry('discloseAffirmUrl', '责任确认书', 'photos', true),
      entry('discloseSceneRemark', '交底现场照片备注'),
      entry('discloseSceneUrl', '交底现场拍照', 'photos'),
    ],
  },
  {
    type: 'warningBoardLaying',
    title: '警示牌铺设',
    entries: [
      entry('layExplain', '铺设说明', 'explain'),
      entry('layFinishTime', '铺设完成时间', 'time'),
      entry('layExecName', '铺执行人', 'person'),
      entry('laySceneUrl', '铺设现场照片', 'photos'),
    ],
  },
  {
    type: 'agreementSigning',
    title: '协议签订',
    entries: [
      entry('agreementSign', '协议签订', 'signed'),
      entry('agreementExplain', '执行说明'),
      entry('agreementTitle', '协议名称'),
      entry('agreementFirstParty', '甲方'),
      entry('agreementTime', '签约时间', 'time'),
      entry('agreementSecondParty', '乙方'),
      entry('agreementUrl', '协议拍照', 'photos'),
    ],
  },
  {
    type: 'pipelineExcavation',
    title: '管道挖出',
    entries: [
      entry('digExplain', '执行说明', 'explain'),
      entry('digTime', '挖出时间', 'time'),
      entry('digLeakConcentration', '漏气检测浓度'),
      entry('digCheckName', '检测人', 'person'),
      entry('digIsLeak', '是否漏气', 'yesNo'),
      entry('digExecName', '执行人', 'person'),
      entry('digUrl', '挖出照片', 'photos'),
    ],
  },
  {
    type: 'backfillAnticorrosion',
    title: '回填防腐',
    entries: [
      entry('backfillExplain', '执行说明', 'explain'),
      entry('backfillLeakConcentration', '漏气检测浓度'),
      entry('backfillCheckName', '检测人', 'person'),
      entry('backfillIsLeak', '是否漏气', 'yesNo'),
      entry('backfillUrl', '回填防腐拍照', 'photos'),
      entry('backfillLeakFinishTime', '回填完成时间', 'time'),
      entry('backfillExecName', '执行人', 'person'),
      entry('backfillFinishTime', '回填完成时间', 'time'),
      entry('backfillLastUrl', '回填后拍照', 'photos'),
    ],
  },
]

const { photoField, pickerField, radioField, textField, timeField } = TemplateFieldType

/** Nobody has answered yet. */
const NO_ANSWER = 3
export const OTHER = '其他'

/**
 * Only a `Name` at the end is replaced: `discloseExecName` gives `discloseExecId`, while a key
 * without that ending, such as `digUrl`, comes back unchanged.
 */
export const idKey = ({ key }: StepEntry) => key.replace(/Name$/, 'Id')
/**
 * Keeps the picker's choice apart from the text of the same entry: `digExplain` gives
 * `digExplainChose`.
 */
export const choiceKey = ({ key }: StepEntry) => `${key}Chose`

const yesNo = (no: string, yes: string) => ({
  type: radioField,
  dataSourceList: [
    { label: no, value: 0 },
    { label: yes, value: 1 },
  ],
})

/** The fields of an entry; `words` are those of its dictionary, `isOwnText` says that it is told in own words. */
export function entryFields(entry: StepEntry, words: Choices, isOwnText: boolean): TemplateField[] {
  const { key: enName, name, kind } = entry
  const text = { name, enName, type: textField, placeholder: '请输入' }
  switch (kind) {
    // One entry gives two fields here: the picker stores its choice under `choiceKey`, the text
    // stays under the key itself. The picker for 交底说明 is titled 交底说明选择, while 执行说明 keeps its title
    // for both. The text field gets `addEdit: 0` unless `isOwnText` is set.
    case 'explain':
      return [
        {
          name: name === '执行说明' ? name : `${name}选择`,
          enName: choiceKey(entry),
          type: pickerField,
          ...words,
        },
        { ...text, ...(!isOwnText && { addEdit: 0 }) },
      ]
    case 'time':
      return [
        { name, enName, type: timeField, timeType: 'datetime', clearable: false, placeholder: '请选择' },
      ]
    case 'photos':
      return [{ name, enName, type: photoField, enforce: true }]
    case 'person':
      return [{ ...text, addEdit: 0 }]
    case 'yesNo':
      return [{ name, enName, ...yesNo('否', '是') }]
    case 'signed':
      return [{ name, enName, ...yesNo('未签订', '已签订') }]
    default:
      return [text]
  }
}

/** A stored code as the form begins with it: a leak that nobody has reported is none. */
export function codeOf({ kind }: StepEntry, stored: unknown) {
  // Null and empty text are ruled out first, because `Number` would make 0 of both, which is the
  // code for "no". A stored 3 counts as unanswered whether it comes as a number or as the text
  // "3".
  const isAnswered = stored != null && stored !== '' && Number(stored) !== NO_ANSWER
  if (isAnswered) return Number(stored)
  // An unanswered 是否漏气 thus becomes 0, and `sentCode` passes that on as 0. An unanswered 协议签订
  // stays undefined, with neither option chosen, and `sentCode` makes 3 of it again.
  return kind === 'yesNo' ? 0 : undefined
}

/**
 * Looks for null and empty text rather than for any falsy value, because 0 is a real answer and
 * has to go out as 0.
 */
export const sentCode = (value: unknown) => (value == null || value === '' ? NO_ANSWER : value)
