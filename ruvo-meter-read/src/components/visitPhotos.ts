import { ulmic } from '#framework'
import { markText, takePosition } from '#shared'
import { flagOn } from '#ui'
import { defineComponent } from 'vue'

/** What is written onto the photos of a visit: who took them, when and where. */
export const visitPhotos = defineComponent({
  data: () => ({
    photoOtherData: {} as Record<string, any>,
    endLocating: undefined as (() => void) | undefined,
  }),
  ulmIgnore: () => ['endLocating'],
  beforeUnmount() {
    this.endLocating?.()
  },
  methods: {
    markPhotos(userNo: string, userAddress: string, when: string) {
      const flags = ulmic.store.state.meterreadnew.tenantFlag
      const isMarked = flagOn(flags, 'photoAddMarkstaFlag')
      const isWritten = flagOn(flags, 'photoAddMarkstaByAppFlag')
      if (isMarked) Object.assign(this.photoOtherData, { userNo, photoTime: '__now__' })
      if (!isMarked && !isWritten) return
      this.endLocating = takePosition(({ address, latitude, longitude }) => {
        if (isMarked && latitude !== undefined) Object.assign(this.photoOtherData, { latitude, longitude })
        const watermark = isWritten && markText({ who: '抄表人', when }, userAddress, address)
        if (watermark) this.photoOtherData.watermark = watermark
      })
    },
  },
})
