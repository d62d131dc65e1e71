import { askServer, tellFailure, toast, ULMPrint, type PrintLine } from '#framework'
import { ask } from '#ui'
import { PREFIX } from '../state'
import type { Account } from './payments'

/** Prints what the server has written about an account; `isShown`: the reader sees it before. */
export async function printFee(name: string, { taskId, innerUserNo, userNo }: Account, isShown: boolean) {
  const endLoading = toast.loading()
  const url = `/meterread/mobile/record/${name}`
  const params = { taskId, printType: 1, innerUserNo, userNo }
  const answer = await askServer<PrintLine[] | null>({ url, prefixName: PREFIX, params }).catch(tellFailure)
  endLoading()
  if (!answer) return
  const { result: lines } = answer
  if (!lines?.length) return toast.show('暂无数据')
  const message = lines.map(({ content }) => content).join('\n')
  const question = { title: '缴费详情', message, messageAlign: 'left' as const, confirmButtonText: '打印' }
  if (isShown && !(await ask(question))) return
  toast.loading()
  ULMPrint.doPrintByBlueTooth(
    lines,
    () => toast.success('打印成功'),
    (reason) => toast.fail(reason || '蓝牙打印失败'),
  )
}
