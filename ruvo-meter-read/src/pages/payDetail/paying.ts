import {
  afterToast,
  keepInStack,
  REQUEST_DROPPED,
  RequestFailure,
  tellFailure,
  toast,
  ulmic,
  ULMNet,
} from '#framework'
import { CASH } from '#shared'
import { ask, sendOnce } from '#ui'
import { defineComponent } from 'vue'
import { offeredMethods, orderOf, PayState, type PayOrder } from '../../record/payment'
import type { Id, PayDetail } from '../../record/types'
import {
  askPayState,
  payDetail,
  recordVisit,
  requestPayment,
  sendPaySuccessSms,
  type Account,
} from '../../service/payments'
import type payOrder from './payOrder.vue'

const IN_WECHAT = '0101'
const NOTHING_DUE = '400002'

const payInWechat = (parameters: object) =>
  new Promise<boolean>((resolve) => {
    if (!ulmic.wx) return resolve(false)
    const end = (isPaid: boolean) => () => resolve(isPaid)
    ulmic.wx.chooseWXPay({ ...parameters, success: end(true), fail: end(false), cancel: end(false) })
  })

/** Takes a customer's money, once. */
export const paying = defineComponent({
  mixins: [sendOnce],
  data: () => ({
    detail: undefined as PayDetail | undefined,
    isFailed: false,
    payMoney: '' as Id,
    payType: '',
    /** What was seen to be paid stays so, whatever an older answer says. */
    isPaid: false,
    /** A payment was begun here, and its end isn't known: who paid it is still to be thanked. */
    isAwaited: false,
    /** Its code is shown, also after a reload: the customer may be about to pay it. */
    openOrder: undefined as PayOrder | undefined,
    /** WeChat says that it is paid; the server has yet to say so. */
    toldPaid: undefined as PayOrder | undefined,
    /** He paid during a visit that is still to be recorded. */
    isVisitDue: false,
  }),
  computed: {
    account(): Account {
      const { taskId = '', innerUserNo, userNo } = this.$route.params as Record<string, any>
      return { taskId, innerUserNo, userNo }
    },
    isCollection(): boolean {
      return String(this.$route.params.isCollection) === 'true'
    },
  },
  ulmShow() {
    this.loadData()
    if (this.isVisitDue) this.sendOnce(this.noteVisit)
    if (this.openOrder) this.showOrder()
  },
  /** A payment goes on where it was when the phone has reloaded the app in the background. */
  ulmKeep() {
    keepInStack()
  },
  methods: {
    /** Whether the bill came. */
    async loadData(): Promise<boolean> {
      this.isFailed = false
      try {
        const detail = await payDetail(this.account)
        this.detail = detail ?? undefined
        if (detail) await this.takeDetail(detail)
        return !!detail
      } catch (failure) {
        const isNothing = (failure as RequestFailure).response?.responseCode === NOTHING_DUE
        this.isFailed = !this.detail && failure !== REQUEST_DROPPED
        if (!(isNothing && this.isCollection && !this.detail)) tellFailure(failure)
        return false
      }
    },
    async takeDetail({ payState, payMoney, feesTotal, payType }: PayDetail) {
      if (Number(payState) === PayState.paid) {
        if (this.isAwaited) return this.paid()
        this.isPaid = true
      }
      this.payMoney = payMoney === '' || payMoney == null ? feesTotal : payMoney
      const allowed = ulmic.store.state.meterreadnew.tenantFlag.payTypeList
      this.payType ||= payType || offeredMethods(allowed, this.payMoney)[0]?.code || ''
    },
    checkPayMoneny() {
      const isEnough = Number(this.payMoney) >= Number(this.detail!.feesTotal)
      if (!isEnough) toast.show('充值金额不能小于应付金额')
      return isEnough
    },
    async paySubmit() {
      if (!this.payType) return toast.show('请选择支付方式')
      if (this.payMoney === '') return toast.show('请选择支付金额')
      if (!this.checkPayMoneny()) return
      if (this.payType === CASH && !(await ask({ message: '确定使用现金支付？' }))) return
      await this.sendOnce(this.pay)
    },
    async pay() {
      const { payType, payMoney, detail, isAwaited, toldPaid } = this
      if (toldPaid) return this.confirmPaid(toldPaid)
      // The payment before may have been booked without an answer.
      if (isAwaited && (!(await this.loadData()) || this.isPaid)) return
      this.isAwaited = true
      try {
        const answer = await requestPayment(this.account, payType, detail!.feesTotal, payMoney)
        const order = orderOf(payType, answer)
        if (order === 'failed') return this.fail()
        if (order === 'paid') return this.paid()
        if (payType === IN_WECHAT) return this.goOnInWechat(order)
        this.openOrder = order
        this.showOrder()
      } catch (failure) {
        // Without an answer it may be booked all the same; a refused one never is, whoever has paid elsewhere.
        const mayBeBooked = isAwaited || !(failure as RequestFailure).response
        this.isAwaited = mayBeBooked
        await this.loadData()
        if (!mayBeBooked || !this.isPaid) throw failure
      }
    },
    async goOnInWechat(order: PayOrder) {
      let isDone = false
      try {
        isDone = await payInWechat(JSON.parse(order.prepayCode))
      } catch (error) {
        console.error(error)
      }
      if (isDone) return this.confirmPaid(order)
      await this.loadData()
      if (!this.isPaid) toast.show('缴费失败，请重试')
    },
    /** The bill may follow later than the order: nobody is to pay it twice meanwhile. */
    async confirmPaid(order: PayOrder) {
      this.toldPaid = order
      const state = await askPayState(order).catch(console.error)
      if (state === PayState.paid) return this.paid()
      if (state === PayState.closed) {
        this.toldPaid = undefined
        return this.fail()
      }
      await this.loadData()
      if (!this.isPaid) toast.show(ULMNet.MessageNoNetWork)
    },
    async fail() {
      toast.show('缴费失败，请重试')
      if (await this.loadData()) this.isAwaited = false
    },
    showOrder() {
      ;(this.$refs.order as InstanceType<typeof payOrder>).start(this.openOrder!)
    },
    /** An order has ended, whoever has noticed it. */
    ended(state: number) {
      this.openOrder = undefined
      if (state === PayState.paid) return this.paid()
      this.isAwaited = false
      toast.show('缴费已关闭，请重试')
      return this.loadData()
    },
    async paid() {
      if (this.isPaid) return
      Object.assign(this, { isPaid: true, isAwaited: false, isVisitDue: this.isCollection })
      toast.success('缴费成功')
      sendPaySuccessSms(this.account).catch(tellFailure)
      if (this.isCollection) return this.isSending ? this.noteVisit() : this.sendOnce(this.noteVisit)
      await this.loadData()
    },
    /** The visit that led to the payment. It is lost only when the reader gives it up. */
    async noteVisit(): Promise<void> {
      const { collTaskId, collRecordId = '', collParams = {} } = this.$route.params as Record<string, any>
      try {
        await recordVisit({ collTaskId, collRecordId, collParams })
      } catch (failure) {
        if (failure === REQUEST_DROPPED) return
        const question = { message: (failure as Error).message, confirmButtonText: '重试' }
        if (await ask(question)) return this.noteVisit()
      }
      this.isVisitDue = false
      setTimeout(
        afterToast(this, () => this.ulmBackPage(2)),
        1000,
      )
    },
  },
})
