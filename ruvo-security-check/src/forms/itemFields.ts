import { answerField, anyAnswer, isChoice, PHOTOS, showWhile, takesTyped, TIMES } from '#shared'
import { TemplateFieldType as Type, type TemplateField } from '#ui'
import { allBut, chosen, typed } from '../record/patterns'
import type { WorkingRecord } from '../record/workingRecord'
import type { ItemAround, ItemNode } from './itemNode'
import { dangerSubFields, photoSubField } from './subFields'

const DANGER = 1
const DEVICE = 2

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

/** What this product adds to a kind of input, and the kinds that only its devices have. */
function ownKind(node: ItemNode, record: WorkingRecord, isCombined: boolean): Partial<TemplateField> {
  const { editType, editRules, subList = [], multiIdList = [], _templateType } = node
  if (isCombined && isChoice(editType)) {
    const dataSourceList = subList.map(({ subId, subName, _subType }) => ({
      label: subName,
      value: subId,
      _subType,
      multiFlag: multiIdList.includes(subId),
    }))
    return { dataSourceList }
  }
  if (TIMES[editType]) {
    return { timeMin: _templateType === DANGER && !isCombined ? '' : earliest(editRules, record) }
  }
  if (_templateType !== DEVICE || isCombined) return {}
  if (editType === 11) return { type: Type.pickerField, dataSourceUrl: optionsUrl(editRules) }
  return editType === 12 ? { type: Type.addressField, coordinateType: editRules } : {}
}

const DANGER_FIELDS = ['changedWay2', 'measures', 'finishState', 'hiddenDangerLevel']
const PROOF_FIELDS = [PHOTOS, 'remark']

/** Within one form each answer hides the items that it rules out: every item is shown by all other answers. */
function wrappedRelations({ hiddenRelatedCollectIds }: ItemNode) {
  const hiders = new Map<string, string[]>()
  for (const [answer, ids] of Object.entries(hiddenRelatedCollectIds ?? {})) {
    if (answer === '') continue
    for (const id of ids.split(',')) hiders.set(id, [...(hiders.get(id) ?? []), answer])
  }
  return [...hiders].map(([id, answers]) => showWhile(allBut(answers), [id]))
}

function combinedRelations(node: ItemNode) {
  const { editType, _templateType, subList = [] } = node
  const ofDanger = [...DANGER_FIELDS, ...PROOF_FIELDS]
  const ofDevice = [PHOTOS]
  if (!isChoice(editType)) return [showWhile(anyAnswer(node), _templateType === DEVICE ? ofDevice : ofDanger)]
  const idsOf = (type: number) =>
    subList.filter(({ _subType }) => _subType === type).map(({ subId }) => subId)
  const [dangers, devices] = [idsOf(DANGER), idsOf(DEVICE)]
  return [
    ...(takesTyped(editType) ? [showWhile(typed(subList.map(({ subId }) => subId)), ofDanger)] : []),
    ...(dangers.length ? [showWhile(chosen(dangers), ofDanger)] : []),
    ...(devices.length ? [showWhile(chosen(devices), ofDevice)] : []),
  ]
}

function itemField(node: ItemNode, around: ItemAround, isCombined = false): TemplateField {
  const { scStatus, editFlag } = around.record
  const isOpen = scStatus === 0 || (scStatus === 1 && !!editFlag)
  const isDevice = node._templateType !== DANGER
  return {
    ...answerField(node),
    ...ownKind(node, around.record, isCombined),
    ...(isDevice && isOpen && { defaultValue: node.defaultVal ?? '' }),
  }
}

/** The fields of a danger to look for. */
export function getTaskRecordProblemTemplate(node: ItemNode, around: ItemAround): TemplateField[] {
  const targets = around.hasSecurityCheck ? DANGER_FIELDS : [...DANGER_FIELDS, ...PROOF_FIELDS]
  const field = { ...itemField(node, around), relationList: [showWhile(anyAnswer(node), targets)] }
  return [field, ...dangerSubFields(node, around, false)]
}

/** The fields of a device to write down; `isWrap`: its whole group is one form. */
export function getTaskRecordCollectionTemplate(node: ItemNode, around: ItemAround, isWrap = false) {
  const field: TemplateField = {
    ...itemField(node, around),
    required: isWrap ? Number(!!node.required) : 0,
    relationList: isWrap ? wrappedRelations(node) : [showWhile(anyAnswer(node), [PHOTOS])],
  }
  return node.photoFlag && !isWrap ? [field, photoSubField(node, around, false)] : [field]
}

/** The fields of an item that can be a danger, a device or both. */
export function getTaskRecordProAndCollTemplate(node: ItemNode, around: ItemAround): TemplateField[] {
  const field: TemplateField = {
    ...itemField(node, around, true),
    required: Number(!!node.required),
    relationList: combinedRelations(node),
  }
  if (node._templateType !== DEVICE) return [field, ...dangerSubFields(node, around, true)]
  return node.photoFlag ? [field, photoSubField(node, around, true)] : [field]
}
