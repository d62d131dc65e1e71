/*
 * Edits one material order and takes it through payment, or registers it without one. `charge`
 * uploads the photos and then calls `reconcile`, which compares the server's order with the
 * entered one and finishes, pays, or replaces it. `pay` starts the payment and, once that is
 * reported paid, goes back to `reconcile`, so the order handed to the parent at the end is the
 * server's. `item` is the shared working copy, and `order` is the same data in the form the record
 * keeps.
 */
import { toast, uploadPhotos } from '#framework'
import { chargeTypes, CASH, type PayOrder } from '#shared'
import { ask, flagExtra, sendOnce, type TemplateField, type TemplateOption, type TenantFlagMap } from '#ui'
import { defineComponent, type PropType } from 'vue'
import { getTaskRecordStuffTemplatesObjs } from '../../forms/stuffForm'
import { nextStep, PayState } from '../../record/stuffOrder'
import type { StuffOrder } from '../../record/types'
import type { WorkingRecord } from '../../record/workingRecord'
import { buildOrder, closeOrder, codeOrders, currentOrder, startPayment } from '../../service/stuffOrder'

/** The customer scans these. */
const SCANNED = ['0103', '0203', '0109', '0501', '0502', '0503', '0504', '0505', '0506']

/**
 * The form works with a list of options where the record holds a single code; `data` converts one
 * way and `order` the other.
 */
type Edited = Omit<StuffOrder, 'payType'> & { payType?: TemplateOption[] }

/**
 * States without an entry here are told as a failed payment by `tellEnd`.
 */
const ENDS: Record<number, string> = { [PayState.closed]: '订单已关闭', [PayState.refunded]: '订单已退款' }

/**
 * A code without a known name is shown as the code itself.
 */
const optionOf = (code: string): TemplateOption => ({ label: chargeTypes[code] ?? code, value: code })

/** Pays an order, from the question what the server holds to the end of the payment. */
export const stuffCharging = defineComponent({
  mixins: [sendOnce],
  props: {
    show: { type: Boolean, default: false },
    value: { type: Object as PropType<StuffOrder>, required: true },
    record: { type: Object as PropType<WorkingRecord>, required: true },
    tenantFlag: { type: Object as PropType<TenantFlagMap>, required: true },
    payTypeList: { type: Array as PropType<string[]>, default: () => [] },
    photoCountsObj: { type: Object as PropType<Record<string, number>>, default: () => ({}) },
    /** Goes along with photos. */
    otherData: { type: Object as PropType<Record<string, any>>, default: () => ({}) },
    isOpen: { type: Boolean, default: false },
    /** Paid in advance for a work order. */
    isTurn: { type: Boolean, default: false },
  },
  emits: {
    returnData: (_order: StuffOrder) => true,
    /** `all`: the list underneath closes as well. */
    closePop: (_all: boolean) => true,
  },
  data() {
    // `payType` can arrive as a code or already as a list of options. The code '0103' becomes a
    // list with one option, a list stays as it is, and an empty value gives an empty list.
    const { payType } = this.value
    const chosen: unknown = payType
    return {
      item: {
        ...this.value,
        photoList: this.value.photoList ?? [],
        payType: Array.isArray(chosen) ? chosen : payType ? [optionOf(payType)] : [],
      } as Edited,
    }
  },
  computed: {
    // An advance payment for a work order can be paid whatever the tenant's flag says.
    canPay(): boolean {
      return this.isTurn || !!flagExtra(this.tenantFlag, 'safecheckMaterialFlowFlag').payFlag
    },
    isPaid(): boolean {
      return Number(this.item.payState) === PayState.paid
    },
    canEdit(): boolean {
      return this.isOpen && !this.isPaid
    },
    groups(): TemplateField[][] {
      // A paid order offers the whole set of charge types, so its method still has a label when
      // the tenant no longer lists it.
      const codes = this.isPaid ? Object.keys(chargeTypes) : this.payTypeList
      const { proof, payment } = getTaskRecordStuffTemplatesObjs(this.tenantFlag, {
        commonTenantFlag: this.$store.state.tolvar.tenantFlag,
        payTypes: codes.map(optionOf),
        photoCountsObj: this.photoCountsObj,
        otherData: this.otherData,
      })
      return this.canPay ? [proof, payment] : [proof]
    },
    // Empty when nothing is chosen, which `charge` relies on to refuse.
    payCode(): string {
      return String(this.item.payType?.[0]?.value ?? '')
    },
    /** As the record keeps it. */
    order(): StuffOrder {
      return { ...this.item, payType: this.payCode }
    },
  },
  watch: {
    /** The way back closes without a word: what was entered is the record's at once. */
    order: {
      handler(order: StuffOrder) {
        // Once paid, `item` no longer flows back through this watcher; the payment methods emit
        // the order themselves.
        if (this.canEdit) this.$emit('returnData', order)
      },
      deep: true,
    },
  },
  methods: {
    async sendPhotos() {
      // What comes back are the photos that failed. Throwing here stops the steps that follow, so
      // no order is built while a photo is missing.
      const left = await uploadPhotos(this.item.photoList ?? [], { prefixName: 'safechecknew' })
      if (left.length) throw new Error('图片上传失败，请检查网络')
    },
    async charge() {
      if (!this.payTypeList.length) return toast.show('支付相关信息未配置！请联系客服人员配置')
      if (!this.payCode) return toast.show('请选择支付方式')
      // The question comes before `sendOnce`, so declining it leaves nothing begun.
      if (this.payCode === CASH && !(await ask({ message: '确定使用现金支付？' }))) return
      await this.sendOnce(async () => {
        await this.sendPhotos()
        await this.reconcile(true)
      })
    },
    /** Nobody pays twice: what the server holds decides what is paid. */
    async reconcile(isAsked: boolean): Promise<void> {
      const { taskRecordId } = this.record
      // Asked anew on each call, since the order may have been paid or changed on the server since
      // the last look.
      const server = (await currentOrder(taskRecordId!, this.isTurn)) || undefined
      const step = nextStep(server, this.order)
      if (step === 'done') {
        if (isAsked) toast.show('已有成功支付材料订单')
        return this.takePaid(server!)
      }
      if (step === 'pay') return this.pay(server!.stuffOrderId)
      // The old order is closed before a new one is built. If closing fails, the exception keeps a
      // second order from being made.
      if (step === 'replace') await closeOrder(server!.transactionId)
      await this.pay(await buildOrder(taskRecordId!, this.order, this.isTurn))
    },
    takePaid(order: StuffOrder) {
      // The order goes out before the closing event, so the parent has the data when the popup and
      // the list beneath it close. `checkin` ends here too, without a payment.
      this.$emit('returnData', order)
      this.$emit('closePop', true)
    },
    async pay(stuffOrderId: StuffOrder['stuffOrderId']): Promise<void> {
      // The id is put into `item` before the payment starts, so that `order` carries it even if
      // starting fails.
      this.item.stuffOrderId = stuffOrderId
      const { payState, payInfo } = await startPayment(this.payCode, stuffOrderId)
      // The empty defaults give both codes a value when `payInfo` is missing or lacks them.
      const order = { transactionId: '', prepayCode: '', ...payInfo }
      Object.assign(this.item, { payState, transactionId: order.transactionId })
      this.$emit('returnData', this.order)
      if (payState === PayState.paid) {
        toast.success('支付成功！')
        return this.reconcile(false)
      }
      // The scanned methods leave here without reconciling; `ended` does that when it is given a
      // paid state.
      if (SCANNED.includes(this.payCode)) {
        return (this.$refs.order as InstanceType<typeof PayOrder>).start(order, true)
      }
      // A failure while waiting is logged and leaves `end` undefined, so nothing is told and the
      // payment state stays as it was.
      const end = await codeOrders.ask(order).catch(console.error)
      if (end && this.tellEnd(end)) await this.reconcile(false)
    },
    /** Whether it is paid. */
    tellEnd(state: number) {
      // Must be set first: `isPaid` is computed from it and decides both the message and the
      // result.
      this.item.payState = state
      if (this.isPaid) toast.success('支付成功')
      else toast.fail(ENDS[state] ?? '支付失败')
      return this.isPaid
    },
    ended(state: number) {
      // Opens its own `sendOnce`, whereas the calls to `reconcile` inside `pay` already run within
      // the one that `charge` opened.
      if (this.tellEnd(state)) this.sendOnce(() => this.reconcile(false))
    },
    checkin() {
      return this.sendOnce(async () => {
        await this.sendPhotos()
        const { taskRecordId } = this.record
        // The new id has to be in `item` before `this.order` is read below, or the parent would
        // get the order without it.
        this.item.stuffOrderId = await buildOrder(taskRecordId!, this.order, this.isTurn)
        toast.success('材料登记成功')
        this.takePaid(this.order)
      })
    },
    close() {
      this.$emit('returnData', this.order)
      this.$emit('closePop', false)
    },
  },
})
