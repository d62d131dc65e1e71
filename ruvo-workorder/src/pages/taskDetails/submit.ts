import { toast, ULMPrint, type PrintLine } from '#framework'
import { ask, flagExtra, Utils, type TemplateField } from '#ui'
import { isOn, tenantFlags } from '../../state'
import { finishProblem } from '../../record/finishRules'
import { workedTime } from '../../record/workTime'
import { askOrder } from '../../service/order'
import { submitOrder } from '../../service/submit/steps'
import { fieldsOf } from './form'
import { drafts, type Visit } from './visit'

const printed = (lines: PrintLine[]) =>
  new Promise<void>((resolve, reject) =>
    ULMPrint.doPrintByBlueTooth(
      lines,
      () => resolve(),
      (message?: string) => reject(new Error(message || '蓝牙打印失败')),
    ),
  )

/** Prints the order's receipt; rejects with what the printer says. */
export async function print({ order: { id } }: Visit) {
  const { result } = await askOrder<PrintLine[] | null>('printWorkorder', id, { woId: id })
  if (result) await printed(result)
  if (result) toast.success('打印成功')
  else toast.show('暂无数据')
  return !!result
}

/** In ms; the tenant may want to know when the last photo of the visit was taken. */
function latestPhoto({ form }: Visit, fields: TemplateField[]) {
  if (!isOn('appWoSubmitCheckPhotoTimeFlag')) return undefined
  const collected: { photoList?: { time?: number }[] }[] = form.collectionInfo ?? []
  const times = collected.flatMap(({ photoList }) => (photoList ?? []).map(({ time }) => time ?? 0))
  const latest: number = Math.max(0, ...times)
  return fields.reduce((time, field) => Utils.getMaxPhotoTime(field, form, time), latest) || undefined
}

/** Why the order can't be ended in the way that was chosen, or the empty text. */
export function submitProblem(visit: Visit) {
  const [{ form }, fields] = [visit, fieldsOf(visit)]
  return finishProblem({ flags: tenantFlags(), fields, form, values: Utils.getTemplatesData(fields, form) })
}

/** Some orders end with a receipt. Answers whether the order may be left. */
async function endWithReceipt(visit: Visit, status: unknown) {
  if (!isOn('woPrintFlag')) return true
  const flags = tenantFlags()
  // A tenant that names no states prints from the order, which stays open.
  if (!flags.woPrintFlag.extra) return false
  const states: unknown[] = flagExtra(flags, 'woPrintFlag').status ?? []
  if (!states.map(String).includes(String(status))) return true
  const wantsPrint = await ask({ message: '是否打印', confirmButtonText: '是', cancelButtonText: '否' })
  return !wantsPrint || print(visit)
}

/** Sends an order that is done; `reload` shows what others have changed. Answers whether it may be left. */
export async function submit(visit: Visit, reload: () => Promise<unknown>) {
  const [{ order, form }, fields] = [visit, fieldsOf(visit)]
  const submission = {
    id: order.id,
    loaded: order,
    flags: tenantFlags(),
    fields,
    form,
    costTime: workedTime(form, visit.isCounting).seconds,
    maxPhotoTime: latestPhoto(visit, fields),
    keep: () => drafts.keep(visit),
    reload,
    values: Utils.getTemplatesData(fields, form),
    isSuspended: false,
  }
  if (!(await submitOrder(submission))) return false
  await drafts.forget(visit).catch(console.error)
  toast.success(submission.isSuspended ? '挂起成功' : '提交成功')
  return endWithReceipt(visit, submission.values.status)
}
