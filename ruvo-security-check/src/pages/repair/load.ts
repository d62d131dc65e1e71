import { REQUEST_DROPPED, tellFailure, toast } from '#framework'
import { Locating, markText, takePosition, type PhotoPlace } from '#shared'
import { ask, flagOn } from '#ui'
import { defineComponent } from 'vue'
import { stepQuestion } from '../../record/stepping'
import { idsAfter } from '../../service/nextIds'
import { openRepair } from '../../service/repair'
import { backstage } from '../taskRecord/backstage'
import { repairDrafts } from './drafts'
import { isOffline, raw } from './state'

const WORDS = { who: '安检人', when: '安检时间' }
/** Filled in by the photo service. */
const SHOT = '__now__'
const NEXT = 1
const STATES: Record<string, number> = { unFinished: 1, finished: 2 }

/** Brings a household onto the screen, and the next one. */
export const repairLoad = defineComponent({
  mixins: [repairDrafts],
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
  ulmShow() {
    this.openHousehold()
  },
  beforeUnmount() {
    backstage(this).load++
    backstage(this).forgetPosition()
  },
  methods: {
    openHousehold() {
      this.loadData()
      this.loadMoreIds()
    },
    async loadData() {
      const behind = backstage(this)
      const number = ++behind.load
      const isCurrent = () => number === behind.load
      const endLoading = toast.loading()
      behind.forgetPosition()
      Object.assign(this, { problem: '', photoOtherData: {}, locationState: 0 })
      try {
        const opened = await openRepair({
          taskRecordId: this.taskRecordIdList[this.currentIndex],
          isInspect: this.isInspect,
          photoOtherData: this.photoOtherData,
          follow: (groups, record) => this.follow(groups, record, record.nextRectDate),
          before: this.item.taskRecordId ? this.item : undefined,
        })
        if (!isCurrent()) return
        const { record, groups, origin, last, loadedDate = '' } = opened
        Object.assign(this, {
          item: record,
          loadedDate,
          originModel: raw(origin),
          lastModel: raw(last),
          checkFlag: Number(!!last),
          isValidateList: groups.map(() => true),
          clock: { seconds: Number(record.costTime) || 0 },
          templatesObjs: groups,
        })
        this.followAnswers()
        this.locate()
        this.isTiming = this.isEditable && !this.isInspect
      } catch (failure) {
        if (!isCurrent()) return
        this.problem = (failure as Error).message
        if (failure !== REQUEST_DROPPED) tellFailure(failure)
      } finally {
        endLoading()
      }
    },
    locate() {
      const { tenantFlag, item, photoOtherData } = this
      if (flagOn(tenantFlag, 'photoAddMarkstaFlag')) {
        Object.assign(photoOtherData, { userNo: item.userNo, photoTime: SHOT })
      }
      const isPlaced = flagOn(tenantFlag, 'lngLatFlag')
      if (!isPlaced && !flagOn(tenantFlag, 'photoAddMarkstaByApp')) return
      backstage(this).forgetPosition = takePosition((place) => this.takePlace(place, isPlaced))
    },
    takePlace({ state, address, latitude = 0, longitude = 0 }: PhotoPlace, isPlaced: boolean) {
      const { photoOtherData, item } = this
      if (isPlaced) {
        this.locationState = state
        if (state !== Locating.running) Object.assign(photoOtherData, { latitude, longitude })
        if (state === Locating.found) Object.assign(item, { latitude, longitude })
      }
      const text =
        flagOn(this.tenantFlag, 'photoAddMarkstaByApp') && markText(WORDS, item.addressDesc, address)
      if (text) photoOtherData.watermark = text
    },
    /** Asks for further households as soon as the last one known is reached. */
    async loadMoreIds() {
      const {
        type = '',
        loadMore,
        total,
        searchParams,
        startNum: left,
      } = this.$route.params as Record<string, any>
      const { taskRecordIdList: ids } = this
      const isMore = String(loadMore) === 'true' && Number(total) > ids.length
      if (!isMore || this.hasNext || !(type === 'search' || STATES[type])) return
      const params = type === 'search' ? JSON.parse(searchParams || '{}') : { handleState: STATES[type] }
      const offline = isOffline()
      const known = this.nextStartNum < 0 ? Number(left ?? ids.length) : this.nextStartNum
      const startNum = offline ? known : Math.max(ids.length - this.sentIds.length, 0)
      try {
        const next = await idsAfter({ url: '/safecheck/mobile/problem/page', params }, { ids, startNum })
        this.taskRecordIdList.push(...next.found.filter((id) => !this.taskRecordIdList.includes(id)))
        if (offline) this.nextStartNum = next.startNum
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
  },
})
