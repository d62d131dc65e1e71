import { tellFailure } from '#framework'
import { defineComponent } from 'vue'
import { listEntry } from '../../record/key'
import type { Customer, CustomerEntry } from '../../record/types'
import { SECURITY_CHECK } from './handOff'
import { fetchMore, move, neighboursOf, newEntries, Way, type Direction, type ListParams } from './steps'

/** The steps of a form to the neighbours of its customer, in the list that it was opened from. */
export const stepping = defineComponent({
  data: () => ({
    taskRecordIdList: [] as CustomerEntry[],
    currentIndex: 0,
    /** Where the device's own list goes on. */
    startNum: 0,
    /** The customer on the form was sent in, and leaves the list with the next move. */
    isSubmitted: false,
    neighbours: {} as Awaited<ReturnType<typeof neighboursOf>>,
    isFetching: false,
  }),
  ulmIgnore: () => ['neighbours', 'isFetching'],
  computed: {
    params(): ListParams {
      return this.$route.params as ListParams
    },
    /** The server names the neighbours of each customer. */
    withinTaskOrder(): boolean {
      return this.params.type === 'withinTaskOrder'
    },
    hasPrevious(): boolean {
      return this.withinTaskOrder ? !!this.neighbours.upper : this.currentIndex > 0
    },
    hasNext(): boolean {
      const isLast = this.currentIndex >= this.taskRecordIdList.length - 1
      return this.withinTaskOrder ? !!this.neighbours.lower : !isLast
    },
  },
  ulmReady() {
    const { taskRecordIdList = [], currentIndex, startNum } = this.params
    this.taskRecordIdList = [...taskRecordIdList]
    this.currentIndex = Number(currentIndex) || 0
    this.startNum = Number(startNum) || 0
  },
  ulmShow() {
    // Customers who were sent in have left the list meanwhile.
    this.currentIndex = Math.max(0, Math.min(this.currentIndex, this.taskRecordIdList.length - 1))
  },
  methods: {
    /** How the server is asked for the customer. */
    recordAsked(): object {
      const { productCode, userNo } = this.params
      if (productCode === SECURITY_CHECK) return { userNo, innerUserNo: userNo, isCurrentPeriod: true }
      const entry = this.taskRecordIdList[this.currentIndex]
      const { taskId, innerUserNo, taskRecordIds } = entry
      return { taskId, userNo: entry.userNo, innerUserNo, taskRecordIds }
    },
    async findNeighbours(customer: Customer) {
      if (!this.withinTaskOrder) return this.neighbours
      return neighboursOf(customer, this.params).catch(() => this.neighbours)
    },
    /** Asks for further customers as soon as the last one known is reached. */
    async findMore() {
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
    /** The customer who was sent in leaves the list, and the next one takes his place. */
    leaveEntry(direction: Direction) {
      const { list, index } = move(this.taskRecordIdList, this.currentIndex, direction, this.isSubmitted)
      Object.assign(this, { taskRecordIdList: list, currentIndex: index, isSubmitted: false })
    },
    stepTo(direction: Direction) {
      const { upper, lower } = this.neighbours
      const neighbour = direction === Way.next ? lower : upper
      if (!this.withinTaskOrder || !neighbour) return this.leaveEntry(direction)
      Object.assign(this, { taskRecordIdList: [listEntry(neighbour)], currentIndex: 0, isSubmitted: false })
    },
  },
})
