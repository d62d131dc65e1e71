import { toast } from '#framework'
import { ask, showFirstFault } from '#ui'
import { defineComponent, h } from 'vue'
import { doTaskRecordSubmit } from '../../service/submit'
import { readingLoad } from './loading'
import { commonFlags, drafts } from './reading'
import { move, Way, type Direction } from './steps'

/** Labels that end in one column. */
const LINES = [
  ['　　　表号：', 'meterNo'],
  ['　上次抄表：', 'lastMeterNum'],
  ['　本次抄表：', 'thisMeterNum'],
  ['　　使用量：', 'usedQuantity'],
]

const YES_NO = { confirmButtonText: '是', cancelButtonText: '否' }

/** Sends the readings in, once, and goes on from there. */
export const readingSubmit = defineComponent({
  mixins: [readingLoad],
  methods: {
    meterLines() {
      const lines = this.item!.recordList.flatMap((meter) =>
        LINES.map(([label, key]) => h('div', `${label}${meter[key] ?? ''}`)),
      )
      return h('div', { style: 'text-align: left' }, lines)
    },
    confirmMeterInfo() {
      if (!this.isOn('commitRecordConfirmFlag')) return true
      // The same message each time, so that a double tap asks once.
      return ask({ title: '抄表信息', message: this.meterLines, confirmButtonText: '提交' })
    },
    /** `goOn` moves to the next or previous customer in place of leaving. */
    async submit(goOn?: () => void, direction?: Direction) {
      // Who taps two buttons at once is asked again over a record that has gone out.
      if (!this.isEditable || !(await this.settleInput())) return
      this.checkFlag = 1
      if (this.isBalanceHalf) return toast.fail('请检查表余量信息')
      if (!this.isFormValid()) {
        toast.show('请检查必填信息！')
        return showFirstFault(this.$el)
      }
      if (!(await this.confirmMeterInfo())) return
      await this.sendOnce(async () => {
        await this.send()
        toast.success('提交成功')
        return () => void this.afterSubmit(goOn, direction)
      })
    },
    async send() {
      const { item, reading, tenantFlag } = this
      this.endKeepTime()
      item!.isValidate = true
      await drafts.send(reading!, async (keep) => {
        const given = { ...reading!, taskRecord: item!, tenantFlag, commonTenantFlag: commonFlags(), keep }
        await doTaskRecordSubmit(given)
        for (const meter of item!.recordList) Object.assign(meter, { editFlag: false, recordState: 1 })
        this.isSubmitted = true
      })
    },
    /** The customer who was sent in leaves the list, and the next one takes his place. */
    leaveEntry(direction: Direction) {
      const { list, index } = move(this.taskRecordIdList, this.currentIndex, direction, this.isSubmitted)
      Object.assign(this, { taskRecordIdList: list, currentIndex: index, isSubmitted: false })
    },
    /** Who comes back from the payment finds the next customer. */
    goOnBeforePaying(direction: Direction) {
      const isStaying = this.isOn('appAfterCommitStayOnCurrentPageFlag')
      if (!isStaying && !this.withinTaskOrder) this.leaveEntry(direction)
    },
    async afterSubmit(goOn?: () => void, direction: Direction = Way.next) {
      if (this.canPay && (await ask({ message: '是否去缴费', ...YES_NO }))) {
        this.goOnBeforePaying(direction)
        return this.openPayList()
      }
      if (goOn) return goOn()
      await this.putSignSession()
      this.leaveUnlessStaying()
    },
    /** The account as the screens for payments and receipts take it. */
    accountParams() {
      const { taskId, innerUserNo, userName, userNo, addressDesc, address } = this.item as any
      const { taskRecordId, accountBalance } = this.firstMeter!
      return {
        taskId,
        taskRecordId,
        innerUserNo,
        userInfo: { userName, userNo, address: addressDesc || address, accountBalance },
      }
    },
    openPayList() {
      this.ulmOpenPage({ name: 'MRPayList', params: this.accountParams() })
    },
  },
})
