import { tellFailure } from '#framework'
import { defineComponent } from 'vue'
import { isFlag } from '../record/entry'
import type { Id } from '../record/types'
import { idsAfter, type ListRequest } from '../service/nextIds'
import { isOffline } from '../state'

/** The households of the list that was left, for a screen that shows one after the other. */
export const neighbours = defineComponent({
  data: () => ({
    currentIndex: 0,
    taskRecordIdList: [] as Id[],
    /** Households that were sent from here: the server's list has moved up by them. */
    sentIds: [] as Id[],
    /** Where the list goes on without a network; -1 until it was asked. */
    nextStartNum: -1,
    loads: 0,
  }),
  ulmIgnore: () => ['loads'],
  computed: {
    hasPrevious(): boolean {
      return this.currentIndex > 0
    },
    hasNext(): boolean {
      return this.currentIndex < this.taskRecordIdList.length - 1
    },
  },
  ulmReady() {
    const { currentIndex, taskRecordIdList } = this.$route.params as Record<string, any>
    this.currentIndex = Number(currentIndex) || 0
    this.taskRecordIdList = [...(taskRecordIdList ?? [])]
  },
  beforeUnmount() {
    this.loads++
  },
  methods: {
    /** Answers whether the household that is loaded from now on is still the one that is wanted. */
    beginLoad() {
      const number = ++this.loads
      return () => number === this.loads
    },
    /** Asks for further households as soon as the last one known is reached. */
    async loadMoreIds(request?: ListRequest) {
      const { loadMore, total, startNum: left } = this.$route.params as Record<string, any>
      const { taskRecordIdList: ids } = this
      if (!request || !isFlag(loadMore) || Number(total) <= ids.length || this.hasNext) return
      const offline = isOffline()
      const known = this.nextStartNum < 0 ? Number(left ?? ids.length) : this.nextStartNum
      const startNum = offline ? known : Math.max(ids.length - this.sentIds.length, 0)
      try {
        const next = await idsAfter(request, { ids, startNum })
        // Two questions may have been on their way.
        this.taskRecordIdList.push(...next.found.filter((id) => !this.taskRecordIdList.includes(id)))
        if (offline) this.nextStartNum = next.startNum
      } catch (failure) {
        tellFailure(failure)
      }
    },
  },
})
