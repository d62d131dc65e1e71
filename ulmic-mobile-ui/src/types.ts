import type { CSSProperties, h, VNodeChild } from 'vue'

/** An option of pickers and groups. */
export interface TemplateOption {
  label: string
  value: string | number
  children?: TemplateOption[]
  disabled?: boolean
  ext?: string
  /** Copied into the form by `enName` when the option is chosen. */
  extendValue?: Record<string, any>
  /** Written by the multi-select picker: the leaf is ticked. */
  checked?: boolean
  /** Mark the option that the multi-select picker adds for a typed value. */
  isAdded?: boolean
  key?: string
  /** Further keys may be copied into fields of that name. */
  [key: string]: any
}

export interface SwitchOption {
  title: string
  value: string | number | boolean
  color?: string
}

/** An action of a drop-down menu; `render` draws its icon with Vue's `h`. */
export interface DropMenuEntry {
  text?: string
  render?: (draw: typeof h) => VNodeChild
  /** Stands there in grey. */
  disabled?: boolean
  click?: () => void
}

export interface TimelineMonthGroup {
  titleTime: string
  records: Record<string, any>[]
}

/** A row that is drawn for every record of a timeline; "title" shows the record's `createTime`. */
export interface TimelineRowSpec {
  type: 'title' | 'text' | 'photo' | (string & {})
  name?: string
  key?: string
}

/** One rated aspect of a signature; 0 stars means not rated. */
export interface SignatureRating {
  key: string | number
  rate: number
  text: string
}

/**
 * The value object of one form: one key per field, edited in place by the form's components. Beside a field's own
 * key may stand, by suffix: `__evaluate`, `__rate`, `__replace` (signature), `_lnglat` (address) and `_ext` (the
 * value that a picker's options are filtered by). Rows of a card form carry `_uuid`.
 */
export type TemplateValue = Record<string, any>

/** 0 new, 1 edit, 2 done; in any other mode no switch of a field applies. */
export type EditFlag = number

/** 1 shows the check messages. */
export type CheckFlag = number

export const TemplateFieldType = {
  numberField: 0,
  textField: 1,
  pickerField: 2,
  checkboxField: 3,
  radioField: 4,
  textareaField: 5,
  timeField: 6,
  photoField: 8,
  multiPickerField: 9,
  cascadeField: 10,
  searchField: 11,
  scanField: 12,
  clickField: 13,
  signatureField: 14,
  phoneField: 15,
  switchField: 16,
  searchPickerField: 17,
  customField: 20,
  rawClickField: 21,
  dividerField: 22,
  cardFormField: 23,
  nfcField: 25,
  recordField: 26,
  addressField: 27,
  annexField: 28,
  htmlField: 29,
  branchCascadeField: 30,
  queryField: 31,
  subTableField: 32,
} as const

/** Answers "" when the value is valid, else the message to show. */
export type CheckFunction = (label: string, value: any) => string

/** A time picker's column filter: the kind of column and its candidates; answers those to offer. */
export type TimeColumnFilter = (kind: string, values: string[]) => string[]

export interface TemplateRelationTarget {
  relationEnName: string
  required?: number
  addSubList?: (string | number)[] | null
  removeSubList?: (string | number)[] | null
}

export interface TemplateRelation {
  /** A regular expression, tested against the field's submitted value. */
  relationValue: string | number
  enNameList?: TemplateRelationTarget[] | null
}

/** The server's description of one form field. Switches are compared with numbers: the text "1" is not 1. */
export interface TemplateField {
  enName: string
  name: string
  type: number
  required?: number
  addEdit?: number
  modifyEdit?: number
  viewEdit?: number | string
  addHidden?: number
  modifyHidden?: number
  viewHidden?: number
  /** 0: folded until the group is expanded. */
  display?: number
  key?: string
  defaultValue?: any
  /** Runs at a tap on a choice that has no options: says why, or asks for them again. */
  withoutOptions?: () => unknown
  defaultEvaluateValue?: string | number
  placeholder?: string
  maxlength?: number
  fieldLength?: number
  decimalLength?: number
  /** A number that can't be below zero: no minus is taken. */
  unsigned?: boolean
  autosize?: boolean
  autofocus?: boolean
  clearable?: boolean
  titleClass?: string | Record<string, boolean>
  valueClass?: string | Record<string, boolean>
  class?: string
  style?: CSSProperties
  filter?: (...args: any[]) => any
  checkFuncList?: (CheckFunction | null)[]
  dataSourceList?: any[]
  dataSourceUrl?: string
  showSearchbar?: boolean
  showInputbar?: boolean
  inputbarLabel?: string
  cascadeJoin?: string
  controlOthersHideTargetKeys?: Record<string, string[]>
  controlOthersViewTargetKeys?: string[]
  relationList?: TemplateRelation[]
  searchUrl?: string
  searchTemplateUrl?: string
  formTemplateUrl?: string
  timeType?: string
  timeMin?: Date | string
  timeMax?: Date | string
  showToday?: boolean
  voice?: { on?: boolean; url?: string; prefixName?: string }
  readType?: number
  coordinateType?: string
  showLocation?: boolean
  showMap?: boolean
  origin?: string[]
  save?: boolean
  enforce?: boolean
  otherData?: Record<string, any>
  beforeAction?: (answer: (agreed: boolean) => void) => void
  refuseFlag?: boolean
  proxyFlag?: boolean
  externalSignature?: boolean
  evaluateDataSourceList?: TemplateOption[]
  rateDataSourceList?: TemplateOption[]
  tip?: string
  title?: string
  componentName?: string
  orientation?: 'left' | 'center' | 'right'
  dashed?: boolean
  showBtnFlag?: boolean

  /** Written by the engine. */
  isShow?: boolean
  expand?: boolean
  UIShow?: boolean
  isFocus?: boolean
  isValidate?: boolean
  /** Loading of the options: 0 not started, 1 in progress, 2 done, 3 a field named in the query is empty. */
  finishState?: number
  /** The last question for options was not answered. */
  isOptionsLost?: boolean
  /** What a search by this field, or its choice, has put into other fields. */
  filled?: Record<string, any>
  /** What the options were asked for with, when that hangs on the form's values. */
  optionsQuery?: string
  [key: string]: any
}

/** An element of a form's list: one field, or several drawn as one row. */
export type TemplateRow = TemplateField | TemplateField[]

export interface PreviewTableColumn {
  field: string
  title: string
  width?: string
}

/** `type` 1 files, 2 picture, 3 voice, 4 table, any other text. */
export interface PreviewItem {
  title?: string
  value?: any
  type?: number
  class?: string
  /** Columns and rows of a table. */
  fields?: PreviewTableColumn[]
  list?: Record<string, any>[]
  [key: string]: any
}

export interface PreviewSection {
  title?: string
  dataSource: PreviewItem[]
  [key: string]: any
}
