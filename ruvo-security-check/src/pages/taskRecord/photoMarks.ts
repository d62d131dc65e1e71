import { Locating, markText, takePosition, type PhotoPlace } from '#shared'
import { flagOn, tell } from '#ui'
import { defineComponent } from 'vue'
import { backstage } from '../../components/household/backstage'
import { SHOT, WORDS } from '../../components/household/photoData'
import { recordDrafts } from './drafts'

const RESPONSIBLE = '01'

/** Where the visit takes place, and what its photos carry. */
export const recordPhotos = defineComponent({
  mixins: [recordDrafts],
  data: () => ({ locationLoadingStatu: 0 }),
  ulmIgnore: () => ['locationLoadingStatu'],
  computed: {
    responsiblePhotoMarks(): string {
      const { onOff, extra } = this.tenantFlag.wetherAddResponsiblePhotosInRecord ?? {}
      return onOff && typeof extra === 'string' ? extra : ''
    },
    locationText(): string {
      if (this.locationLoadingStatu === Locating.running) return '[定位中]'
      return this.locationLoadingStatu === Locating.failed ? '[定位失败]' : ''
    },
  },
  methods: {
    /** Data for the photos of a record that is about to be loaded. */
    newPhotoData() {
      this.locationLoadingStatu = 0
      this.otherData = {}
      this.responsibleData = {}
    },
    initLocation() {
      const { tenantFlag, item, otherData, responsibleData, responsiblePhotoMarks } = this
      const isMarked = flagOn(tenantFlag, 'photoAddMarkstaFlag')
      if (isMarked) {
        Object.assign(otherData, { userNo: item.userNo, photoTime: SHOT })
        Object.assign(responsibleData, { userNo: item.userNo, photoTime: SHOT })
        if (responsiblePhotoMarks) responsibleData.photoSubType = RESPONSIBLE
      }
      const isPlaced = flagOn(tenantFlag, 'lngLatFlag')
      if (isPlaced || flagOn(tenantFlag, 'photoAddMarkstaByApp')) {
        backstage(this).forgetPosition = takePosition((place) => this.takePlace(place, isPlaced))
        return
      }
      otherData.optAddress = item.addressDesc
      if (!isMarked && responsiblePhotoMarks) responsibleData.watermark = responsiblePhotoMarks
    },
    takePlace({ state, address, latitude, longitude }: PhotoPlace, isPlaced: boolean) {
      if (isPlaced) this.locationLoadingStatu = state
      if (isPlaced && state === Locating.found) {
        for (const holder of [this.item, this.otherData, this.responsibleData]) {
          Object.assign(holder, { latitude, longitude })
        }
      }
      this.markPhotos(address)
    },
    markPhotos(address: string) {
      const { tenantFlag, responsiblePhotoMarks: marks, item } = this
      const isByApp = flagOn(tenantFlag, 'photoAddMarkstaByApp')
      const text = isByApp && markText(WORDS, item.addressDesc, address)
      if (text) {
        this.otherData.watermark = text
        this.responsibleData.watermark = marks ? `${marks}\n${text}` : text
      } else if (!isByApp && !flagOn(tenantFlag, 'photoAddMarkstaFlag')) {
        this.responsibleData.watermark = marks
      }
    },
    /** The phone may end the app while its camera is in front. */
    beforePhotograph(go: (agreed: boolean) => void) {
      go(true)
      this.keep()
    },
    async showPhotoMarkWordDialog(go: (agreed: boolean) => void) {
      const word = this.tenantFlag.photoMarkWord
      if (typeof word === 'string' && word) await tell({ message: word })
      this.beforePhotograph(go)
    },
  },
})
