import {
  offerCollection,
  putSignature,
  SIGNED_IN,
  takeCollection,
  takeSignature,
  type CollectionRecord,
  productCode,
} from '#shared'
import { defineComponent } from 'vue'
import { readingState } from './state'

/** The security check's code: its record may have opened this form. */
export const SECURITY_CHECK = productCode.securityCheck

/** What other screens at the same door leave for this form, and it for them. */
export const readingHandOff = defineComponent({
  mixins: [readingState],
  methods: {
    /** Whoever signed here need not sign again for the security check. `always`: it is opened from here. */
    async putSignSession(always = false) {
      const { item, firstMeter } = this
      if (!item || !firstMeter || !(always || this.params.productCode === SECURITY_CHECK)) return
      const { signature, signature__replace: type } = firstMeter
      const handOff = { key: SIGNED_IN.meterRead, value: signature, type }
      await putSignature(item.innerUserNo, handOff).catch(console.error)
    },
    async getSignSession() {
      const { item, firstMeter, isEditable } = this
      const left = await takeSignature(item!.innerUserNo, {
        from: [SIGNED_IN.securityCheck],
        refuses: ({ value }) => !isEditable || value?.photoUrl === '',
      })
      if (left) Object.assign(firstMeter!, { signature: left.value, signature__replace: left.type })
    },
    async putCollectionInfo() {
      const { item, firstMeter, isEditable } = this
      if (!isEditable || !this.isOn('enableCommonCollectionFlag')) return
      await offerCollection(String(item!.taskRecordId), firstMeter!.collectionInfo as CollectionRecord[])
    },
    async getCollectionInfo() {
      const { item, firstMeter, isEditable } = this
      if (!isEditable || !this.isOn('enableCommonCollectionFlag')) return
      const collected = await takeCollection(String(item!.taskRecordId))
      if (!collected) return
      if (collected.value?.length) {
        firstMeter!.collectionInfo = collected.value
        item!.tenantId = collected.tenantId
      } else {
        delete firstMeter!.collectionInfo
        delete item!.tenantId
      }
    },
  },
})
