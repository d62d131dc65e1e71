/*
 * Holds the fixed lists that the app's forms offer, and answers the requests for them. The read
 * conditions and the user tags are exported as well, so that other code can use the same ids. Most
 * ids are not written out but follow from a name's position, which makes the order of the names
 * part of the data.
 */
import { groups } from '../staff.ts'
import type { SimServer } from '../types.ts'

/** Each digit of `dictFlag` asks for something: 1 an adjustment, 2 and 4 the last reading, 3 a work order. */
export const readConditions = [
  { id: '0', name: '正常', dictFlag: '', canAdjust: false },
  { id: '1', name: '估抄', dictFlag: '1', canAdjust: true },
  { id: '2', name: '到访不遇', dictFlag: '2', canAdjust: false },
  { id: '3', name: '表具故障', dictFlag: '3', canAdjust: false },
  { id: '4', name: '零用量', dictFlag: '4', canAdjust: false },
  { id: '5', name: '旧表代抄', dictFlag: '', canAdjust: false, delStatus: 1 },
]

/**
 * Keys count from '1' in this order, so a new tag belongs at the end; placed earlier, it would
 * shift the keys of those after it.
 */
export const userTags = ['独居老人', '出租房', '养狗', '长期无人', '需预约'].map((value, at) => ({
  key: String(at + 1),
  value,
}))

/**
 * Gives '1' to the first name, '2' to the second and so on.
 */
const named = (...names: string[]) => names.map((name, at) => ({ id: String(at + 1), name }))

/**
 * Looked up by the `type` of the request. A type without an entry yields an empty list, not a
 * failure.
 */
const DICTIONARIES: Record<string, ReturnType<typeof named>> = {
  8: named('一年期', '三年期', '五年期'),
  9: named('家中无人', '拒绝入户', '门禁不开', '养狗'),
}

/**
 * Ids of the subtypes put the position behind the type's own id: type '1' with three names gets
 * '11', '12' and '13'. A type without names has an empty list.
 */
const type = (id: string, typeName: string, ...woTypes: string[]) => ({
  id,
  typeName,
  woTypes: woTypes.map((name, at) => ({ id: `${id}${at + 1}`, typeName: name })),
})

/**
 * Paired with `groups` by position, so the two must be kept in the same order.
 */
const DEPARTMENTS = ['D01', 'D03', 'D02']

/** The lists that the forms choose from. */
export const server: SimServer = () => ({
  '/meterread/mobile/record/getReadConditionList': () => readConditions,
  '/meterread/mobile/record/getBankList': () => named('栖川银行', '临江农商行', '远山信用社'),
  '/meterread/mobile/record/getReadWayList': () => named('人工抄表', '远传抄表'),
  '/meterread/mobile/record/getMeterStateList': () => named('正常', '停用', '损坏'),
  '/meterread/mobile/getDictList': ({ params }) => DICTIONARIES[params.type] ?? [],
  '/meterread/mobile/getUserTagList': () => userTags,
  '/meterread/mobile/workOrder/handlerGroupList': () =>
    groups.map(({ id, name }, at) => ({
      handlerGroupId: id,
      handlerGroupName: name,
      sysDeptId: DEPARTMENTS[at],
    })),
  '/meterread/mobile/workOrder/workOrderTypeList': () => [
    type('1', '表具维修', '表具不走', '表具漏气', '更换电池'),
    type('2', '管道维修', '管道锈蚀', '阀门损坏'),
    type('3', '其他'),
  ],
})
