import { toast } from '#framework'
import { ask, showFirstFault } from '#ui'
import { defineComponent, h } from 'vue'
import { leaveSignature } from './handOff'
import { readingLoad } from './loading'
import { move, Way, type Direction } from './steps'
import { drafts, isBalanceHalf, isChanged, isFormValid, keep, keepUnasked, send } from './visit'

/** Labels that end in one column. */
const LINES = [
  ['　　　表号：', 'meterNo'],
  ['　上次抄表：', 'lastMeterNum'],
  ['　本次抄表：', 'thisMeterNum'],
  ['　　使用量：', 'usedQuantity'],
]

const YES_NO = { confirmButtonText: '是', cancelButtonText: '否' }

/** Keeps the readings, or sends them in, once, and goes on from there. */
export const readingSubmit = defineComponent({
  mixins: [readingLoad],
  ulmKeep(): Promise<unknown> | undefined {
    return this.reading && keepUnasked(this.reading)
  },
  methods: {
    /** Before the record is left. When the device doesn't take the draft, the reader decides. */
    async keepAndGo() {
      this.isTiming = false
      return (
        !this.reading || (await keep(this.reading)) || ask({ message: '暂存失败，录入数据将丢失，是否继续' })
      )
    },
    leaveUnlessStaying() {
      if (!this.isOn('appAfterCommitStayOnCurrentPageFlag')) this.ulmBackPage()
    },
    async save() {
      if (!this.reading || !(await this.settleInput())) return
      this.checkFlag = 1
      const { reading } = this
      if (!isChanged(reading)) return toast.fail('您还未录入数据，无需暂存')
      const isKept = drafts.isKnownKept(reading)
      await this.sendOnce(async () => {
        this.isTiming = false
        if (!(await keep(reading))) throw new Error('暂存失败')
        reading.isKeptUnasked = false
        await leaveSignature(reading, this.params.productCode)
        if (isKept) return this.leaveUnlessStaying()
        toast.success('暂存成功')
        return () => this.leaveUnlessStaying()
      })
    },
    /**
     * Lets the field that was just left do its work, and its questions be answered. Answers whether the tap that left
     * it may go on: not past a warning.
     */
    async settleInput() {
      const isJustLeft = this.isUnFocus
      // Not every phone has a tap on a button leave the field.
      if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
      await new Promise((resolve) => setTimeout(resolve))
      const isWarned = await this.questions
      return !(isJustLeft && isWarned)
    },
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
      const reading = this.reading!
      this.checkFlag = 1
      if (isBalanceHalf(reading)) return toast.fail('请检查表余量信息')
      if (!isFormValid(reading)) {
        toast.show('请检查必填信息！')
        return showFirstFault(this.$el)
      }
      if (!(await this.confirmMeterInfo())) return
      await this.sendOnce(async () => {
        this.isTiming = false
        await send(reading)
        this.isSubmitted = true
        toast.success('提交成功')
        return () => void this.afterSubmit(goOn, direction)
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
      await leaveSignature(this.reading!, this.params.productCode)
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
