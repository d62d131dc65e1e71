/*
 * Loads the household at `currentIndex` and puts its record, form, origin and draft on the screen
 * in one assignment. Every load gets its own `isCurrent` check and drops its result or failure if
 * it has been overtaken. Only after the assignment do the rules run, the position is looked up and
 * the clock starts, since all three read the new state. The request for further ids is built from
 * the route and runs beside the load.
 */
import { REQUEST_DROPPED, tellFailure, toast } from '#framework'
import { Locating, type PhotoPlace } from '#shared'
import { defineComponent } from 'vue'
import { backstage } from '../../components/household/backstage'
import { raw } from '../../components/household/list'
import { stepTo } from '../../components/household/moves'
import { describePhotos } from '../../components/household/photoData'
import { openRepair } from '../../service/repair'
import { repairDrafts } from './drafts'

const STATES: Record<string, number> = { unFinished: 1, finished: 2 }

/** Brings a household onto the screen, and the next one. */
export const repairLoad = defineComponent({
  mixins: [repairDrafts],
  ulmShow() {
    this.openHousehold()
  },
  methods: {
    openHousehold() {
      this.loadData()
      this.loadMoreIds(this.listRequest())
    },
    async loadData() {
      const isCurrent = this.beginLoad()
      const endLoading = toast.loading()
      // `photoOtherData` is replaced before `openRepair` receives it, so nothing gathered for the
      // household before gets into the new one.
      Object.assign(this, { problem: '', photoOtherData: {}, locationState: 0 })
      try {
        const opened = await openRepair({
          taskRecordId: this.taskRecordIdList[this.currentIndex],
          isInspect: this.isInspect,
          photoOtherData: this.photoOtherData,
          // The date comes from the record itself, because `loadedDate` on the screen is only
          // assigned further down.
          follow: (groups, record) => this.follow(groups, record, record.nextRectDate),
          before: this.item.taskRecordId ? this.item : undefined,
        })
        if (!isCurrent()) return
        const { record, groups, origin, last, loadedDate = '' } = opened
        Object.assign(this, {
          item: record,
          loadedDate,
          origin: raw(origin),
          draft: raw(last),
          isSent: false,
          checkFlag: Number(!!last),
          clock: { seconds: Number(record.costTime) || 0 },
          templatesObjs: groups,
        })
        this.followAnswers()
        this.locate()
        // Has to come after the assignment, as `isEditable` depends on the new form and record.
        // Inspections are not timed.
        this.isTiming = this.isEditable && !this.isInspect
      } catch (failure) {
        if (!isCurrent()) return
        this.problem = (failure as Error).message
        // A dropped request still fills `problem`, but is not reported on top of that.
        if (failure !== REQUEST_DROPPED) tellFailure(failure)
      } finally {
        endLoading()
      }
    },
    locate() {
      const { tenantFlag, item, photoOtherData: photoData } = this
      const { userNo, addressDesc } = item
      // `item` was taken when the search began, so coordinates that arrive late are written to
      // that record and not to whichever is on the screen by then.
      const told = ({ state, latitude, longitude }: PhotoPlace) => {
        this.locationState = state
        if (state === Locating.found) Object.assign(item, { latitude, longitude })
      }
      const photos = { tenantFlag, photoData, userNo, addressDesc, told }
      backstage(this).forgetPosition = describePhotos(photos)
    },
    listRequest() {
      const { type = '', searchParams } = this.$route.params as Record<string, any>
      const url = '/safecheck/mobile/problem/page'
      if (type === 'search') return { url, params: JSON.parse(searchParams || '{}') }
      // A type of 'unFinished' asks for `handleState` 1 and 'finished' for 2. Any other type, or
      // none, gives undefined and so no request.
      return STATES[type] ? { url, params: { handleState: STATES[type] } } : undefined
    },
    step(direction: number) {
      return stepTo(this, direction)
    },
  },
})
