/*
 * Finds the worker's position and passes it on to whatever the tenant's flags ask for. `locate`
 * starts the search; its answer may renew the watermark in `photoData`, set the coordinates, fill
 * the address into the form and lead to `report`. `beforePhoto` decides whether a photo may be
 * taken and starts a search if no latitude is known yet.
 */
import { askServer, toast, ULMLocation } from '#framework'
import { Locating, markText, takePosition } from '#shared'
import { flagExtra, flagOn } from '#ui'
import { defineComponent } from 'vue'
import { orderRecord } from './orderRecord'

const WORDS = { who: '外勤员', when: '拍照时间' }

/** Ends the search for a position that nobody waits for any more. */
const searches = new WeakMap<object, () => void>()

/** Where the worker is, as a mixin: on his photos, with his order, and reported once. */
export const orderPlace = defineComponent({
  mixins: [orderRecord],
  data: () => ({
    latitude: '' as number | '',
    longitude: '' as number | '',
    isPlaceReported: false,
    /** Goes with every photo. */
    photoData: {} as Record<string, any>,
  }),
  beforeUnmount() {
    searches.get(this)?.()
  },
  methods: {
    locate() {
      const { tenantFlag: flags } = this
      const isSaved = flagOn(flags, 'appSaveLocationCoordinateFlag')
      const isMarked = flagOn(flags, 'woWaterMarkFlag')
      if (!isSaved && !isMarked && !flagExtra(flags, 'confirmSceneDetails').sceneXYCoordinates) return
      // One search at a time: the former one is ended before its entry in `searches` is replaced.
      searches.get(this)?.()
      const forget = takePosition(({ state, address, latitude, longitude }) => {
        // Stands before the check of `state`, so photos can get their watermark even where no
        // position was found.
        if (isMarked) this.mark(address)
        if (state !== Locating.found) return
        Object.assign(this, { latitude, longitude })
        if (!isSaved) return
        const { form } = this
        form.execLocationAddress = address
        // Longitude comes first: 121.5 and 31.2 give '121.5,31.2'.
        form.execLocationAddress_lnglat = `${longitude},${latitude}`
        this.report()
      })
      searches.set(this, forget)
    },
    mark(place: string) {
      const { order } = this
      const watermark = markText(WORDS, order?.addressDesc || order?.userAddress, place)
      if (watermark) this.photoData = { ...this.photoData, watermark }
    },
    report() {
      if (this.isPlaceReported) return
      // Set before the request, so a second answer sends nothing; a failed report is not repeated
      // either.
      this.isPlaceReported = true
      // The server's x is the latitude.
      const params = { xCoordinates: this.latitude, yCoordinates: this.longitude }
      const url = '/tolvar/geography/map/reportLocation'
      askServer({ url, prefixName: 'tolvar', params }).catch(() => {})
    },
    /** Some tenants want no photo from nowhere. */
    beforePhoto(answer: (agreed: boolean) => void) {
      // The search is not waited for: the photo is allowed at once, and the coordinates may come
      // later.
      const goOn = () => {
        if (!this.latitude) this.locate()
        answer(true)
      }
      if (this.latitude || !flagOn(this.tenantFlag, 'woExecutionLocationFlag')) return goOn()
      ULMLocation.locationAvailable(goOn, (message) => {
        toast.show(message)
        answer(false)
      })
    },
  },
})
