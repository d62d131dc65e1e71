import { ULMBase } from '#framework'
import {
  addInstances,
  addQuestions,
  emptyAnswer,
  emptyModel,
  joinKey,
  mainAnswer,
  type CollectionGroup,
  type CollectionRecord,
  type GroupInstance,
  type RecordItemModel,
} from '#shared'
import { formFault } from '#ui'
import { itemFields, type VisitRules } from './fields'

const { isEmpty } = ULMBase

export const keyOf = ({ collectionId, sortNo }: CollectionRecord) =>
  joinKey(collectionId, Number(sortNo) || 0)

/** An answer that the server has, and that was taken back in this visit. */
const isRemoval = ({ collectionValue, oldCollectionValue }: CollectionRecord) =>
  isEmpty(collectionValue) && !isEmpty(oldCollectionValue)

/** For the latest answers of the server: what a visit changes is told against them. */
export const asEarlier = (records: CollectionRecord[]) =>
  records.map((record) => ({ ...record, oldCollectionValue: record.collectionValue ?? '' }))

/** The form with the answers that were given before. */
export function buildForm(groups: CollectionGroup[], records: CollectionRecord[], rules: VisitRules) {
  const model = emptyModel()
  const answered = records.filter((record) => !isRemoval(record))
  const removed = new Set(records.filter(isRemoval).map(keyOf))
  for (const group of groups) {
    const { collectionId: key, collectionName: title, multiFlag } = group
    const { entries, numbers } = addQuestions(model, group, answered, (item) => ({
      dataSource: itemFields(item, rules),
    }))
    // Who has taken an answer back doesn't want the default instead.
    for (const entry of entries) {
      const answerKey = joinKey(entry.key, 0)
      if (removed.has(answerKey)) model.value[answerKey] = emptyAnswer(entry.dataSource)
    }
    addInstances(model, { key, title, multiFlag }, entries, numbers)
  }
  return model
}

/** Empties whatever may be edited. */
export function clearAnswers({ value, parentGroupList }: RecordItemModel) {
  for (const { sortNo, dataSourceObjs } of parentGroupList) {
    for (const { key, dataSource } of dataSourceObjs) {
      const answerKey = joinKey(key, sortNo)
      const { hidden } = value[answerKey]
      if (dataSource[0].modifyEdit) value[answerKey] = { ...emptyAnswer(dataSource), hidden }
    }
  }
}

export const hasProblem = ({ value }: RecordItemModel, { sortNo, dataSourceObjs }: GroupInstance) =>
  dataSourceObjs.some((entry) => {
    const answer = value[joinKey(entry.key, sortNo)]
    if (answer.hidden) return false
    const [{ required, modifyEdit }] = entry.dataSource
    const isMissing = required && modifyEdit && isEmpty(mainAnswer(entry, answer))
    return isMissing || !!formFault([entry.dataSource], answer, 1)
  })
