import type { CollectionRecord } from '#shared'
import { ULMBase } from '#framework'
import { formFault, Utils, type TemplateField, type TemplateValue } from '#ui'
import { NORMAL, PHOTOS } from './fields'
import type { Answer, CollectionGroup, CollectionItem, Panel } from './types'

export type FieldsOf = (item: CollectionItem) => TemplateField[]

const { isEmpty } = ULMBase

const numberOf = ({ sortNo }: Pick<CollectionRecord, 'sortNo'>) => Number(sortNo) || 0
export const keyOf = (collectionId: string, sortNo: number) => `${collectionId}-${sortNo}`

/** An answer that the server has, and that was taken back in this visit. */
const isRemoval = ({ collectionValue, oldCollectionValue }: CollectionRecord) =>
  isEmpty(collectionValue) && !isEmpty(oldCollectionValue)

/** For the latest answers of the server: what a visit changes is told against them. */
export const asEarlier = (records: CollectionRecord[]) =>
  records.map((record) => ({ ...record, oldCollectionValue: record.collectionValue ?? '' }))

function emptyValue(item: CollectionItem, fields: TemplateField[]) {
  const value: TemplateValue = Number(item.editType) === 0 ? { [item.collectionId]: { ...NORMAL } } : {}
  Utils.resetTemplatesData(fields, value)
  return value
}

/** An answer that nobody has given yet. */
function newValue(fields: TemplateField[], value: TemplateValue = {}) {
  Utils.resetTemplatesData(fields, value)
  Utils.setTemplatesDefaultData(fields, value)
  return value
}

function storedValue(
  fields: TemplateField[],
  { collectionId, collectionValue, photoList }: CollectionRecord,
) {
  return newValue(fields, { [collectionId]: collectionValue, [PHOTOS]: photoList ?? [] })
}

/** What stands in the question's own field, as it is sent. */
export function mainValue({ item, value, isHidden }: Answer, fieldsOf: FieldsOf) {
  if (isHidden) return ''
  const sent = Utils.getTemplateData(fieldsOf(item)[0], value)[item.collectionId]
  return isEmpty(sent) ? '' : String(sent)
}

/** The questions that an answer takes away. An emptied one takes away whatever any answer would. */
function takenAway({ hiddenRelatedCollectIds: map }: CollectionItem, value: string) {
  const ids = map?.[value] ?? (value === '' && map ? Object.values(map).join(',') : '')
  return ids.split(',').filter(Boolean)
}

function setHidden({ answers }: Panel, ids: string[], isHidden: boolean, fieldsOf: FieldsOf) {
  for (const answer of answers) {
    if (!ids.includes(answer.item.collectionId) || answer.isHidden === isHidden) continue
    answer.isHidden = isHidden
    const fields = fieldsOf(answer.item)
    answer.value = isHidden ? emptyValue(answer.item, fields) : newValue(fields)
  }
}

const makePanel = ({ collectionId, collectionName, multiFlag }: CollectionGroup, sortNo: number): Panel => ({
  name: keyOf(collectionId, sortNo),
  groupId: collectionId,
  title: sortNo ? `${collectionName} 新增${sortNo}` : collectionName,
  sortNo,
  isRepeatable: !!multiFlag,
  answers: [],
})

/** The form: a panel for each group, and one for each further copy that has been answered. */
export function buildPanels(
  groups: CollectionGroup[],
  records: CollectionRecord[],
  fieldsOf: FieldsOf,
): Panel[] {
  const byKey = new Map(records.map((record) => [keyOf(record.collectionId, numberOf(record)), record]))
  return groups.flatMap((group) => {
    const ids = group.childNodeList.map(({ collectionId }) => collectionId)
    const answered = records.filter((record) => ids.includes(record.collectionId) && !isRemoval(record))
    const numbers = [...new Set([0, ...answered.map(numberOf)])].sort((a, b) => a - b)
    return numbers.map((sortNo) => {
      const panel = makePanel(group, sortNo)
      panel.answers = group.childNodeList.map((item) => {
        const fields = fieldsOf(item)
        const record = byKey.get(keyOf(item.collectionId, sortNo))
        const isNew = !record && sortNo === 0
        const isAnswered = record && !isRemoval(record)
        const value = isAnswered
          ? storedValue(fields, record)
          : isNew
            ? newValue(fields)
            : emptyValue(item, fields)
        return { item, value, isHidden: false }
      })
      const hidden = panel.answers.flatMap((answer) => {
        const value = mainValue(answer, fieldsOf)
        return value ? takenAway(answer.item, value) : []
      })
      setHidden(panel, hidden, true, fieldsOf)
      return panel
    })
  })
}

/** One more copy of a group, behind its others. */
export function addCopy(panels: Panel[], { groupId }: Panel, group: CollectionGroup, fieldsOf: FieldsOf) {
  const copies = panels.filter((panel) => panel.groupId === groupId)
  const last = copies[copies.length - 1]
  const copy = makePanel(group, last.sortNo + 1)
  copy.answers = group.childNodeList.map((item) => ({
    item,
    value: newValue(fieldsOf(item)),
    isHidden: false,
  }))
  panels.splice(panels.indexOf(last) + 1, 0, copy)
  return copy
}

/** The answers that decide over other questions, by panel and question. */
export function decidingValues(panels: Panel[], fieldsOf: FieldsOf) {
  const values = new Map<string, string>()
  for (const { name, answers } of panels) {
    for (const answer of answers) {
      const { collectionId, hiddenRelatedCollectIds } = answer.item
      if (ULMBase.isEmptyObject(hiddenRelatedCollectIds ?? {})) continue
      values.set(`${name}/${collectionId}`, mainValue(answer, fieldsOf))
    }
  }
  return values
}

/** Brings back what the former answers had taken away, then takes away what the new ones do. */
export function applyDecisions(
  panels: Panel[],
  now: Map<string, string>,
  before: Map<string, string>,
  fieldsOf: FieldsOf,
) {
  for (const panel of panels) {
    const changed = panel.answers.flatMap(({ item }) => {
      const key = `${panel.name}/${item.collectionId}`
      const [value, former] = [now.get(key), before.get(key)]
      return value === undefined || former === undefined || value === former ? [] : [{ item, value, former }]
    })
    const back = changed.flatMap(({ item, former }) => takenAway(item, former))
    const gone = changed.flatMap(({ item, value }) => takenAway(item, value))
    setHidden(
      panel,
      back.filter((id) => !gone.includes(id)),
      false,
      fieldsOf,
    )
    setHidden(panel, gone, true, fieldsOf)
  }
}

/** Empties whatever may be edited. */
export function clearAnswers(panels: Panel[], fieldsOf: FieldsOf) {
  for (const answer of panels.flatMap(({ answers }) => answers)) {
    if (!answer.item.readOnly) answer.value = emptyValue(answer.item, fieldsOf(answer.item))
  }
}

const isRequired = (answer: Answer, fieldsOf: FieldsOf) => fieldsOf(answer.item)[0].required === 1

/** Where there is something to see or to do. */
export const isWorthOpening = ({ answers }: Panel, fieldsOf: FieldsOf) =>
  answers.some((answer) => isRequired(answer, fieldsOf) || mainValue(answer, fieldsOf))

export const hasProblem = ({ answers }: Panel, fieldsOf: FieldsOf) =>
  answers.some((answer) => {
    if (answer.isHidden) return false
    const isMissing = isRequired(answer, fieldsOf) && !answer.item.readOnly && !mainValue(answer, fieldsOf)
    return isMissing || !!formFault([fieldsOf(answer.item)], answer.value, 1)
  })
