import { emptyAnswer, freshAnswer, joinKey } from './answers'
import { ownEntry, repetitionTitle } from './build'
import type { GroupInstance, ItemEntry, RecordItemModel } from './types'

/** Of a group that is repeated in part, only what says so is asked again. */
function repeated(entry: ItemEntry): ItemEntry[] {
  if (entry.multiFlag === false) return []
  const own = ownEntry(entry)
  const [field] = own.dataSource
  const options = field?.dataSourceList
  if (options) field.dataSourceList = options.filter(({ multiFlag }) => multiFlag !== false)
  return [own]
}

const isOf = (group: GroupInstance) => (instance: GroupInstance) => String(instance.key) === String(group.key)

/**
 * A repetition that was kept, with the fields of today: those of its group. A question that the templates no longer
 * have keeps its own.
 */
export function renewed(built: RecordItemModel, instance: GroupInstance, kept: RecordItemModel) {
  const group = built.parentGroupList.find(isOf(instance))
  const { templatesMap } = group ? built : kept
  const entries = (group ?? instance).dataSourceObjs.flatMap(({ key }) => templatesMap[String(key)] ?? [])
  return { ...instance, dataSourceObjs: entries.flatMap(group && instance.sortNo ? repeated : ownEntry) }
}

/** Kept answers in a form that was just built: its fields, checks and photo data are those of today. */
export function takeAnswers(built: RecordItemModel, kept: RecordItemModel): RecordItemModel {
  const repetitions = kept.parentGroupList.map((instance) => renewed(built, instance, kept))
  const known = new Set(kept.parentGroupList.map(({ key }) => String(key)))
  const added = built.parentGroupList.filter(({ key }) => !known.has(String(key)))
  return {
    value: { ...built.value, ...kept.value },
    templatesMap: { ...kept.templatesMap, ...built.templatesMap },
    parentGroupList: [...repetitions, ...added],
    ...(built.original && { original: built.original }),
  }
}

/** Adds a second heater, say, behind the last one, and answers it. */
export function addRepetition(model: RecordItemModel, base: GroupInstance) {
  const dataSourceObjs = base.dataSourceObjs.flatMap(repeated)
  if (!dataSourceObjs.length) return undefined
  const last = model.parentGroupList.filter(isOf(base)).pop()!
  const sortNo = last.sortNo + 1
  const instance = {
    ...base,
    title: repetitionTitle(base.title, sortNo),
    sortNo,
    editFlag: 0,
    dataSourceObjs,
  }
  for (const { key, dataSource } of dataSourceObjs) {
    const isHidden = !!model.value[joinKey(key, base.sortNo)]?.hidden
    const answer = isHidden ? { ...emptyAnswer(dataSource), hidden: true } : freshAnswer(dataSource)
    model.value[joinKey(key, sortNo)] = answer
  }
  model.parentGroupList.splice(model.parentGroupList.indexOf(last) + 1, 0, instance)
  return instance
}

export function removeRepetition(model: RecordItemModel, instance: GroupInstance) {
  for (const { key } of instance.dataSourceObjs) delete model.value[joinKey(key, instance.sortNo)]
  model.parentGroupList = model.parentGroupList.filter((other) => other !== instance)
}
