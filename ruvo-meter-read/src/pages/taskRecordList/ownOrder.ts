import { toast } from '#framework'
import { sortText } from '../../record/sorting'
import type { Customer, Id } from '../../record/types'
import { call } from '../../service/server'

const MOST_DECIMALS = 2

/** The place of each customer as his reader has typed it and not sent yet, by address code. */
export type Numbers = Record<string, string>

export const numberOf = (numbers: Numbers, { outAddrCode, sortNo }: Customer) =>
  numbers[outAddrCode ?? ''] ?? sortText(sortNo)

export function typeNumber(numbers: Numbers, { outAddrCode }: Customer, text: string) {
  if (!outAddrCode) return
  const [, decimals = ''] = text.split('.')
  const isNumber = text !== '' && !Number.isNaN(Number(text))
  if (text && !isNumber) toast.show('请输入正确的数值')
  const isLong = isNumber && decimals.length > MOST_DECIMALS
  if (isLong) toast.show('最多只能输入两位小数~')
  numbers[outAddrCode] = isLong ? Number(text).toFixed(MOST_DECIMALS) : text
}

/** What is sent of them; nothing when the reader has been told why not. */
export function numbersToSend(numbers: Numbers, customers: Customer[]) {
  const sent = customers.map((one) => ({ addrCode: one.outAddrCode, sortNo: numberOf(numbers, one) }))
  const isWrong = sent.some(({ sortNo }) => Number.isNaN(Number(sortNo)))
  if (sent.length && !isWrong) return sent
  return void toast.show(isWrong ? '请输入正确的数值' : '暂无可提交数据')
}

/** A customer who was dragged takes the place of another. */
export async function changePlace(taskId: Id, { taskRecordId }: Customer, { sortNo }: Customer) {
  const params = { taskId, taskRecordId: taskRecordId ?? '', sortNo: sortNo ?? 0 }
  const endLoading = toast.loading()
  await call('changeSort', params).catch(console.error)
  endLoading()
}
