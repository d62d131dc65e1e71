/*
 * Turns one order of a list into what its card shows: coloured labels and titled lines of text.
 * Both builders write a table whose rows start with a condition, then flatten it to the rows that
 * apply, so the order of the rows is the order on the card. The kind of list, the tab and the
 * tenant's switches decide the conditions, and nothing is kept between calls.
 */
import { ULMBase } from '#framework'
import { flagOn, type TenantFlagMap } from '#ui'
import type { TagType } from 'vant'
import type { OrderRow } from './types'

/** The kinds of lists by their names, which decide what their cards tell. */
export type ListType = '任务执行' | '未完成' | '全部' | '抢单' | '派工' | '历史工单'

/** An order as a list holds it. */
export interface ListedOrder extends OrderRow {
  markNames?: string[]
  /** There is a draft of it on the device. */
  isCache?: boolean
}

export interface CardPlace {
  listType: ListType
  /** The list's tab: 0 open orders, 1 finished ones. */
  active?: number
  flags: TenantFlagMap
}

export interface CardLabel {
  text: string
  type: TagType
}

/**
 * Tabs are compared strictly, so a list that passes no tab shows neither timeOutDes nor
 * finishTime.
 */
const OPEN = 0
const FINISHED = 1
/**
 * Stands for a refusal both in the examination results and in the handover's flag, so a change
 * here touches all of them.
 */
const REJECTED = 3

const priorities: Record<string, [text: string, type: TagType]> = {
  1: ['一般', 'primary'],
  2: ['紧急', 'danger'],
  3: ['特紧急', 'danger'],
}

const stateLooks: Record<string, TagType> = { 作废: 'default', 处理中: 'success', 已完结: 'primary' }

/**
 * Answers with the flag's own value, not yes or no: 1 waits for confirmation, 3 was refused.
 * Undefined, when the switch is off or receiveConfirmLable isn't 1, matches neither.
 */
export const isHandedOver = ({ receiveConfirmFlag, receiveConfirmLable }: OrderRow, flags: TenantFlagMap) =>
  flagOn(flags, 'transferNeedsConfirmationFlag') && receiveConfirmLable === 1 ? receiveConfirmFlag : undefined

export function cardLabels(item: ListedOrder, { listType, active, flags }: CardPlace): CardLabel[] {
  const isOwn = listType === '任务执行' || listType === '未完成'
  const handedOver = isHandedOver(item, flags)
  const confirms = flagOn(flags, 'confirmReceivedFlag')
  // A missing or unknown priority gets an empty text, which the last step drops: 2 gives 紧急 in
  // danger, 9 gives no label.
  const [priority, priorityLook] = priorities[item.priorityId ?? ''] ?? ['', 'primary']
  const state = item.statusStr ?? ''
  const labels: [shown: unknown, text: string, type: TagType][] = [
    [isOwn && item.examineResult === REJECTED, '驳回', 'danger'],
    [listType === '未完成' && item.meterTaskExamineResult === REJECTED, 'CIS表具驳回', 'danger'],
    [listType === '全部', state, stateLooks[state] ?? 'warning'],
    [true, priority, priorityLook],
    [true, item.contactStr ?? '', 'primary'],
    [active === OPEN, item.timeOutDes ?? '', 'danger'],
    [confirms && item.receiving === 0, '未确认', 'warning'],
    [confirms && item.receiving === 1, '已确认', 'primary'],
    [flagOn(flags, 'woRecordDepartureTimeFlag') && item.departureTime, '已出发', 'primary'],
    [item.timeDelayFlag === true, '申请延时', 'primary'],
    ...(item.markNames ?? []).map((name): [boolean, string, TagType] => [true, name, 'primary']),
    [handedOver === 1, '已转派待确认', 'danger'],
    [handedOver === REJECTED, '转派被拒', 'danger'],
    [item.isCache, '已暂存', 'success'],
  ]
  // A label needs a true condition and a text, so rows marked true still vanish when their text is
  // empty.
  return labels.flatMap(([isShown, text, type]) => (isShown && text ? [{ text, type }] : []))
}

/** The lines of the card's body: a title, what is told, and whether it stands out. */
export type CardLine = [title: string, value: string, isMarked?: boolean]

export function cardLines(item: ListedOrder, { listType, active, flags }: CardPlace): CardLine[] {
  const within = (...types: ListType[]) => types.includes(listType)
  const isOwn = within('任务执行', '未完成')
  const has = (value?: string) => !ULMBase.isEmpty(value)
  // Uses || so that an empty text, too, falls through to the next source.
  const source = item.workorderSourceDesc || item.channelResourceStr || '--'
  const wasRefused = isHandedOver(item, flags) === REJECTED
  const lines: [shown: boolean, ...line: [string, string | undefined, boolean?]][] = [
    [true, '用户', `${item.userName ?? ''}${item.userNo ? `（${item.userNo}）` : ''}`],
    [within('任务执行', '未完成', '历史工单'), '派单时间', item.acceptTime],
    [within('抢单', '派工', '全部', '任务执行', '未完成'), '创建时间', item.createTime],
    [within('历史工单'), '处理人', item.acceptPersonName || '--'],
    [true, '工单内容', item.description],
    [within('任务执行', '未完成', '派工', '全部'), '工单来源', source],
    [within('全部') && has(item.acceptPersonName), '处理人', item.acceptPersonName],
    [has(item.remark), '备注', item.remark],
    [within('未完成') && has(item.lastTransferContent), '转派内容', item.lastTransferContent],
    [has(item.delayTime), '预约时间', item.delayTime, true],
    [has(item.finishTime) && active === FINISHED, '结单时间', item.finishTime, true],
    [
      within('抢单') && flagOn(flags, 'woShowReturnRemarkFlag') && has(item.returnRemarkText),
      '退单原因',
      item.returnRemarkText,
    ],
    [isOwn && wasRefused && has(item.reasonOfReceiveConfirm), '转派被拒原因', item.reasonOfReceiveConfirm],
  ]
  // Unlike a label, a shown line stays when its value is missing, with an empty text beside the
  // title. Rows that must vanish then need has() in their condition.
  return lines.flatMap(([isShown, title, value, isMarked]): CardLine[] =>
    isShown ? [[title, value ?? '', isMarked]] : [],
  )
}
