import type { FactRow } from '../../components/factRows.vue'
import { Kind } from '../../map/objects'
import { resultOf } from '../../questions'
import type { Id } from '../../types'

const LEVELS = ['', '高压', '次高压', '中压', '低压', '超高压', '市政高压', '庭院中压']

/** What is told of the object that a danger is at, and who knows it, by the object's kind. */
const objects: Record<number, { url: string; rows: FactRow[] }> = {
  [Kind.pipeline]: {
    url: '/app/queryPipeInfo',
    rows: [
      ['管道名称', 'deviceName'],
      ['管道级别', 'pipeDesc'],
      ['管道地址', 'address'],
      ['管道规格', 'specification'],
      ['管道材质', 'materialDesc'],
    ],
  },
  [Kind.point]: {
    url: '/app/getPointInfoById',
    rows: [
      ['巡检点名称', 'name'],
      ['巡检点类型', 'pointTypeDesc'],
      ['巡检点地址', 'address'],
      ['地址描述', 'addressRemark'],
    ],
  },
  [Kind.device]: {
    url: '/app/queryDevInfo',
    rows: [
      ['设备名称', 'deviceName'],
      ['设备类型', 'deviceTypeDesc'],
      ['设备地址', 'address'],
      ['地址描述', 'addressRemark'],
    ],
  },
}

export const objectOf = (kind: unknown) => objects[Number(kind)] ?? objects[Kind.device]

export async function loadObject(kind: unknown, id: Id) {
  const facts = await resultOf<Record<string, any>>(objectOf(kind).url, { id })
  return { ...facts, pipeDesc: LEVELS[Number(facts.pipelineType)] || facts.pipeDesc }
}
