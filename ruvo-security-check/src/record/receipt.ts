/*
 * Builds the lines of a printed receipt from a record, a print template and the tenant's settings.
 * templateFor picks the template beforehand; receiptLines then puts the lines in their fixed order
 * and leaves out those that the kind of receipt or a setting rules out. The dangers come from
 * dangersOf and are grouped by dangerLines, which also reports the ways it used, and these decide
 * whether the safety notice is printed.
 */
import { formatTime, ULMBase, type PrintLine } from '#framework'
import { splitKey } from '#shared'
import { flagOn, Utils, type TenantFlagMap } from '#ui'
import { problemDataSource } from './answered'
import type { Id } from './types'
import type { WorkingRecord } from './workingRecord'

/** Names of the tenant's print templates; spelt so there. */
export const Receipt = {
  inspection: 'safechecDocuments',
  notMet: 'safecheckVisiteNotMeet',
  refused: 'safecheckRefused',
} as const
export type ReceiptKind = (typeof Receipt)[keyof typeof Receipt]

/**
 * What each kind of line changes against the plain one; whatever isn't named here keeps the zeros
 * set in line().
 */
const KINDS: Record<string, Partial<PrintLine>> = {
  separator: { cutoffline: 1 },
  title: { position: 1, size: 1, fontstyle: 1 },
  caption: { position: 1 },
  text: {},
  heading: { fontstyle: 1 },
  picture: { position: 1, contenttype: 1 },
  code: { position: 1, contenttype: 3 },
}

/**
 * Null and undefined are printed as an empty text. The kind is spread last, so its values win over
 * the defaults.
 */
const line = (content: unknown, kind: keyof typeof KINDS = 'text', newlineNum = 0): PrintLine => ({
  content: String(content ?? ''),
  position: 0,
  size: 0,
  fontstyle: 0,
  cutoffline: 0,
  contenttype: 0,
  newlineNum,
  ...KINDS[kind],
})

export interface PrintTemplate {
  key: string
  userType: string
  printType: string
  title?: string
  headers?: string
  kindlyReminder?: string
  footers?: string
  /**
   * Printed only on an inspection receipt, and only if one of the ways on it calls for a warning.
   */
  safetyNotice?: string
}

/** The last template for the customer's own type, else the first for any. */
export function templateFor(tenantFlag: TenantFlagMap, kind: ReceiptKind, userType: unknown) {
  const templates: PrintTemplate[] = tenantFlag.recordPrintFlag?.safeAppPrintTemplates ?? []
  const fitting = templates.filter(({ key, printType }) => key === kind && printType === 'blueTooth')
  const own = fitting.filter((template) => String(template.userType) === String(userType))
  // pop() shortens only the array that filter() has just made, so the tenant's own list stays
  // whole.
  return own.pop() ?? fitting.find((template) => String(template.userType) === '0')
}

interface Danger {
  title: string
  measures: string
  /**
   * The id of the chosen way, undefined while none is chosen.
   */
  way?: string
}

function dangersOf(record: WorkingRecord): Danger[] {
  // proAndCollList goes before problemList. The row keys are looked up in this model, so it has to
  // be the one the rows were made from.
  const model = record.proAndCollList ?? record.problemList
  return problemDataSource(record).map((row) => {
    const { id, sortNo } = splitKey(row.key)
    // The sortNo alone can belong to several groups, so the group must also contain the item.
    // Without a match the title simply starts with the hyphen.
    const group = model!.parentGroupList.find(
      (instance) =>
        instance.sortNo === sortNo && instance.dataSourceObjs.some(({ key }) => String(key) === id),
    )
    const held = row.held!
    // The first field of an item holds its finding, which goes into the brackets, as in
    // “灶具-12【锈蚀】”.
    const answer = Utils.getTemplateShowData(model!.templatesMap[id].dataSource[0], held)
    return {
      title: `${group?.title ?? ''}-${row.title}【${answer}】`,
      measures: String(held.measures ?? '').replace(/<br>/g, '\n'),
      way: held.changedWay2?.[0]?.value,
    }
  })
}

/**
 * Numbers start at 1 with each call, so each group of dangers is counted for itself. Empty
 * measures take no line.
 */
const listed = (dangers: Danger[]) =>
  dangers.flatMap(({ title, measures }, at) => [
    line(`${at + 1}.${title}`),
    ...(measures ? [line(`  ${measures}`)] : []),
  ])

interface ChangeWay {
  dictId: Id
  dictName: string
}

function dangerLines(record: WorkingRecord, settings: Record<string, any>, ways: ChangeWay[]) {
  const dangers = dangersOf(record)
  // Without dangers a single remark is printed, and the empty list of ways keeps the safety notice
  // away.
  if (!dangers.length) return { lines: [line(settings.noProblemRemark || '无隐患')], used: [] as string[] }
  const first = String(settings.firstPrintChangeWay ?? '')
  // Sorts a copy, so the caller's list keeps its order. The preferred way comes first, the others
  // by rising id: with “2” preferred, 1, 2, 3 becomes 2, 1, 3. Ids that aren't numbers count as 0.
  const ordered = [...ways].sort(
    (a, b) =>
      Number(String(b.dictId) === first) - Number(String(a.dictId) === first) ||
      (Number(a.dictId) || 0) - (Number(b.dictId) || 0),
  )
  // Ids are compared as text, since one side may hold a number and the other a string. Ways that
  // no danger uses get no heading.
  const groups = ordered
    .map((way) => ({ way, found: dangers.filter((danger) => String(danger.way) === String(way.dictId)) }))
    .filter(({ found }) => found.length)
  // What no group has taken, because its way is missing or not in the list, is still printed at
  // the end, without a heading. The Set compares the danger objects themselves, so two with equal
  // texts aren't confused.
  const known = new Set(groups.flatMap(({ found }) => found))
  const others = dangers.filter((danger) => !known.has(danger))
  return {
    lines: [
      ...groups.flatMap(({ way, found }) => [line(`隐患（${way.dictName}）`), ...listed(found), line('')]),
      ...listed(others),
    ],
    used: groups.map(({ way }) => String(way.dictId)),
  }
}

export interface Printed {
  record: WorkingRecord
  kind: ReceiptKind
  template: PrintTemplate
  tenantFlag: TenantFlagMap
  ways: ChangeWay[]
  user: { userName?: string; jobNumber?: string; mobile?: string }
}

/** What the customer is left with on paper. */
export function receiptLines({ record, kind, template, tenantFlag, ways, user }: Printed): PrintLine[] {
  const settings = tenantFlag.recordPrintFlag ?? {}
  const isInspection = kind === Receipt.inspection
  // A record without an execution time gets the moment of printing.
  const time = record.execTime || formatTime(Date.now(), 'YYYY-MM-DD HH:mm:ss')
  const { lines: dangers, used } = dangerLines(record, settings, ways)
  // One matching way is enough; only ways that really have a danger on this receipt count.
  const warned = (settings.printSafetyNoticeChangeWays ?? []).some((way: unknown) =>
    used.includes(String(way)),
  )
  // A signature that isn't an object has no photo address and gives an empty text.
  const photoUrl = ULMBase.isObject(record.signature) ? String(record.signature.photoUrl ?? '') : ''
  const picture = settings.hideSignaturePicture && photoUrl.startsWith('http') && line(photoUrl, 'picture')
  // Chooses between two places for the picture, before the template's headers or after its
  // reminder, so it can't appear twice.
  const isBehind = !!settings.signaturePictureBehindReminder
  // The lines passed in are built before the condition is looked at, so their contents must cope
  // with missing values even when they aren't shown.
  const when = (isShown: unknown, ...shown: PrintLine[]) => (isShown ? shown : [])

  return [
    line(template.title, 'title'),
    line(`安检单号：${record.taskRecordId}`),
    ...when(
      isInspection,
      line(`用户号：${record.userNo ?? ''}`),
      line(`用户名：${record.userName ?? ''}`),
      line(`联系电话：${record.telephone ?? ''}`),
      line(`手机号：${record.mobile ?? ''}`),
    ),
    line(`地址：${record.addressDesc ?? ''}`),
    line(`安检员：${user.userName ?? ''}(${user.jobNumber ?? ''})`),
    ...when(isInspection, line(`安检日期：${time}`)),
    ...when(
      isInspection && flagOn(tenantFlag, 'appPrintShowLastSafecheckDate'),
      line(`上次安检日期：${record.lastSafecheckTime ?? ''}`),
    ),
    ...when(settings.appPrintShowSysUserMobile, line(`安检员电话：${user.mobile ?? ''}`)),
    ...when(!isInspection, line(`到访时间：${time}`)),
    line('', 'separator', 1),
    ...when(
      isInspection,
      line('安检结果', 'heading'),
      ...dangers,
      ...when(warned, line(template.safetyNotice, 'text', 1)),
      line('', 'separator', 1),
      line(`备注：${record.remark ?? ''}`, 'text', 1),
      ...(picture && !isBehind ? [picture] : []),
      line(''),
    ),
    ...when(template.headers, line(template.headers, 'text', 1)),
    ...when(template.kindlyReminder, line(template.kindlyReminder, 'text', 1)),
    ...(isInspection && picture && isBehind ? [picture] : []),
    ...when(isInspection && settings.custmuerSignature, line('客户签字', 'heading', 4)),
    ...when(isInspection && settings.sysUserSignature, line('安检员签字', 'heading', 4)),
    ...when(template.footers, line(template.footers, 'text', 2)),
    ...(settings.qrcodeList ?? []).flatMap(({ url, name }: { url: string; name: string }) => [
      line(url, 'code', 1),
      line(name, 'caption', 1),
    ]),
  ]
}
