import { TemplateFieldType as Type, type TemplateField, type TemplateRelation } from '#ui'
import { allBut, chosen, typed } from '../record/patterns'
import type { WorkingRecord } from '../record/workingRecord'
import type { ItemAround, ItemNode } from './itemNode'
import { dangerSubFields, photoSubField } from './subFields'
import { editable, hidden } from './switches'

const DANGER = 1
const DEVICE = 2

export const SWITCH_OPTIONS = [
  { title: '正常', value: '', color: '#459dee' },
  { title: '异常', value: '异常', color: '#F44' },
]
export const TIMES: Record<number, string> = { 6: 'year', 7: 'year-month', 8: 'date' }
const isChoice = (editType: number) => editType >= 2 && editType <= 5
const takesTyped = (editType: number) => editType === 3 || editType === 5

const placeholder = (title: string) => `请输入${title.replace(/（.*）/, '')}`

/** The earliest date: a fixed one, or that of another field of the record. */
function earliest(rules = '', record: WorkingRecord) {
  const [kind, given] = rules.split(',')
  if (kind === '1') return given ?? ''
  return kind === '2' ? ((record as Record<string, any>)[given] ?? '') : ''
}

/** The address of the options, the field of the form that narrows them, and the server's name for that. */
function optionsUrl(rules = '') {
  const [url, field, name] = rules.split('||')
  if (!field) return url
  return `${url}${url.includes('?') ? '&' : '?'}${field}${name ? `--${name}` : ''}`
}

function choice({ editType, spreadFlag, subList = [], multiIdList = [] }: ItemNode): Partial<TemplateField> {
  const single = spreadFlag ? Type.radioField : Type.pickerField
  const several = spreadFlag ? Type.checkboxField : Type.multiPickerField
  return {
    type: editType < 4 ? single : several,
    dataSourceList: subList.map(({ subId, subName, _subType }) => ({
      label: subName,
      value: subId,
      ...(_subType && { _subType, multiFlag: multiIdList.includes(subId) }),
    })),
    ...(takesTyped(editType) && { showInputbar: true }),
  }
}

function kindOf(node: ItemNode, record: WorkingRecord, isCombined: boolean): Partial<TemplateField> {
  const { editType, editRules, title, _templateType } = node
  const text = { type: Type.textField, placeholder: placeholder(title) }
  if (isChoice(editType)) return choice(node)
  if (editType === 0) return { type: Type.switchField, dataSourceList: SWITCH_OPTIONS }
  if (TIMES[editType]) {
    const timeMin = _templateType === DANGER && !isCombined ? '' : earliest(editRules, record)
    return { type: Type.timeField, timeType: TIMES[editType], timeMin }
  }
  if (editType === 9) return { ...text, type: Type.scanField }
  if (editType === 10) return { ...text, type: Type.numberField, decimalLength: 2 }
  const isDevice = _templateType === DEVICE && !isCombined
  if (editType === 11 && isDevice) return { type: Type.pickerField, dataSourceUrl: optionsUrl(editRules) }
  if (editType === 12 && isDevice) return { type: Type.addressField, coordinateType: editRules }
  return text
}

const show = (relationValue: string, names: string[]): TemplateRelation => ({
  relationValue,
  enNameList: names.map((relationEnName) => ({ relationEnName })),
})

const anyAnswer = ({ editType }: ItemNode) => (editType === 0 ? '异常' : '.')

const DANGER_FIELDS = ['changedWay2', 'measures', 'finishState', 'hiddenDangerLevel']
const PROOF_FIELDS = ['recordPhotoList', 'remark']

/** Within one form each answer hides the items that it rules out: every item is shown by all other answers. */
function wrappedRelations({ hiddenRelatedCollectIds = {} }: ItemNode) {
  const hiders = new Map<string, string[]>()
  for (const [answer, ids] of Object.entries(hiddenRelatedCollectIds)) {
    if (answer === '') continue
    for (const id of ids.split(',')) hiders.set(id, [...(hiders.get(id) ?? []), answer])
  }
  return [...hiders].map(([id, answers]) => show(allBut(answers), [id]))
}

function combinedRelations(node: ItemNode) {
  const { editType, _templateType, subList = [] } = node
  const ofDanger = [...DANGER_FIELDS, ...PROOF_FIELDS]
  const ofDevice = ['recordPhotoList']
  if (!isChoice(editType)) return [show(anyAnswer(node), _templateType === DEVICE ? ofDevice : ofDanger)]
  const idsOf = (type: number) =>
    subList.filter(({ _subType }) => _subType === type).map(({ subId }) => subId)
  const [dangers, devices] = [idsOf(DANGER), idsOf(DEVICE)]
  return [
    ...(takesTyped(editType) ? [show(typed(subList.map(({ subId }) => subId)), ofDanger)] : []),
    ...(dangers.length ? [show(chosen(dangers), ofDanger)] : []),
    ...(devices.length ? [show(chosen(devices), ofDevice)] : []),
  ]
}

function itemField(node: ItemNode, around: ItemAround, isCombined = false): TemplateField {
  const { scStatus, editFlag } = around.record
  const isOpen = scStatus === 0 || (scStatus === 1 && !!editFlag)
  const isDevice = node._templateType !== DANGER
  return {
    enName: String(node.id),
    name: node.title,
    showSearchbar: !!node.searchFlag,
    ...editable(Number(!node.readOnly), Number(!node.readOnly), 0),
    ...kindOf(node, around.record, isCombined),
    ...(isDevice && isOpen && { defaultValue: node.defaultVal ?? '' }),
  } as TemplateField
}

/** The fields of a danger to look for. */
export function getTaskRecordProblemTemplate(node: ItemNode, around: ItemAround): TemplateField[] {
  const targets = around.hasSecurityCheck ? DANGER_FIELDS : [...DANGER_FIELDS, ...PROOF_FIELDS]
  const field = { ...itemField(node, around), relationList: [show(anyAnswer(node), targets)] }
  return [field, ...dangerSubFields(node, around, false)]
}

/** The fields of a device to write down; `isWrap`: its whole group is one form. */
export function getTaskRecordCollectionTemplate(node: ItemNode, around: ItemAround, isWrap = false) {
  const field: TemplateField = {
    ...itemField(node, around),
    ...hidden(false),
    required: isWrap ? Number(!!node.required) : 0,
    relationList: isWrap ? wrappedRelations(node) : [show(anyAnswer(node), ['recordPhotoList'])],
  }
  return node.photoFlag && !isWrap ? [field, photoSubField(node, around, false)] : [field]
}

/** The fields of an item that can be a danger, a device or both. */
export function getTaskRecordProAndCollTemplate(node: ItemNode, around: ItemAround): TemplateField[] {
  const field: TemplateField = {
    ...itemField(node, around, true),
    ...hidden(false),
    required: Number(!!node.required),
    relationList: combinedRelations(node),
  }
  if (node._templateType !== DEVICE) return [field, ...dangerSubFields(node, around, true)]
  return node.photoFlag ? [field, photoSubField(node, around, true)] : [field]
}
