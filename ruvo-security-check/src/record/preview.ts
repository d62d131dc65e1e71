/*
 * Turns a record that is still being filled in into the titled blocks of a preview. formPreview
 * takes its four form groups by position and builds one block after another: plain fields go
 * straight to rows, the item models pass through itemBlock and itemRows, and a material order goes
 * through chargeBlock. Which fields and lists appear depends on editFlag, which picks the
 * hidden-switch that isVisible reads. A list the record doesn't have gives no block at all, while
 * a hidden list keeps its heading without sections.
 */
import { ULMBase } from '#framework'
import {
  blockIcons,
  chargeTypes,
  joinKey,
  mainAnswer,
  type GroupInstance,
  type ItemEntry,
  type PreviewBlock,
  type RecordItemModel,
} from '#shared'
import { flagOn, previewRows, type PreviewItem, type TemplateField, type TenantFlagMap } from '#ui'
import type { FormGroup } from '../forms/recordForm'
import { kindsOf } from './answered'
import type { StuffOrder } from './types'
import type { WorkingRecord } from './workingRecord'

/**
 * The order matters, because editFlag is the index: 0 reads addHidden, 1 modifyHidden and 2
 * viewHidden.
 */
const MODES = ['addHidden', 'modifyHidden', 'viewHidden'] as const
const PAID = 2
const FILES = 1
const DEVICE = 2
const OF_DANGERS = ['remark', 'changedWay2', 'finishState', 'nextRectDate']

/**
 * Only an explicit 0 shows the field; a missing field or a missing switch counts as hidden.
 */
const isVisible = (field: TemplateField | undefined, editFlag: number) => field?.[MODES[editFlag]] === 0

const block = (title: string, icon: string, rows: PreviewItem[]): PreviewBlock => ({
  title,
  icon,
  dataSource: [{ title: '', dataSource: rows }],
})

/** One field of a group stands there only in some states of the form. */
const rowsBut = (group: FormGroup, record: WorkingRecord, editFlag: number, at: number) => {
  // Only the field at this place is checked against its switch; the others go through whatever
  // theirs say, since the filter given to previewRows accepts everything.
  const fields = group.templetDetailList.filter((field, place) => place !== at || isVisible(field, editFlag))
  return previewRows(fields, record, () => true)
}

function itemRows(entry: ItemEntry, model: RecordItemModel, sortNo: number, isProblem: boolean) {
  // Answers are kept per item and group instance, so the same item in two instances has two
  // entries; one without an entry reads as empty.
  const held = model.value[joinKey(entry.key, sortNo)] ?? {}
  if (entry.isWrap) {
    return previewRows(entry.dataSource, held, () => true).filter(({ value }) => !ULMBase.isEmpty(value))
  }
  // The main answer decides for the whole item: if it is empty, no row appears, even when the
  // item's other fields are filled.
  const answer = mainAnswer(entry, held)
  if (ULMBase.isEmpty(answer)) return []
  // In the list of problems each answered item is a danger; elsewhere the answer's kind decides,
  // and only for entries that have a template type.
  const isDanger = isProblem || (entry._templateType !== undefined && kindsOf(entry, answer).isDanger)
  // An answer that is no danger loses the four follow-up fields, unless the entry is a device.
  const isWanted = ({ enName }: TemplateField) =>
    isDanger || entry._templateType === DEVICE || !OF_DANGERS.includes(enName)
  const rows = previewRows(entry.dataSource, held, isWanted)
  return rows.map((row, at) => ({ ...row, ...(isDanger && at === 0 && { class: 'red-text' }) }))
}

function itemBlock(title: string, icon: string, model: RecordItemModel, isShown: boolean, isProblem = false) {
  const section = ({ title: name, sortNo, dataSourceObjs }: GroupInstance) => ({
    title: name,
    dataSource: dataSourceObjs.flatMap((entry) => itemRows(entry, model, sortNo, isProblem)),
  })
  // A hidden list ends up with no sections, but its block is still returned.
  const sections = isShown ? model.parentGroupList.map(section) : []
  return { title, icon, dataSource: sections.filter(({ dataSource }) => dataSource.length) }
}

function chargeBlock(order: StuffOrder) {
  const { suffList = [], payType } = order
  // payType may be a bare code or a list of choices, of which the first counts; an unknown or
  // absent code leaves the text empty.
  const code = Array.isArray(payType) ? payType[0]?.value : payType
  const isPaid = order.payState === PAID
  return block('收费信息', blockIcons.extra, [
    {
      title: '材料列表',
      value: suffList
        .map(({ stuffName, count, priceUnit }) => `${stuffName}（${count}${priceUnit}）`)
        .join('、'),
    },
    { title: '费用合计', value: order.totalMoney },
    { title: '支付方式', value: chargeTypes[String(code)] ?? '' },
    ...(isPaid
      ? [
          { title: '支付时间', value: order.payTime },
          { title: '支付金额', value: order.payMoney },
        ]
      : []),
    { title: '拍照', value: order.photoList ?? [], type: FILES },
    { title: '备注', value: order.remark },
  ])
}

export interface Previewed {
  record: WorkingRecord
  groups: FormGroup[]
  editFlag: number
  tenantFlag: TenantFlagMap
  /** The dangers are looked for one by one. */
  isNeedSecurityCheck: boolean
}

/** A record that is still being filled in, as blocks for `tz-preview`. */
export function formPreview({ record, groups, editFlag, ...given }: Previewed): PreviewBlock[] {
  // The groups are told apart by position alone, so a change of their order in the form must be
  // repeated here.
  const [customer, outcome, lists, evidence] = groups
  // The first field of the lists group switches problemList and proAndCollList, the second
  // deviceCollectionRecordList.
  const [first, second] = lists.templetDetailList
  const { problemList, deviceCollectionRecordList, proAndCollList, stuffOrder } = record
  const isShown = (field?: TemplateField) => isVisible(field, editFlag)
  const { problem, collection, extra } = blockIcons
  const blocks = [
    block(customer.title ?? '', customer.titleIcon ?? '', previewRows(customer.templetDetailList, record)),
    problemList &&
      itemBlock(
        given.isNeedSecurityCheck ? '安全检查' : '问题登记',
        problem,
        problemList,
        isShown(first),
        true,
      ),
    deviceCollectionRecordList &&
      itemBlock('信息采集', collection, deviceCollectionRecordList, isShown(second)),
    proAndCollList && itemBlock('信息采集', collection, proAndCollList, isShown(first)),
    block(outcome.title ?? '', outcome.titleIcon ?? '', rowsBut(outcome, record, editFlag, 1)),
    block('额外信息', extra, rowsBut(evidence, record, editFlag, 3)),
    stuffOrder && flagOn(given.tenantFlag, 'safecheckMaterialFlowFlag') && chargeBlock(stuffOrder),
  ]
  // Lists that the record lacks and a charge block that is switched off are falsy here and drop
  // out.
  return blocks.filter((entry) => !!entry)
}
