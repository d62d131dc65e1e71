import { askServer, deleteDraft, tellFailure, toast } from '#framework'
import { ask } from '#ui'
import { defineComponent } from 'vue'
import { TaskRecordCacheModel } from '../../models'
import { Access } from '../../record/access'
import { isFlag } from '../../record/entry'
import { stepQuestion } from '../../record/stepping'
import { nextIds } from '../../service/nextIds'
import { recordLoad } from './load'
import { isOffline } from './state'

const NEXT = 1

/** From one household to the next, and away from the last. */
export const recordSteps = defineComponent({
  mixins: [recordLoad],
  computed: {
    hasPrevious(): boolean {
      return this.currentIndex > 0
    },
    hasNext(): boolean {
      return this.currentIndex < this.taskRecordIdList.length - 1
    },
  },
  ulmReady() {
    const { currentIndex, taskRecordIdList } = this.params
    this.currentIndex = Number(currentIndex) || 0
    this.taskRecordIdList = [...(taskRecordIdList ?? [])]
  },
  ulmShow() {
    this.openHousehold()
  },
  methods: {
    openHousehold() {
      this.loadData()
      this.loadMoreTaskRecordId()
    },
    /** Asks for further households as soon as the last one known is reached. */
    async loadMoreTaskRecordId() {
      const { params, taskRecordIdList: ids } = this
      const isMore = isFlag(params.loadMore) && Number(params.total) > ids.length
      if (!isMore || this.hasNext) return
      const offline = isOffline()
      const known = this.nextStartNum < 0 ? Number(params.startNum ?? ids.length) : this.nextStartNum
      const startNum = offline ? known : Math.max(ids.length - this.sentIds.length, 0)
      try {
        const { found, startNum: next } = await nextIds(params, { ids, startNum, isOffline: offline })
        // Two questions may have been on their way.
        const fresh = found.filter((id) => !this.taskRecordIdList.includes(id))
        this.taskRecordIdList.push(...fresh)
        if (offline) this.nextStartNum = next
      } catch (failure) {
        tellFailure(failure)
      }
    },
    async step(direction: number) {
      if (this.isSending || !(direction === NEXT ? this.hasNext : this.hasPrevious)) return
      const from = this.item
      const goOn = () => {
        if (from !== this.item) return
        this.currentIndex += direction === NEXT ? 1 : -1
        this.resetData()
        this.openHousehold()
      }
      if (!this.isEditable) return goOn()
      if (!isOffline()) {
        const isChanged = this.differsFrom(this.originModel)
        const agreed = await ask({ message: stepQuestion(direction, isChanged) })
        if (isChanged ? agreed : !agreed) return isChanged ? this.submit(goOn) : undefined
      }
      if (await this.keepAndGo()) goOn()
    },
    /** A visit outside any plan is there only as long as somebody works on it. */
    async giveUpCasual() {
      if (!(await ask({ message: '是否放弃安检' }))) return false
      const endLoading = toast.loading()
      try {
        await askServer({
          url: '/safecheck/mobile/scatter/cancelRecord',
          params: { taskRecordId: this.item.taskRecordId },
          prefixName: 'safechecknew',
        })
        endLoading()
        await this.inTurn(() => deleteDraft(TaskRecordCacheModel, this.item))
        return true
      } catch (failure) {
        endLoading()
        tellFailure(failure)
        return false
      }
    },
    async mayLeave() {
      if (!this.isReady || this.isCanDoTask !== Access.edit) return true
      if (this.params.type === 'noPlan') return this.giveUpCasual()
      if (!(await this.keepAndGo())) return false
      await this.putSignSession()
      return true
    },
  },
})
