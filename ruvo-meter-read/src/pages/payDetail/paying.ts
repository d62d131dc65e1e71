import {
  afterToast,
  isShown,
  REQUEST_DROPPED,
  RequestFailure,
  tellFailure,
  toast,
  ulmic,
  ULMNet,
  type Attempt,
} from '#framework'
import { CASH, unsettledOrders, type PayOrder } from '#shared'
import { ask, type sendOnce } from '#ui'
import { defineComponent } from 'vue'
import { offeredMethods, orderOf, PayState } from '../../record/payment'
import type { Id, PayDetail } from '../../record/types'
import {
  billOrders,
  isSameBill,
  payDetail,
  recordVisit,
  requestPayment,
  sendPaySuccessSms,
  type Account,
  type BillOrder,
} from '../../service/payments'
import { tenantFlags } from '../../state'

const IN_WECHAT = '0101'
const NOTHING_DUE = '400002'
/** How long the reader sees that the visit is over, in ms. */
const GOODBYE = 1000

const amountOf = ({ payMoney, feesTotal }: PayDetail) =>
  payMoney === '' || payMoney == null ? feesTotal : payMoney

/** What a payment was asked for. */
const wishOf = ({ payType, payMoney }: { payType: string; payMoney: Id }) => `${payType} ${Number(payMoney)}`

/** Each screen's latest question for its bill. A payment that is begun makes the answer worthless, as a newer one does. */
const latest = new WeakMap<object, object>()

type Unsettled = Pick<InstanceType<typeof paying>, 'openOrder' | 'toldPaid'>

/** They go on when their customer is opened again, for whichever of his bills. */
const unsettled = unsettledOrders<Unsettled>('bill')

const payInWechat = (parameters: object) =>
  new Promise<boolean>((resolve) => {
    if (!ulmic.wx) return resolve(false)
    const end = (isPaid: boolean) => () => resolve(isPaid)
    ulmic.wx.chooseWXPay({ ...parameters, success: end(true), fail: end(false), cancel: end(false) })
  })

/** The screen is also a `sendOnce`. */
const sender = (screen: object) => screen as InstanceType<typeof sendOnce>

/** Takes a customer's money, once. */
export const paying = defineComponent({
  data: () => ({
    detail: undefined as PayDetail | undefined,
    isFailed: false,
    isNothingDue: false,
    payMoney: '' as Id,
    payType: '',
    /** What was seen to be paid stays so, whatever an older answer says. */
    isPaid: false,
    /** A payment was begun here, and its end isn't known: who paid it is still to be thanked. */
    isAwaited: false,
    /** What the last payment was asked for: whoever has changed it since is told that this was another. */
    wish: '',
    /** Its code is shown, also after a reload: the customer may be about to pay it. */
    openOrder: undefined as BillOrder | undefined,
    /** WeChat says that it is paid; the server has yet to say so. */
    toldPaid: undefined as BillOrder | undefined,
    /** He paid during a visit that is still to be recorded. */
    isVisitDue: false,
    visitAttempt: {} as Attempt,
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
  watch: {
    openOrder: 'noteUnsettled',
    toldPaid: 'noteUnsettled',
  },
  async ulmShow() {
    if (!this.openOrder && !this.toldPaid) await this.takeUnsettled()
    this.loadData()
    if (this.isVisitDue) sender(this).sendOnce(this.noteVisit)
    if (this.openOrder) this.showOrder()
  },
  methods: {
    async takeUnsettled() {
      const left = await unsettled.find(this.account.userNo)
      if (left) Object.assign(this, left, { isAwaited: this.isOwn(left.openOrder ?? left.toldPaid!) })
    },
    noteUnsettled() {
      const { openOrder, toldPaid } = this
      unsettled.keep(this.account.userNo, openOrder || toldPaid ? { openOrder, toldPaid } : undefined)
    },
    /** An order that was left behind may be for another bill of the same customer. */
    isOwn({ account }: BillOrder) {
      return isSameBill(account, this.account)
    },
    /** Whether the bill came. */
    async loadData(): Promise<boolean> {
      const question = {}
      latest.set(this, question)
      this.isFailed = false
      let failure: RequestFailure | undefined
      const detail = await payDetail(this.account).catch((reason) => void (failure = reason))
      if (latest.get(this) !== question) return false
      if (detail) await this.takeDetail(detail)
      else if (failure) this.tellMissing(failure)
      return !!detail
    },
    tellMissing(failure: RequestFailure) {
      this.isNothingDue = failure.response?.responseCode === NOTHING_DUE
      this.isFailed = !this.isNothingDue
      // Whoever has just paid would take it for the end of his payment.
      if (!this.isPaid && !(this.isNothingDue && this.isCollection && !this.detail)) tellFailure(failure)
    },
    async takeDetail(detail: PayDetail) {
      const before = this.detail
      this.detail = detail
      const { payState, payType } = detail
      if (Number(payState) === PayState.paid) {
        if (this.isAwaited) return this.paid()
        this.isPaid = true
        this.payType = payType || this.payType
      }
      // An amount that was typed stays until it is paid.
      if (this.isPaid || !before || this.payMoney === amountOf(before)) this.payMoney = amountOf(detail)
      const allowed = tenantFlags().payTypeList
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
      await sender(this).sendOnce(this.pay)
    },
    async pay() {
      const { payType, payMoney, detail, isAwaited, toldPaid } = this
      if (toldPaid) return this.confirmPaid(toldPaid)
      if (this.openOrder) return this.codePopup().close()
      // The payment before may have been booked without an answer.
      if (isAwaited && (!(await this.loadData()) || this.isPaid)) return
      latest.delete(this)
      Object.assign(this, { isAwaited: true, wish: wishOf(this) })
      try {
        const answer = await requestPayment(this.account, payType, detail!.feesTotal, payMoney)
        const made = orderOf(payType, answer)
        if (made === 'failed') {
          // A bill that is settled now was not paid here.
          this.isAwaited = isAwaited
          return this.fail()
        }
        if (made === 'paid') return this.paid()
        const order = { ...made, account: this.account }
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
    async goOnInWechat(order: BillOrder) {
      let isDone = false
      try {
        isDone = await payInWechat(JSON.parse(order.prepayCode))
      } catch (error) {
        console.error(error)
      }
      if (isDone) return this.confirmPaid(order)
      // One that was given up must not be paid beside the next one; what can't be closed may be paid already.
      const isClosed = await billOrders.close(order).catch(console.error)
      await this.fail()
      this.isAwaited = !isClosed && !this.isPaid
    },
    /** The bill may follow later than the order: nobody is to pay it twice meanwhile. */
    async confirmPaid(order: BillOrder) {
      this.toldPaid = order
      const state = await billOrders.ask(order).catch(console.error)
      if (state === PayState.paid) return this.paid(order)
      if (state === PayState.closed) {
        this.toldPaid = undefined
        return this.fail()
      }
      await this.loadData()
      if (!this.isPaid) toast.show(ULMNet.MessageNoNetWork)
    },
    async fail() {
      if (await this.loadData()) this.isAwaited = false
      if (!this.isPaid) toast.show('缴费失败，请重试')
    },
    codePopup() {
      return this.$refs.order as InstanceType<typeof PayOrder>
    },
    showOrder() {
      this.codePopup().start(this.openOrder!, true)
    },
    /** An order has ended, whoever has noticed it. */
    ended(state: number) {
      const order = this.openOrder
      this.openOrder = undefined
      if (state === PayState.paid) return this.paid(order)
      this.isAwaited = false
      toast.show('缴费已关闭，请重试')
      return this.loadData()
    },
    /** An order that can't be closed may be paid; its bill can know that first. */
    async checkBill() {
      const order = this.openOrder
      const bill = order && (await payDetail(order.account).catch(tellFailure))
      if (!bill || order !== this.openOrder) return
      if (Number(bill.payState) === PayState.paid) this.codePopup().end(PayState.paid)
      else toast.show('订单未能关闭，请稍后再试')
    },
    thank(account: Account) {
      sendPaySuccessSms(account).catch(({ message }) => {
        if (isShown(this)) toast.show(`缴费成功，短信发送失败：${message}`)
      })
    },
    async paid(order?: BillOrder) {
      if (order && !this.isOwn(order)) {
        this.toldPaid = undefined
        toast.success('另一账单缴费成功')
        this.thank(order.account)
        return void (await this.loadData())
      }
      if (this.isPaid) return
      const isVisitDue = this.isCollection
      const isOther = !!this.wish && this.wish !== wishOf(this)
      Object.assign(this, { isPaid: true, isAwaited: false, toldPaid: undefined, isVisitDue })
      if (isOther) toast.show('上次缴费已成功，之后的修改未提交，请核对')
      else toast.success('缴费成功')
      this.thank(this.account)
      const { isSending, sendOnce } = sender(this)
      if (this.isCollection) return isSending ? this.noteVisit() : sendOnce(this.noteVisit)
      await this.loadData()
    },
    /** The visit that led to the payment. It is lost only when the reader gives it up. */
    async noteVisit(): Promise<void> {
      const {
        userNo,
        collTaskId,
        collRecordId = '',
        collParams = {},
      } = this.$route.params as Record<string, any>
      try {
        await recordVisit({ userNo, collTaskId, collRecordId, collParams }, this.visitAttempt)
      } catch (failure) {
        if (failure === REQUEST_DROPPED) return
        const question = { message: (failure as Error).message, confirmButtonText: '重试' }
        if (await ask(question)) return this.noteVisit()
      }
      this.isVisitDue = false
      const leave = afterToast(this, () => this.ulmBackPage(2))
      await new Promise((resolve) => setTimeout(resolve, GOODBYE))
      leave()
    },
  },
})
