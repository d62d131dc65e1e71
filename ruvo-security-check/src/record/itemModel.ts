import { ULMBase } from '#framework'
import { Utils, type TemplateField, type TemplateValue } from '#ui'
import { hidden } from '../forms/switches'
import { joinKey } from './itemKeys'
import type { GroupInstance, ItemEntry, RecordItemModel } from './itemTypes'
import type { Id } from './types'

export const emptyModel = (original?: Record<string, string>): RecordItemModel => ({
  value: {},
  templatesMap: {},
  parentGroupList: [],
  ...(original && { original }),
})

/** An answer without any entry, in the shape that the form's fields edit. */
export function emptyAnswer(fields: TemplateField[]): TemplateValue {
  const answer: TemplateValue = {}
  Utils.resetTemplatesData(fields, answer)
  // The day by which a danger is to be put right stands there before anybody finds one.
  const date = fields.find(({ enName }) => enName === 'nextRectDate')
  if (date) answer.nextRectDate = date.defaultValue
  return answer
}

export function freshAnswer(fields: TemplateField[]): TemplateValue {
  const answer = emptyAnswer(fields)
  Utils.setTemplatesDefaultData(fields, answer)
  return answer
}

/** What was answered to the item itself, as it is sent. */
export function mainAnswer({ key, dataSource: [field] }: ItemEntry, answer?: TemplateValue) {
  return field && answer ? Utils.getTemplateData(field, answer)[String(key)] : ''
}

/** A repetition has switches of its own: what is hidden in one is there in the others. */
export const ownEntry = (entry: ItemEntry): ItemEntry => ({
  ...entry,
  dataSource: entry.dataSource.map((field) => ({ ...field })),
})

export const repetitionTitle = (title: string, sortNo: number) => (sortNo ? `${title} 新增${sortNo}` : title)

/** Takes an item with its stored answers into a model. */
export function addItem(model: RecordItemModel, entry: ItemEntry, stored: Map<number, TemplateValue>) {
  const answers = new Map(stored)
  if (!answers.has(0)) answers.set(0, {})
  for (const [sortNo, answer] of answers) {
    Utils.resetTemplatesData(entry.dataSource, answer)
    Utils.setTemplatesDefaultData(entry.dataSource, answer)
    model.value[joinKey(entry.key, sortNo)] = answer
  }
  model.templatesMap[String(entry.key)] = entry
}

interface Group {
  key: Id
  title: string
  multiFlag?: boolean
  isWrap?: boolean
}

/** Adds a group's repetitions, those of its stored answers and always the first. */
export function addInstances(
  model: RecordItemModel,
  group: Group,
  entries: ItemEntry[],
  numbers: Iterable<number>,
  editFlagOf: (sortNo: number) => number = () => 0,
) {
  for (const sortNo of [...new Set([0, ...numbers])].sort((a, b) => a - b)) {
    for (const { key, dataSource } of entries) model.value[joinKey(key, sortNo)] ??= emptyAnswer(dataSource)
    const instance: GroupInstance = {
      ...group,
      title: repetitionTitle(group.title, sortNo),
      sortNo,
      editFlag: editFlagOf(sortNo),
      dataSourceObjs: entries.map(ownEntry),
    }
    hideRelated(model, instance)
    model.parentGroupList.push(instance)
  }
}

const idsIn = (list = '') => list.split(',').filter(Boolean)

/** Ids of the items that an answer hides. One that was taken back hides all that hang on the item. */
export function hiddenBy({ hiddenRelatedCollectIds = {} }: ItemEntry, answer: unknown) {
  if (ULMBase.isEmpty(answer)) return [...new Set(Object.values(hiddenRelatedCollectIds).flatMap(idsIn))]
  return idsIn(hiddenRelatedCollectIds[String(answer)])
}

export function setHidden(model: RecordItemModel, entry: ItemEntry, sortNo: number, isHidden: boolean) {
  Object.assign(entry.dataSource[0], hidden(isHidden))
  const answer = isHidden ? emptyAnswer(entry.dataSource) : freshAnswer(entry.dataSource)
  model.value[joinKey(entry.key, sortNo)] = { ...answer, hidden: isHidden }
}

/** When a record is opened, only what was answered hides others. */
function hideRelated(model: RecordItemModel, { sortNo, dataSourceObjs }: GroupInstance) {
  const ids = dataSourceObjs.flatMap((entry) => {
    const answer = mainAnswer(entry, model.value[joinKey(entry.key, sortNo)])
    return ULMBase.isEmpty(answer) ? [] : hiddenBy(entry, answer)
  })
  if (!ids.length) return
  for (const entry of dataSourceObjs) {
    if (ids.includes(String(entry.key))) setHidden(model, entry, sortNo, true)
    else model.value[joinKey(entry.key, sortNo)].hidden = false
  }
}

/** What the model does not hold was not asked, and must not be cleared at the server. */
export function keepKnown(model: RecordItemModel) {
  const names = Object.values(model.templatesMap).flatMap(({ key, isWrap, dataSource }) =>
    isWrap ? dataSource.map(({ enName }) => enName) : String(key),
  )
  const known = new Set(names)
  const kept = Object.entries(model.original ?? {}).filter(([key]) => known.has(key.split('-')[0]))
  model.original = Object.fromEntries(kept)
  return model
}
