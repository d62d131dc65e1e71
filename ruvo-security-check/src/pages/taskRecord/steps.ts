/*
 * Opens a household when the screen shows, moves to its neighbours and decides whether it may be
 * left. mayLeave answers true or false: a casual visit is given up on the server, another editable
 * record is kept as a draft first.
 */
import { tellFailure, toast, type Attempt } from '#framework'
import { ask } from '#ui'
import { defineComponent } from 'vue'
import { isOffline } from '../../components/household/list'
import { stepTo } from '../../components/household/moves'
import { Access } from '../../record/access'
import { listRequest } from '../../record/stepping'
import { cancelOneOff } from '../../service/oneOffRecord'
import { drafts } from './drafts'
import { recordLoad } from './load'

/** From one household to the next, and away from the last. */
export const recordSteps = defineComponent({
  mixins: [recordLoad],
  data: () => ({ cancellation: {} as Attempt }),
  ulmShow() {
    this.openHousehold()
  },
  methods: {
    openHousehold() {
      this.loadData()
      this.loadMoreIds(listRequest(this.params, isOffline()))
    },
    step(direction: number) {
      return stepTo(this, direction)
    },
    /** A visit outside any plan is there only as long as somebody works on it. */
    async giveUpCasual() {
      if (!(await ask({ message: '是否放弃安检' }))) return false
      const endLoading = toast.loading()
      try {
        // The server comes first: if it fails, editFlag and the draft stay and the answer is
        // false. The cancellation object lives in the component's data, so a second try passes the
        // same one.
        await cancelOneOff(this.item.taskRecordId!, this.cancellation)
        endLoading()
        this.item.editFlag = false
        await drafts.forget(this)
        return true
      } catch (failure) {
        endLoading()
        tellFailure(failure)
        return false
      }
    },
    async mayLeave() {
      // A record that is not loaded or not editable has nothing to keep, so it is left without a
      // question.
      if (!this.isReady || this.isCanDoTask !== Access.edit) return true
      if (this.params.type === 'noPlan') return this.giveUpCasual()
      if (!(await this.keepAndGo())) return false
      await this.putSignSession()
      return true
    },
  },
})
