/*
 * Fetches an account's printable lines from the server, lets the reader confirm them where asked
 * to, and hands the same lines to the Bluetooth printer.
 */
import { tellFailure, toast, ULMPrint, type PrintLine } from '#framework'
import { ask } from '#ui'
import type { Account } from './payments'
import { call } from './server'

/** Prints what the server has written about an account; `isShown`: the reader sees it before. */
export async function printFee(name: string, { taskId, innerUserNo, userNo }: Account, isShown: boolean) {
  const endLoading = toast.loading()
  const params = { taskId, printType: 1, innerUserNo, userNo }
  const answer = await call<PrintLine[] | null>(`record/${name}`, params).catch(tellFailure)
  endLoading()
  if (!answer) return
  const { result: lines } = answer
  // Null and an empty list end here alike, before the question and the printer.
  if (!lines?.length) return toast.show('暂无数据')
  const message = lines.map(({ content }) => content).join('\n')
  const question = { title: '缴费详情', message, messageAlign: 'left' as const, confirmButtonText: '打印' }
  // With `isShown` false the `&&` stops before `ask`, so printing starts at once.
  if (isShown && !(await ask(question))) return
  toast.loading()
  ULMPrint.doPrintByBlueTooth(
    lines,
    () => toast.success('打印成功'),
    (reason) => toast.fail(reason || '蓝牙打印失败'),
  )
}
