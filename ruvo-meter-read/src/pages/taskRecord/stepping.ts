import { tellFailure } from '#framework'
import { ask, choose } from '#ui'
import { defineComponent } from 'vue'
import { listEntry } from '../../record/key'
import { leaveSignature } from './handOff'
import { callOff } from './reading'
import { fetchMore, newEntries, Way, type Direction } from './steps'
import { readingSubmit } from './submitting'
import { isBalanceHalf, isChanged, isFormValid } from './visit'

const names = ['上一户', '下一户']

/** While the position is looked for, and when it wasn't found. */
const locationTexts = ['', '[定位中]', '', '[定位失败]']

/** From one customer to the next, and away from the last. */
export const readingSteps = defineComponent({
  mixins: [readingSubmit],
  data: () => ({ isFetching: false }),
  computed: {
    hasPrevious(): boolean {
      return this.withinTaskOrder ? !!this.upperAndLowerInfo.upper : this.currentIndex > 0
    },
    hasNext(): boolean {
      const isLast = this.currentIndex >= this.taskRecordIdList.length - 1
      return this.withinTaskOrder ? !!this.upperAndLowerInfo.lower : !isLast
    },
    /** The row above the form. */
    stepRow(): { clock: { seconds: number }; [name: string]: any } {
      return {
        clock: this.reading!.clock,
        running: this.isTiming,
        locationText: locationTexts[this.reading!.locating],
        canStep: this.taskRecordIdList.length > 0,
        hasPrevious: this.hasPrevious,
        hasNext: this.hasNext,
        onStep: this.step,
      }
    },
  },
  ulmReady() {
    const { taskRecordIdList = [], currentIndex, startNum } = this.params
    this.taskRecordIdList = [...taskRecordIdList]
    this.currentIndex = Number(currentIndex) || 0
    this.startNum = Number(startNum) || 0
  },
  ulmShow() {
    const isAlone = !this.params.productCode
    if (isAlone && !this.taskRecordIdList.length) return this.ulmBackPage()
    // Customers who were sent in have left the list meanwhile.
    this.currentIndex = Math.max(0, Math.min(this.currentIndex, this.taskRecordIdList.length - 1))
    this.openCustomer()
  },
  methods: {
    openCustomer() {
      this.loadData()
      this.loadMoreTaskRecordId()
    },
    /** Asks for further customers as soon as the last one known is reached. */
    async loadMoreTaskRecordId() {
      const { params, taskRecordIdList: list, startNum } = this
      const isMore = String(params.loadMore) === 'true' && !this.withinTaskOrder
      if (!isMore || this.hasNext || this.isFetching) return
      this.isFetching = true
      try {
        const found = await fetchMore(params, list.length, startNum)
        this.startNum = found.startNum
        this.taskRecordIdList.push(...newEntries(this.taskRecordIdList, found.rows))
      } catch (failure) {
        tellFailure(failure)
      }
      this.isFetching = false
    },
    step(direction: number) {
      const isOpen = direction === Way.next ? this.hasNext : this.hasPrevious
      if (!isOpen || this.isSending || !this.isReady) return
      return this.dealData(direction as Direction)
    },
    /** Settles what was typed; the reader may decide to stay. */
    async dealData(direction: Direction) {
      if (!(await this.settleInput())) return
      const { reading } = this
      const goOn = () => {
        if (reading === this.reading) this.moveOn(direction)
      }
      if (!this.isEditable) return goOn()
      if (this.offline) return (await this.keepAndGo()) && goOn()
      const isSilent = this.isOn('appUpperLowerSwitchNotShowPromptFlag')
      const name = names[direction]
      if (!isChanged(reading!)) {
        const isAgreed = isSilent || (await ask({ message: `未录入数据，是否进入${name}` }))
        // An earlier draft whose entries were taken back must not be sent later.
        return isAgreed && (await this.keepAndGo()) && goOn()
      }
      if (isSilent) {
        const problem = isFormValid(reading!)
          ? isBalanceHalf(reading!) && '表余量信息不全'
          : '表单必填信息不全'
        if (!problem) return this.submit(goOn, direction)
        this.checkFlag = 1
        return (await ask({ message: `${problem}，是否继续` })) && (await this.keepAndGo()) && goOn()
      }
      const isSubmitted = await choose({ message: `即将进入${name}，是否提交数据` })
      if (isSubmitted) return this.submit(goOn, direction)
      return isSubmitted === false && (await this.keepAndGo()) && goOn()
    },
    moveOn(direction: Direction) {
      if (this.reading) callOff(this.reading)
      const { upper, lower } = this.upperAndLowerInfo
      const neighbour = direction === Way.next ? lower : upper
      if (this.withinTaskOrder && neighbour) {
        Object.assign(this, { taskRecordIdList: [listEntry(neighbour)], currentIndex: 0, isSubmitted: false })
      } else {
        this.leaveEntry(direction)
      }
      this.openCustomer()
    },
    async mayLeave() {
      if (this.isUnFocus) return false
      if (!this.isEditable || !this.isReady) return true
      await this.settleInput()
      if (!(await this.keepAndGo())) return false
      await leaveSignature(this.reading!, this.params.productCode)
      return true
    },
  },
})
