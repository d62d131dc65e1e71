import { toast, ULMPrint, type PrintLine } from '#framework'
import { ask, flagExtra, flagOn, sendOnce, Utils } from '#ui'
import { defineComponent } from 'vue'
import { hasChanges } from '../../record/orderForm'
import { workedTime } from '../../record/workTime'
import { askOrder } from '../../service/order'
import { submitOrder } from '../../service/submit/steps'
import { drafts } from './orderRecord'
import { orderStart } from './orderStart'

const printed = (lines: PrintLine[]) =>
  new Promise<void>((resolve, reject) =>
    ULMPrint.doPrintByBlueTooth(
      lines,
      () => resolve(),
      (message?: string) => reject(new Error(message || '蓝牙打印失败')),
    ),
  )

/** How work on an order ends, as a mixin: put aside, or sent, with a receipt where the tenant prints one. */
export const orderSubmit = defineComponent({
  mixins: [orderStart, sendOnce],
  methods: {
    async save() {
      if (!hasChanges(this.rawFields, this.form, this.origin)) return toast.fail('请录入数据，暂存失败')
      await this.sendOnce(async () => {
        if (!(await this.keep())) throw new Error('暂存失败')
        toast.success('暂存成功')
        return () => this.ulmBackPage()
      })
    },
    /** In ms; the tenant may want to know when the last photo of the visit was taken. */
    latestPhoto() {
      const { fields, form } = this
      if (!flagOn(this.tenantFlag, 'appWoSubmitCheckPhotoTimeFlag')) return undefined
      const collected: { photoList?: { time?: number }[] }[] = form.collectionInfo ?? []
      const times = collected.flatMap(({ photoList }) => (photoList ?? []).map(({ time }) => time ?? 0))
      const latest: number = Math.max(0, ...times)
      return fields.reduce((time, field) => Utils.getMaxPhotoTime(field, form, time), latest) || undefined
    },
    /** For `sendOnce`. */
    async send() {
      const { order, tenantFlag: flags, fields, form } = this
      const submission = {
        id: order!.id,
        loaded: order!,
        flags,
        fields,
        form,
        costTime: workedTime(form, this.isCounting).seconds,
        maxPhotoTime: this.latestPhoto(),
        keep: () => this.keep(),
        reload: () => this.load(true),
        values: Utils.getTemplatesData(fields, form),
        isSuspended: false,
      }
      if (!(await submitOrder(submission))) return
      this.isSubmitted = true
      await drafts.forget(this).catch(console.error)
      toast.success(submission.isSuspended ? '挂起成功' : '提交成功')
      return this.afterSubmit(submission.values)
    },
    /** Some orders end with a receipt. */
    async afterSubmit({ status }: Record<string, any>) {
      const leave = () => this.ulmBackPage()
      const { tenantFlag } = this
      if (!flagOn(tenantFlag, 'woPrintFlag')) return leave
      // A tenant that names no states prints from the order, which stays open.
      if (!tenantFlag.woPrintFlag.extra) return undefined
      const states: unknown[] = flagExtra(tenantFlag, 'woPrintFlag').status ?? []
      if (!states.map(String).includes(String(status))) return leave
      const wantsPrint = await ask({ message: '是否打印', confirmButtonText: '是', cancelButtonText: '否' })
      return !wantsPrint || (await this.print()) ? leave : undefined
    },
    /** Prints the order's receipt; rejects with what the printer says. */
    async print() {
      const { id } = this.order!
      const { result } = await askOrder<PrintLine[] | null>('printWorkorder', id, { woId: id })
      if (result) await printed(result)
      if (result) toast.success('打印成功')
      else toast.show('暂无数据')
      return !!result
    },
  },
})
