/*
 * Loads the object that a danger is at and says which of its facts are told. The object's kind
 * steers both: `rowsOf` picks the rows, `loadObject` the question to ask. The keys in the rows
 * must match the loaded facts.
 */
import type { FactRow } from '../../components/factCard.vue'
import { Kind, type MapObject } from '../../record/mapObjects'
import type { Id } from '../../record/types'
import { deviceDetails, pointDetails } from '../../service/devices'

/**
 * The place in the list is the pipeline type: "3" gives 中压. Type 0 finds the empty text and an
 * unknown one nothing, so both keep the `pipeDesc` that came.
 */
const LEVELS = ['', '高压', '次高压', '中压', '低压', '超高压', '市政高压', '庭院中压']

/** What is told of the object that a danger is at, by the object's kind. */
const rows: Record<number, FactRow[]> = {
  [Kind.pipeline]: [
    ['管道名称', 'deviceName'],
    ['管道级别', 'pipeDesc'],
    ['管道地址', 'address'],
    ['管道规格', 'specification'],
    ['管道材质', 'materialDesc'],
  ],
  [Kind.point]: [
    ['巡检点名称', 'name'],
    ['巡检点类型', 'pointTypeDesc'],
    ['巡检点地址', 'address'],
    ['地址描述', 'addressRemark'],
  ],
  [Kind.device]: [
    ['设备名称', 'deviceName'],
    ['设备类型', 'deviceTypeDesc'],
    ['设备地址', 'address'],
    ['地址描述', 'addressRemark'],
  ],
}

/**
 * A kind without rows of its own is told like a device.
 */
export const rowsOf = (kind: MapObject['kind']) => rows[kind] ?? rows[Kind.device]

/**
 * If no details come for a device or pipeline, that empty answer is passed on as it is, without a
 * level.
 */
export async function loadObject(kind: MapObject['kind'], id: Id): Promise<Record<string, any> | null> {
  if (kind === Kind.point) return pointDetails(id)
  const facts = await deviceDetails(id, kind)
  return facts && { ...facts, pipeDesc: LEVELS[Number(facts.pipelineType)] || facts.pipeDesc }
}
