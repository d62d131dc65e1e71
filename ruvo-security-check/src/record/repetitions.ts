import { hidden } from '../forms/switches'
import { joinKey } from './itemKeys'
import {
  emptyAnswer,
  freshAnswer,
  hiddenBy,
  mainAnswer,
  ownEntry,
  repetitionTitle,
  setHidden,
} from './itemModel'
import type { GroupInstance, ItemEntry, RecordItemModel } from './itemTypes'

const isCombined = ({ _templateType }: ItemEntry) => _templateType !== undefined

/** Of a list that holds both kinds, only what belongs to a repeatable group is asked again. */
function repeated(entry: ItemEntry): ItemEntry[] {
  const own = ownEntry(entry)
  if (!isCombined(entry)) return [own]
  if (!entry.multiFlag) return []
  const [field] = own.dataSource
  const options = field.dataSourceList
  if (options?.some(({ _subType }) => _subType)) {
    field.dataSourceList = options.filter(({ multiFlag }) => multiFlag)
  }
  return [own]
}

/**
 * A repetition that was kept, with the fields of today: those of its group, each as its answer leaves it. An item that
 * the templates no longer have keeps its own.
 */
export function renewed(
  built: RecordItemModel,
  instance: GroupInstance,
  { value, templatesMap }: Pick<RecordItemModel, 'value' | 'templatesMap'>,
) {
  const group = built.parentGroupList.find(isOf(instance))
  if (!group) {
    const kept = instance.dataSourceObjs.flatMap(({ key }) => templatesMap[String(key)] ?? [])
    return { ...instance, dataSourceObjs: kept.map(ownEntry) }
  }
  const entries = group.dataSourceObjs.map(({ key }) => built.templatesMap[String(key)])
  const dataSourceObjs = entries.flatMap(instance.sortNo ? repeated : ownEntry)
  for (const { key, dataSource } of dataSourceObjs) {
    const isHidden = !!value[joinKey(key, instance.sortNo)]?.hidden
    if (dataSource[0]) Object.assign(dataSource[0], hidden(isHidden))
  }
  return { ...instance, dataSourceObjs }
}

const isOf = (group: GroupInstance) => (instance: GroupInstance) => String(instance.key) === String(group.key)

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
    const isHidden = !!dataSource[0].addHidden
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

/** The answers that hide others, by answer key. */
export function controllingAnswers({ parentGroupList, value }: RecordItemModel) {
  const controls = parentGroupList.flatMap(({ sortNo, dataSourceObjs }) =>
    dataSourceObjs
      .filter(({ hiddenRelatedCollectIds }) => Object.keys(hiddenRelatedCollectIds ?? {}).length)
      .map((entry): [string, string] => {
        const key = joinKey(entry.key, sortNo)
        return [key, String(mainAnswer(entry, value[key]) ?? '')]
      }),
  )
  return Object.fromEntries(controls)
}

/** After a changed answer: what the former one had hidden is asked again, what the new one rules out is not. */
export function followAnswers(
  model: RecordItemModel,
  now: Record<string, string>,
  before: Record<string, string>,
) {
  let isChanged = false
  for (const { sortNo, dataSourceObjs } of model.parentGroupList) {
    for (const entry of dataSourceObjs) {
      const key = joinKey(entry.key, sortNo)
      if (!(key in now) || !(key in before) || now[key] === before[key]) continue
      const hides = hiddenBy(entry, now[key])
      const hid = hiddenBy(entry, before[key])
      for (const other of dataSourceObjs) {
        const id = String(other.key)
        const wasHidden = !!model.value[joinKey(other.key, sortNo)]?.hidden
        const isHidden = hides.includes(id) || (wasHidden && !hid.includes(id))
        if (isHidden === wasHidden) continue
        setHidden(model, other, sortNo, isHidden)
        isChanged = true
      }
    }
  }
  return isChanged
}
