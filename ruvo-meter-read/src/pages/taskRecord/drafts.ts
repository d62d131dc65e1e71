import { deleteDraft, formatTime, keepDraft, sameDraft, toast } from '#framework'
import { ask } from '#ui'
import { defineComponent } from 'vue'
import { TaskRecordCacheModel } from '../../models'
import type { MeterRecord } from '../../record/types'
import { readingHandOff } from './handOff'

const now = () => formatTime(Date.now(), 'YYYY-MM-DD HH:mm:ss')

/** Nothing that a reader types gets lost, whichever way he leaves it. */
export const readingDrafts = defineComponent({
  mixins: [readingHandOff],
  ulmKeep(): Promise<unknown> {
    return this.keepUnasked()
  },
  methods: {
    isSame(other?: object) {
      return !!other && sameDraft(TaskRecordCacheModel, this.item!, other)
    },
    endKeepTime() {
      this.isTiming = false
      if (this.item) this.item.costTime = this.clock.seconds
    },
    inTurn<T>(run: () => Promise<T>): Promise<T> {
      const turn = this.writing.then(run, run)
      this.writing = turn
      return turn
    },
    /**
     * Keeps what was typed as a draft, or deletes the draft when nothing of it is left. Answers whether the device
     * has taken it.
     */
    dealCache(): Promise<boolean> {
      const { reading } = this
      if (!reading || !this.isEditable) return Promise.resolve(true)
      const { item } = reading
      item.isValidate = this.isFormValid() && !this.isBalanceHalf
      item.costTime = this.clock.seconds
      return this.inTurn(async () => {
        // It may have been sent while this draft was waiting.
        if (reading.isSent) return true
        try {
          const { origin, last } = reading
          const stamp = (draft: TaskRecordCacheModel) => {
            for (const meter of draft.recordList as MeterRecord[]) meter.meterreadTime = now()
          }
          const kept = await keepDraft({ model: TaskRecordCacheModel, record: item, origin, last, stamp })
          reading.last = kept
          item.isCache = !!kept
          return true
        } catch (failure) {
          console.error(failure)
          return false
        }
      })
    },
    /** For what is to go out with the readings. */
    async keepAndTell(message: string) {
      if (await this.dealCache()) toast.success(message)
      else toast.fail('暂存失败')
    },
    async keepUnasked() {
      const { reading } = this
      const before = reading?.last
      await this.dealCache()
      if (reading?.last && reading.last !== before) reading.isKeptUnasked = true
    },
    /** Before the record is left. When the device doesn't take the draft, the reader decides. */
    async keepAndGo() {
      this.endKeepTime()
      return (await this.dealCache()) || ask({ message: '暂存失败，录入数据将丢失，是否继续' })
    },
    /** What the server has is no draft any more. */
    async forgetDraft() {
      const reading = this.reading!
      reading.isSent = true
      await this.inTurn(() => deleteDraft(TaskRecordCacheModel, reading.item)).catch(console.error)
      reading.last = undefined
      reading.item.isCache = false
    },
    leaveUnlessStaying() {
      if (!this.isOn('appAfterCommitStayOnCurrentPageFlag')) this.ulmBackPage()
    },
    async save() {
      if (!this.reading || !(await this.settleInput())) return
      this.checkFlag = 1
      const { origin, last, isKeptUnasked } = this.reading
      if (this.isSame(origin)) return toast.fail('您还未录入数据，无需暂存')
      const isKept = this.isSame(last) && !isKeptUnasked
      await this.sendOnce(async () => {
        this.endKeepTime()
        if (!(await this.dealCache())) throw new Error('暂存失败')
        this.reading!.isKeptUnasked = false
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
