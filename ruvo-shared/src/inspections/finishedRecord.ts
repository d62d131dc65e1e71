/*
 * Lays out a finished inspection as a list of titled blocks with icons. The view decides whether
 * problems and collected answers get a block each or share one, and which optional rows appear.
 * Rows that depend on the groups come from the section builders and are sorted last; the other
 * blocks have a single untitled section, from which rows switched off by a condition are filtered.
 * The audit block is added only when the record holds some trace of an audit.
 */
import { ULMBase } from '#framework'
import type { PreviewItem } from '#ui'
import { addCollections, collectionSections, problemSections, sortPreview } from './answers'
import audit from './icons/audit.svg'
import collection from './icons/collection.svg'
import execution from './icons/execution.svg'
import extra from './icons/extra.svg'
import problem from './icons/problem.svg'
import type { FinishedRecord, PreviewBlock, RecordView } from './types'

const FILES = 1
const PICTURE = 2
const REFUSED = '拒绝签名'
/**
 * Compared with `signatureType`; it has nothing to do with `PICTURE`, a row type that happens to
 * have the same number.
 */
const BY_PROXY = 2

/** The pictures before the titles, also for a record that is still being filled in. */
export const blockIcons = { audit, collection, execution, extra, problem }

/**
 * Callers write optional rows as `condition && row`; the `false` that this leaves is dropped here,
 * so the order of the list is the order on the screen.
 */
const block = (title: string, icon: string, rows: (PreviewItem | false)[]): PreviewBlock => ({
  title,
  icon,
  dataSource: [{ title: '', dataSource: rows.filter((row) => !!row) }],
})

const problemPreview = (record: FinishedRecord, view: RecordView): PreviewBlock => ({
  title: '问题登记',
  icon: problem,
  dataSource: sortPreview(problemSections(record.problemList, view)),
})

const collectionPreview = (record: FinishedRecord): PreviewBlock => ({
  title: '信息采集',
  icon: collection,
  dataSource: sortPreview(collectionSections(record.deviceCollectionRecordList)),
})

function proAndCollPreview(record: FinishedRecord, view: RecordView): PreviewBlock {
  // `isCombined` is forced on because `addCollections` relies on the row order that it gives.
  const sections = problemSections(record.problemList, { ...view, isCombined: true })
  // Changes `sections` in place and may append new groups or repetitions, so sorting has to wait
  // until after it.
  addCollections(sections, record.deviceCollectionRecordList)
  return { title: '信息采集', icon: collection, dataSource: sortPreview(sections) }
}

const infoPreview = (record: FinishedRecord, { hasGasScenes }: RecordView) =>
  block('安检情况', execution, [
    { title: '执行情况', value: record.safecheckStateName },
    !ULMBase.isEmpty(record.nextRectDate) && { title: '下次整改时间', value: record.nextRectDate },
    !!hasGasScenes &&
      !ULMBase.isEmpty(record.gasSceneNames) && { title: '用气场景', value: record.gasSceneNames },
  ])

function signatureRow({ signature, signatureType }: FinishedRecord): PreviewItem {
  // A refusal is stored in the same field as a picture's address; it must be shown as text, not
  // loaded as a picture.
  const isSigned = !ULMBase.isEmpty(signature) && signature !== REFUSED
  // Whatever isn't 2, a missing type included, counts as signed by the customer.
  const signer = signatureType === BY_PROXY ? '（代签）' : '（自签）'
  return { title: isSigned ? `签名${signer}` : '签名', value: signature, type: isSigned ? PICTURE : 0 }
}

function extraPreview(record: FinishedRecord, { hasCoordinators, isVersion }: RecordView) {
  const photos = { title: '执行拍照', value: record.photoList ?? [], type: FILES }
  const coordinators = !!hasCoordinators && { title: '协助人', value: record.coordinatorNames }
  const rates = record.safeSatisfactionDetailReqs ?? []
  return block('额外信息', extra, [
    ...(isVersion ? [photos, coordinators] : [coordinators, photos]),
    { title: '备注', value: record.remark },
    signatureRow(record),
    { title: '评价', value: record.satisfactionType },
    {
      title: '评分',
      value: rates.map(({ detailMessage, detailLevel }) => `${detailMessage}-${detailLevel}星`).join('|'),
    },
    { title: '安检时间', value: record.execTime },
  ])
}

export const auditPreview = (record: FinishedRecord) =>
  block('审核信息', audit, [
    { title: '审核人', value: record.auditUserName || record.auditUserId },
    { title: '审核状态', value: record.auditState },
    { title: '审核时间', value: record.auditTime },
    { title: '审核备注', value: record.auditRemark },
  ])

/**
 * One truthy field is enough. A 0 or an empty text doesn't count, so `auditState` 0 alone brings
 * no audit block.
 */
const isAudited = (record: FinishedRecord) =>
  [record.auditRemark, record.auditTime, record.auditState, record.auditUserName, record.auditUserId].some(
    Boolean,
  )

/** A finished inspection, as blocks for `tz-preview`. */
export function finishedRecord(record: FinishedRecord, view: RecordView = {}): PreviewBlock[] {
  return [
    ...(view.isCombined
      ? [proAndCollPreview(record, view)]
      : [problemPreview(record, view), collectionPreview(record)]),
    infoPreview(record, view),
    extraPreview(record, view),
    ...(isAudited(record) ? [auditPreview(record)] : []),
  ]
}
