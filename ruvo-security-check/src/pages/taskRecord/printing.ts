/*
 * Prints receipts for an inspection, either from data laid out by the server or from lines built
 * on the device. print checks that the receipt fits the state of the visit and picks one of the
 * two ways; offerPrint proposes a matching receipt after sending and uses the server's way. Both
 * go through screen.sendOnce. The printer's callbacks are wrapped in promises, so a failed print
 * rejects and the steps after it, such as marking the record as printed, do not happen.
 */
import { toast, ulmic, ULMPrint, type PrintLine } from '#framework'
import { ask, flagOn } from '#ui'
import { Receipt, receiptLines, templateFor, type ReceiptKind } from '../../record/receipt'
import { call } from '../../service/server'
import { isOffline, tenantFlags } from '../../state'
import { openAttachments } from './attachments'
import { stopClock } from './keeping'
import type { RecordScreen } from './screen'
import { isEditable, stateOf, type Inspection } from './visit'

const NOT_MET = 5
const REFUSED = 6

const printed = (lines: PrintLine[]) =>
  new Promise<void>((resolve, reject) =>
    ULMPrint.doPrintByBlueTooth(
      lines,
      () => resolve(),
      (message) => reject(new Error(message || '蓝牙打印失败')),
    ),
  )

const printedByTerminal = (data: unknown) =>
  new Promise<void>((resolve, reject) =>
    ULMPrint.doPrint(
      data,
      () => resolve(),
      (message) => reject(new Error(message || '打印失败')),
    ),
  )

export function canPrint() {
  const { platform, isDev } = ulmic.runtime.env
  return platform === 'app' || platform === 'pos' || isDev
}

/**
 * Forced attachments follow only a print through Bluetooth; after the terminal's own print this is
 * just the success message.
 */
function tellPrinted(visit: Inspection, screen: RecordScreen, isOnPaper: boolean) {
  toast.success('打印成功')
  if (isOnPaper && flagOn(tenantFlags(), 'forceUploadAttachmentsAfterPrint'))
    openAttachments(visit, screen, true)
}

async function printFromServer(visit: Inspection, screen: RecordScreen, templateType: ReceiptKind) {
  const { taskRecordId } = visit.item
  const isTerminal = ulmic.runtime.env.platform === 'pos'
  // The terminal's request carries no templateType, so the chosen kind of receipt matters only for
  // Bluetooth.
  const { result } = isTerminal
    ? await call('print/taskRecord/pos', { taskRecordId })
    : await call('print/taskRecord/blueTooth', { taskRecordId, templateType })
  // Ends before the success message, so an empty answer does not ask for attachments either.
  if (!result) return toast.show('暂无数据')
  if (isTerminal) await printedByTerminal(result)
  else await printed(result)
  tellPrinted(visit, screen, !isTerminal)
}

async function printHere(visit: Inspection, screen: RecordScreen, kind: ReceiptKind) {
  const { item: record, reference } = visit
  const tenantFlag = tenantFlags()
  // A missing setting and an empty object are treated alike: there is nothing to lay a receipt out
  // with.
  if (!Object.keys(tenantFlag.recordPrintFlag ?? {}).length) return toast.show('未获取到离线打印配置')
  const template = templateFor(tenantFlag, kind, record.userType)
  if (!template) return toast.show('未获取到对应居民类型打印模板')
  const user = ulmic.store.state.tolvar.userInfo
  await printed(receiptLines({ record, kind, template, tenantFlag, ways: reference?.ways ?? [], user }))
  // Comes after the awaited print on purpose: if the printer fails, the record stays unprinted and
  // its clock goes on. A record that is no longer editable is left as it is.
  if (isEditable(visit)) {
    record.isPrinted = true
    stopClock(visit)
  }
  tellPrinted(visit, screen, true)
}

/** Prints a receipt for the customer, laid out by the server or, before a record is sent, here. */
export async function print(visit: Inspection, screen: RecordScreen, kind: ReceiptKind) {
  const state = stateOf(visit)
  if (kind === Receipt.notMet && state !== NOT_MET) return toast.show('非到访不遇用户不可打印')
  if (kind === Receipt.refused && state !== REFUSED) return toast.show('非拒绝入户用户不可打印')
  const isOpen = isEditable(visit)
  // An editable record has to be complete before it is printed; isComplete is asked before the
  // inspector has to confirm anything.
  if (isOpen && !screen.isComplete()) return
  // The server prints only what can no longer be edited, and only with a connection. An editable
  // record, or any record while offline, is printed from the device.
  if (!isOpen && !isOffline()) return screen.sendOnce(() => printFromServer(visit, screen, kind))
  // The question whether the inspection is finished is put only for an editable record that was
  // not printed before.
  const isDone = !isOpen || visit.item.isPrinted
  const question = { message: '请确认是否安检完成', confirmButtonText: '是', cancelButtonText: '否' }
  if (isDone || (await ask(question))) await screen.sendOnce(() => printHere(visit, screen, kind))
}

/** After a record was sent: the paper that belongs to how the visit ended. Answers whether the inspector stays for it. */
export async function offerPrint(visit: Inspection, screen: RecordScreen) {
  const settings = tenantFlags().recordPrintFlag ?? {}
  const state = stateOf(visit)
  const offers: [unknown, string, ReceiptKind][] = [
    [state === NOT_MET && settings.appPrintVisitNotMeetFlagOpen, '是否打印到访不遇单', Receipt.notMet],
    [state === REFUSED && settings.appPrintRefusedFlagOpen, '是否打印拒绝入门单', Receipt.refused],
    [flagOn(tenantFlags(), 'taskRecordAppPrintFlag'), '是否打印', Receipt.inspection],
  ]
  // The first fitting offer wins, so order matters. State 5 with its notice switched on offers
  // that notice; with it switched off, the general receipt is offered if its flag is on.
  const offer = offers.find(([isFitting]) => isFitting)
  if (!canPrint() || !offer) return false
  const [, message, kind] = offer
  if (!(await ask({ message, confirmButtonText: '是', cancelButtonText: '否' }))) return false
  // Not awaited: the answer is true as soon as printing has been started, whatever becomes of it.
  screen.sendOnce(() => printFromServer(visit, screen, kind))
  return true
}
