import { toast } from '#framework'
import { ask } from '#ui'
import { defineComponent } from 'vue'
import { readingHandOff } from './handOff'
import { drafts } from './reading'

/** Nothing that a reader types gets lost, whichever way he leaves it. */
export const readingDrafts = defineComponent({
  mixins: [readingHandOff],
  ulmKeep(): Promise<unknown> {
    this.judge()
    return this.reading ? drafts.keepUnasked(this.reading) : Promise.resolve()
  },
  methods: {
    /** Notes in the record what lists tell of its draft. */
    judge() {
      if (!this.item || !this.isEditable) return
      this.item.isValidate = this.isFormValid() && !this.isBalanceHalf
      this.item.costTime = this.clock.seconds
    },
    endKeepTime() {
      this.isTiming = false
      if (this.item) this.item.costTime = this.clock.seconds
    },
    /** Answers whether the device has taken what was typed. */
    async dealCache() {
      this.judge()
      return !this.reading || drafts.keep(this.reading)
    },
    /** For what is to go out with the readings. */
    async keepAndTell(message: string) {
      if (await this.dealCache()) toast.success(message)
      else toast.fail('暂存失败')
    },
    /** Before the record is left. When the device doesn't take the draft, the reader decides. */
    async keepAndGo() {
      this.endKeepTime()
      return (await this.dealCache()) || ask({ message: '暂存失败，录入数据将丢失，是否继续' })
    },
    leaveUnlessStaying() {
      if (!this.isOn('appAfterCommitStayOnCurrentPageFlag')) this.ulmBackPage()
    },
    async save() {
      if (!this.reading || !(await this.settleInput())) return
      this.checkFlag = 1
      const { reading } = this
      if (!drafts.differs(reading, reading.origin)) return toast.fail('您还未录入数据，无需暂存')
      const isKept = drafts.isKnownKept(reading)
      await this.sendOnce(async () => {
        this.endKeepTime()
        if (!(await this.dealCache())) throw new Error('暂存失败')
        reading.isKeptUnasked = false
        await this.putSignSession()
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
  },
})
