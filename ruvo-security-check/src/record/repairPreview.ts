/*
 * Builds preview blocks for a rectification in two ways. repairPreview reads the form that is
 * being filled in, with its templates and hidden-switches, while versionPreview works from an
 * earlier visit whose values are already texts. Both end in the same shape of blocks, with the
 * dangers in sections by group and their findings in red.
 */
import { ULMBase } from '#framework'
import { auditPreview, blockIcons, type PreviewBlock } from '#shared'
import { previewRows, Utils, type PreviewItem, type PreviewSection } from '#ui'
import type { FormGroup } from '../forms/recordForm'
import type { RepairProblem } from './followUpTypes'
import type { WorkingRepair } from './workingRepair'

const FILES = 1
const PICTURE = 2
const PUT_RIGHT = '2'
const REFUSED = '拒绝签名'
const BY_PROXY = 2

/**
 * Plain fields need no sections of their own, so they go into a single one without a title.
 */
const block = (title = '', icon = '', dataSource: PreviewItem[]): PreviewBlock => ({
  title,
  icon,
  dataSource: [{ title: '', dataSource }],
})

function problemSections({ problemList }: WorkingRepair): PreviewSection[] {
  const sections = (problemList?.parentGroupList ?? []).map(({ title, dataSourceObjs }) => ({
    title,
    dataSource: dataSourceObjs.flatMap(({ key, dataSource }) => {
      // The entry's key is enough here; no sortNo is joined to it.
      const held = problemList!.value[String(key)]
      const [first] = dataSource
      // The first field is the finding. Without it the danger is left out together with its other
      // fields.
      if (ULMBase.isEmpty(Utils.getTemplateData(first, held)[first.enName])) return []
      return previewRows(dataSource, held).map((row, at) => ({ ...row, class: at ? 'grey' : 'red-text' }))
    }),
  }))
  // A group whose dangers all dropped out loses its heading too.
  return sections.filter(({ dataSource }) => dataSource.length)
}

interface Previewed {
  record: WorkingRepair
  groups: FormGroup[]
  editFlag: number
  isInspect: boolean
}

/** A rectification that is still being filled in, as blocks for `tz-preview`. */
export function repairPreview({ record, groups, editFlag, isInspect }: Previewed): PreviewBlock[] {
  // The first two groups are taken from the front and the evidence from the end, so groups may be
  // added between them without a change here.
  const [customer, outcome] = groups
  const evidence = groups[groups.length - 1]
  // Any editFlag other than 0 reads viewHidden; modifyHidden plays no part.
  const isHidden = editFlag ? 'viewHidden' : 'addHidden'
  // A field without the switch is shown, as only a truthy value hides it.
  const rows = ({ templetDetailList }: FormGroup) =>
    previewRows(templetDetailList, record, (field) => !field[isHidden])
  // For an inspection the problem block gets another title, and the outcome isn't shown.
  return [
    block(customer.title, customer.titleIcon, rows(customer)),
    {
      title: isInspect ? '督查情况' : '问题登记',
      icon: blockIcons.problem,
      dataSource: problemSections(record),
    },
    ...(isInspect ? [] : [block(outcome.title, outcome.titleIcon, rows(outcome))]),
    block('额外信息', blockIcons.extra, rows(evidence)),
  ]
}

/** An earlier visit to the same dangers, in texts. */
export interface RepairVersion {
  handleTime: string
  processStateVal?: string
  nextRectDate?: string
  photoList?: any[]
  remark?: string
  signature?: string
  signatureType?: number
  auditUserName?: string
  auditUserId?: string | number
  auditStateDesc?: string
  auditState?: string | number
  auditTime?: string
  auditRemark?: string
  problemList?: (Partial<RepairProblem> & {
    parentProblemName: string
    finishStateVal?: string
    changedWayVal?: string
  })[]
}

/**
 * Rows that don't apply are false in the list and are filtered out at the end, which keeps the
 * order readable in one place. Unlike in the form, the finding isn't the first row: the state
 * comes before it, followed by the photos of a danger that was put right.
 */
function versionRows(problem: NonNullable<RepairVersion['problemList']>[number], isDated: boolean) {
  const { finishState, changedWayVal, nextRectDate } = problem
  const grey = { class: 'grey' }
  const rows: (PreviewItem | false)[] = [
    { title: '状态', value: problem.finishStateVal },
    String(finishState) === PUT_RIGHT && {
      title: '处理照片',
      value: problem.appFinishPhotos || [],
      type: FILES,
      ...grey,
    },
    { title: problem.descString, value: problem.objectSubVal, class: 'red-text' },
    !!changedWayVal && { title: '整改方式', value: changedWayVal, ...grey },
    isDated && !!nextRectDate && { title: '预计整改时间', value: nextRectDate, ...grey },
    { title: '照片', value: problem.recordPhotoList || [], type: FILES, ...grey },
    { title: '备注', value: problem.remark, ...grey },
  ]
  return rows.filter((row) => !!row)
}

function versionSections({ problemList = [] }: RepairVersion, isDated: boolean) {
  // A Map keeps the order in which the parents first appear. Dangers of parents 5, 8, 5 give two
  // sections, with both of parent 5 in the first, even though they are apart in the list.
  const sections = new Map<unknown, PreviewSection>()
  for (const problem of problemList) {
    const { parentId, parentProblemName: title } = problem
    // The section takes its title from the first danger of that parent.
    if (!sections.has(parentId)) sections.set(parentId, { title, dataSource: [] })
    sections.get(parentId)!.dataSource.push(...versionRows(problem, isDated))
  }
  return [...sections.values()]
}

function signatureRow({ signature, signatureType }: RepairVersion): PreviewItem {
  // The signature field may hold the words of a refusal instead of a picture. These are shown as
  // text, under a title that names no signer.
  const isSigned = !!signature && signature !== REFUSED
  // Any type other than by proxy, also a missing one, is shown as the customer's own signature.
  const signer = signatureType === BY_PROXY ? '（代签）' : '（自签）'
  return { title: isSigned ? `签名${signer}` : '签名', value: signature, type: isSigned ? PICTURE : 0 }
}

/** `isDated`: the tenant has a day for each danger. */
export function versionPreview(version: RepairVersion, isDated: boolean): PreviewBlock[] {
  const { auditUserName, auditUserId, auditStateDesc, auditState, auditTime, auditRemark } = version
  // One filled value is enough for the audit block to appear; a visit with none of them has no
  // such block. In the block the description of the state goes before its bare code.
  const audit = [auditUserName, auditUserId, auditStateDesc, auditState, auditTime, auditRemark]
  const state = [{ title: '整改情况', value: version.processStateVal }]
  // The next date gets a row only if there is one, whereas the state row stands there even when
  // empty.
  if (version.nextRectDate) state.push({ title: '下次整改时间', value: version.nextRectDate })
  return [
    { title: '问题登记', icon: blockIcons.problem, dataSource: versionSections(version, isDated) },
    block('整改情况', blockIcons.execution, state),
    block('额外信息', blockIcons.extra, [
      { title: '执行拍照', value: version.photoList || [], type: FILES },
      { title: '备注', value: version.remark },
      signatureRow(version),
      { title: '整改时间', value: version.handleTime },
    ]),
    ...(audit.some(Boolean)
      ? [
          auditPreview({
            auditUserName,
            auditUserId,
            auditState: auditStateDesc || auditState,
            auditTime,
            auditRemark,
          }),
        ]
      : []),
  ]
}
