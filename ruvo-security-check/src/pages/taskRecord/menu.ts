/*
 * Builds the list of actions offered beside an inspection form and decides which of them fit the
 * visit. recordMenu reads the record, the tenant's flags and the connection once, writes every
 * possible action as a tuple led by its condition, and keeps those whose condition is truthy. Most
 * clicks lead to another screen through screen.leaveFor; the others print, open a popup or act on
 * the customer. Because the conditions are worked out when the menu is built, it has to be built
 * again after the record or the connection changes. canTurn answers a separate question for other
 * code: whether problems may be turned into work orders.
 */
import { ulmic } from '#framework'
import { offersSparePhone, productCode, showSparePhone } from '#shared'
import { flagExtra, flagOn, type TitleAction } from '#ui'
import { PRODUCT_CODE } from '../../forms/switches'
import { Access } from '../../record/access'
import { isFlag } from '../../record/entry'
import { Receipt } from '../../record/receipt'
import { isOffline, tenantFlags } from '../../state'
import { openAttachments } from './attachments'
import { pullBlack, refreshMeters, revoke } from './customerActions'
import { canPrint, print } from './printing'
import { askAboutSilentMeter, isMeterSilent } from './questions'
import type { RecordScreen } from './screen'
import { accessTo, isEditable, isFromHistory, type Inspection } from './visit'
import * as ways from './ways'

/**
 * The first element is tested for truthiness only, so a userNo or an undefined flag can stand
 * there as it is.
 */
type Entry = [isShown: unknown, text: string, icon: string, click: () => unknown]

/**
 * Needs the tenant's switch with device 1 or 9, a connection, a record that can only be read, and
 * a visit that was not opened from the history.
 */
export function canTurn(visit: Inspection) {
  const { onOff } = tenantFlags().problemTurnWorkDeviceAndEdition ?? {}
  const device = flagExtra(tenantFlags(), 'problemTurnWorkDeviceAndEdition').device
  const isOffered = !!onOff && (device === 1 || device === 9)
  return isOffered && !isOffline() && accessTo(visit) === Access.read && !isFromHistory(visit)
}

function canRevoke({ item, params }: Inspection) {
  // auditState may come as text or number, so '1' and 1 both count; scStatus is compared strictly
  // and has to be the number 1.
  const isWaiting = Number(item.auditState) === 1 && item.scStatus === 1 && !isFlag(params.isAbandoned)
  return isWaiting && !isOffline() && flagOn(tenantFlags(), 'taskRecordRevokable')
}

/** What can be done about a household beside its form. */
export function recordMenu(visit: Inspection, screen: RecordScreen): TitleAction[] {
  const { item } = visit
  const { userNo } = item
  const flags = tenantFlags()
  const isOn = (name: string) => flagOn(flags, name)
  const [isOpen, offline] = [isEditable(visit), isOffline()]
  const isMetByReader = item.otherSystemData?.productCode === productCode.meterRead
  const hasMaterials = isOpen && isOn('materialBindAndScanInspectFlag')
  // The empty object stands in for a missing setting, so that the notice entries are simply left
  // out.
  const papers = flags.recordPrintFlag ?? {}
  // The two notices are not offered on the pos platform, while the general receipt below is.
  const hasPapers = canPrint() && ulmic.runtime.env.platform !== 'pos'
  // Takes undefined as well, so a way that could not be made is passed on to leaveFor unchanged.
  const go = (way: ways.Way | undefined) => screen.leaveFor(way)

  // The click can rely on userNo, because an entry without one is filtered out before it becomes
  // an action.
  const phone: Entry = [
    userNo && offersSparePhone(PRODUCT_CODE),
    '备用电话',
    'phone-circle-o',
    () => showSparePhone(userNo!),
  ]
  // Open to records that can no longer be edited, and to editable ones once they were printed.
  const attachments: Entry = [
    isOn('attachmentsUploadFlag') && (!isOpen || item.isPrinted),
    '上传其他附件',
    'upgrade',
    () => openAttachments(visit, screen),
  ]
  const paper = (isShown: unknown, text: string, kind: (typeof Receipt)[keyof typeof Receipt]): Entry => [
    isShown,
    text,
    'printer',
    () => print(visit, screen, kind),
  ]
  // The order here is the order on the screen, since filtering keeps it.
  const entries: Entry[] = [
    phone,
    [isOn('showCreateWorkOrderBtn'), '创建工单', 'orders-o', () => go(ways.toNewOrder(visit))],
    paper(canPrint() && isOn('taskRecordAppPrintFlag'), offline ? '离线打印' : '打印', Receipt.inspection),
    paper(hasPapers && papers.appPrintVisitNotMeetFlagOpen, '到访不遇通知单打印', Receipt.notMet),
    paper(hasPapers && papers.appPrintRefusedFlagOpen, '拒绝入户通知单打印', Receipt.refused),
    [isOn('blackUserOperateFlag'), '拉黑', 'warning-o', () => pullBlack(visit, screen)],
    [
      isOn('meterReadConfig') && userNo && !isMetByReader,
      '抄表',
      'column',
      async () => go(await ways.toMeterReading(visit)),
    ],
    [isOn('insuranceFunctionFlag'), '保险', 'shield-o', () => go(ways.toSearch(visit, 'insure'))],
    [isOn('arrearsFunctionFlag'), '欠费', 'bill-o', () => go(ways.toSearch(visit, 'pay'))],
    [
      isOn('showUserPayRecordHistory') && userNo,
      '缴费历史',
      'balance-list-o',
      () => go(ways.toPayments(visit)),
    ],
    attachments,
    [isOn('flowMeterFlag'), '流量计登记', 'chart-trending-o', () => go(ways.toFlowmeters(visit))],
    [isOn('vqGasFlag'), '设备采集', 'apps-o', () => go(ways.toDevices(visit))],
    [isOn('qrUserSignBaseConfig'), '用户签名', 'qr', () => screen.openPopup('signingCode')],
    [isMeterSilent(visit), '远程表通讯', 'cluster-o', () => askAboutSilentMeter(visit, true)],
    [!offline && isOn('singleUserSync'), '更新表具', 'replay', () => refreshMeters(visit, screen)],
    [isOn('displanModifyInsurance'), '修改保险', 'edit', () => go(ways.toInsurances(visit))],
    [hasMaterials, '物料绑定', 'link-o', () => go(ways.toMaterials(visit, false))],
    [hasMaterials, '物料查验', 'scan', () => go(ways.toMaterials(visit, true))],
    [canRevoke(visit), '撤回', 'revoke', () => revoke(visit, screen)],
  ]
  // A visit from the history offers at most these two, and they still have to meet their own
  // conditions.
  const offered = isFromHistory(visit) ? [phone, attachments] : entries
  return offered
    .filter(([isShown]) => isShown)
    .map(([, text, icon, click]) => ({ text, icon, click: () => void click() }))
}
