import { ULMBase } from '#framework'
import { emptyAnswer, freshAnswer, joinKey, mainAnswer } from './answers'
import type { GroupInstance, ItemEntry, RecordItemModel } from './types'

/** Ids of the questions that an answer takes away. One that was taken back takes all that hang on its question. */
function takenBy({ hiddenRelatedCollectIds: map }: ItemEntry, answer: unknown) {
  const key = ULMBase.isEmpty(answer) ? '' : String(answer)
  const ids = map?.[key] ?? (key ? '' : Object.values(map ?? {}).join(','))
  return ids.split(',').filter(Boolean)
}

/** What the answers of a repetition take away. Where nobody has answered, nothing goes. */
const takenIn = ({ value }: RecordItemModel, { sortNo, dataSourceObjs }: GroupInstance) =>
  new Set(
    dataSourceObjs.flatMap((entry) => {
      const answer = mainAnswer(entry, value[joinKey(entry.key, sortNo)])
      return ULMBase.isEmpty(answer) ? [] : takenBy(entry, answer)
    }),
  )

export function setHidden(model: RecordItemModel, entry: ItemEntry, sortNo: number, isHidden: boolean) {
  const answer = isHidden ? emptyAnswer(entry.dataSource) : freshAnswer(entry.dataSource)
  model.value[joinKey(entry.key, sortNo)] = { ...answer, hidden: isHidden }
}

/** For a form that is opened. */
export function hideTaken(model: RecordItemModel, instance: GroupInstance) {
  const taken = takenIn(model, instance)
  if (!taken.size) return
  for (const entry of instance.dataSourceObjs) {
    if (taken.has(String(entry.key))) setHidden(model, entry, instance.sortNo, true)
    else model.value[joinKey(entry.key, instance.sortNo)].hidden = false
  }
}

/** The answers that take questions away, by answer key. */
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

/**
 * After changed answers: what they take away goes, and what they had taken away comes back, unless another answer still
 * takes it away. Answers whether anything came or went.
 */
export function followAnswers(
  model: RecordItemModel,
  now: Record<string, string>,
  before: Record<string, string>,
) {
  let isChanged = false
  for (const instance of model.parentGroupList) {
    const keyOf = ({ key }: ItemEntry) => joinKey(key, instance.sortNo)
    const changed = instance.dataSourceObjs.filter((entry) => {
      const key = keyOf(entry)
      return key in now && key in before && now[key] !== before[key]
    })
    if (!changed.length) continue
    const gone = new Set(changed.flatMap((entry) => takenBy(entry, now[keyOf(entry)])))
    const back = new Set(changed.flatMap((entry) => takenBy(entry, before[keyOf(entry)])))
    for (const id of takenIn(model, instance)) back.delete(id)
    for (const entry of instance.dataSourceObjs) {
      const id = String(entry.key)
      const wasHidden = !!model.value[keyOf(entry)]?.hidden
      const isHidden = gone.has(id) || (wasHidden && !back.has(id))
      if (isHidden === wasHidden) continue
      setHidden(model, entry, instance.sortNo, isHidden)
      isChanged = true
    }
  }
  return isChanged
}
