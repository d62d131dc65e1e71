/*
 * Collects the answered dangers of a model that are still to be put right, as a sorted list. Each
 * stored answer is matched by the id in its key to the server's template item; device items,
 * unknown ids and unanswered items fall out.
 */
import { ULMBase } from '#framework'
import { mainAnswer, splitKey, type RecordItemModel } from '#shared'
import { isPutRight } from './answered'
import type { ByKind, ObjectGroup } from './itemTypes'
import type { Id } from './types'

export interface OpenDanger {
  key: string
  objectId: Id
  objectName: string
  objectSubVal?: string
  problemId?: Id
  hiddenDangerLevel: number
  hiddenDangerLevelVal?: string
}

const DEVICE = 2

/** What was found and not put right yet: first what somebody has described, the gravest before all. */
export function openDangers(
  templates: ByKind<ObjectGroup>,
  { value, templatesMap }: RecordItemModel,
): OpenDanger[] {
  // A Map keeps the last entry for an id; reversing first lets the earliest listed template win
  // when several kinds share an item.
  const items = new Map(
    Object.values(templates)
      .flat()
      .flatMap(({ childNodeList }) => childNodeList)
      .reverse()
      .map((item) => [String(item.objectId), item]),
  )
  const rows = Object.entries(value).flatMap(([key, held]): OpenDanger[] => {
    const { id, sortNo } = splitKey(key)
    const item = items.get(id)
    if (!item || !templatesMap[id] || templatesMap[id]._templateType === DEVICE) return []
    if (isPutRight(held) || ULMBase.isEmpty(mainAnswer(templatesMap[id], held))) return []
    return [
      {
        key,
        objectId: item.objectId,
        objectName: sortNo ? `${item.objectName}(${sortNo})` : item.objectName,
        objectSubVal: held.objectSubVal,
        problemId: held.problemId,
        hiddenDangerLevel: Number(item.hiddenDangerLevel) || 0,
        hiddenDangerLevelVal: item.hiddenDangerLevelVal,
      },
    ]
  })
  // Described dangers come first, then lower levels: 1 before 3. A missing level counts as 0.
  return rows.sort(
    (a, b) => Number(!a.objectSubVal) - Number(!b.objectSubVal) || a.hiddenDangerLevel - b.hiddenDangerLevel,
  )
}
