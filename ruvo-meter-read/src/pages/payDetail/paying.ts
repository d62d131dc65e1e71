import { REQUEST_DROPPED, RequestFailure, tellFailure, toast, ulmic } from '#framework'
import { CASH } from '#shared'
import { ask, sendOnce } from '#ui'
import { defineComponent } from 'vue'
import { isMade, offeredMethods, PayState, type PayInfo } from '../../record/payment'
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
    /** A payment was begun here: who paid it is still to be thanked. */
    isAwaited: false,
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
  methods: {
    async loadData() {
      this.isFailed = false
      try {
        const detail = await payDetail(this.account)
        this.detail = detail ?? undefined
        if (detail) this.takeDetail(detail)
      } catch (failure) {
        const isNothing = (failure as RequestFailure).response?.responseCode === NOTHING_DUE
        this.isFailed = !this.detail && failure !== REQUEST_DROPPED
        if (!(isNothing && this.isCollection)) tellFailure(failure)
      }
    },
    takeDetail({ payState, payMoney, feesTotal, payType }: PayDetail) {
      if (Number(payState) === PayState.paid) {
        if (this.isAwaited) return void this.paid()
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
      const { payType, payMoney, detail } = this
      this.isAwaited = true
      try {
        const { payState, payInfo } = await requestPayment(this.account, payType, detail!.feesTotal, payMoney)
        const isSettled = payType === CASH && Number(payState) === PayState.paid
        if (!isMade(payInfo) || (Number(payState) > 1 && !isSettled)) return this.fail()
        if (isSettled) return this.paid()
        if (payType === IN_WECHAT) return this.goOnInWechat(payInfo)
        ;(this.$refs.order as InstanceType<typeof payOrder>).start({ ...payInfo, payType })
      } catch (failure) {
        // The server may have booked it all the same.
        await this.loadData()
        if (!this.isPaid) throw failure
      }
    },
    async goOnInWechat(payInfo: PayInfo) {
      let isDone = false
      try {
        isDone = await payInWechat(JSON.parse(payInfo.prepayCode))
      } catch (error) {
        console.error(error)
      }
      // The bill may follow later than the order: nobody is to pay it twice meanwhile.
      const order = { ...payInfo, payType: IN_WECHAT }
      const state = isDone ? await askPayState(order).catch(console.error) : undefined
      if (state === PayState.paid) return this.paid()
      await this.loadData()
      if (!this.isPaid && !isDone) toast.show('缴费失败，请重试')
    },
    fail() {
      toast.show('缴费失败，请重试')
      return this.loadData()
    },
    /** An order has ended, whoever has noticed it. */
    ended(state: number) {
      if (state === PayState.paid) return this.paid()
      toast.show('缴费已关闭，请重试')
      return this.loadData()
    },
    async paid() {
      if (this.isPaid) return
      Object.assign(this, { isPaid: true, isAwaited: false })
      toast.success('缴费成功')
      sendPaySuccessSms(this.account).catch(tellFailure)
      if (this.isCollection) return this.noteVisit()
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
      setTimeout(() => this.ulmBackPage(2), 1000)
    },
  },
})
