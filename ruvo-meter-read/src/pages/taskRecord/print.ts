/*
 * Fetches the lines of a customer's payment notice, shows their contents joined as text, and sends
 * the same lines to the Bluetooth printer once the reader confirms. It ends without printing when
 * there is no answer, no result or no consent.
 */
import { askServer, toast, ULMPrint, type PrintLine } from '#framework'
import { ask } from '#ui'
import type { Customer } from '../../record/types'
import { busy } from './busy'
import { PREFIX } from './reading'

/** Shows what the customer owes as it will be printed, and prints it. */
export async function printFeeInfo({ taskId, innerUserNo, userNo }: Customer) {
  const answer = await busy(() =>
    askServer<PrintLine[] | null>({
      url: '/meterread/mobile/record/getNoticePrintFeeInfo',
      prefixName: PREFIX,
      params: { taskId, printType: 1, innerUserNo, userNo },
    }),
  )
  if (!answer) return
  const { result: lines } = answer
  if (!lines) return toast.show('暂无数据')
  const message = lines.map(({ content }) => content).join('\n')
  if (!(await ask({ title: '缴费详情', message, messageAlign: 'left', confirmButtonText: '打印' }))) return
  // Printing reports back through the two callbacks, whose messages follow this loading sign.
  toast.loading()
  ULMPrint.doPrintByBlueTooth(
    lines,
    () => toast.success('打印成功'),
    (reason) => toast.fail(reason || '蓝牙打印失败'),
  )
}
