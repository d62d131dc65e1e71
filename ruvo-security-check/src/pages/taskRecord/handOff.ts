import {
  askServer,
  formatTime,
  isShown,
  tellFailure,
  toast,
  ulmic,
  ULMStorage,
  type ULMImageModel,
} from '#framework'
import { putSignature, REFUSED, SIGNED_IN, takeSignature, productCode } from '#shared'
import { flagOn, tell } from '#ui'
import { defineComponent } from 'vue'
import { Access } from '../../record/access'
import { keepForOldOrders, takeFromOldOrders } from './oldOrders'
import { recordState } from './state'

/** The old work orders keep a signature of their own. */
const OLD_ORDERS = productCode.oldWorkorder
const VISITORS = [productCode.meterRead, productCode.workorder]

const savedValue = (name: string) =>
  new Promise<any>((resolve) => ULMStorage.getSavedValue(name, (saved: unknown) => resolve(saved)))

const dayOf = (time?: string) => (time ? formatTime(time) : '')

/** A customer who is visited for several products signs once; and who works has clocked in. */
export const visitHandOff = defineComponent({
  mixins: [recordState],
  methods: {
    async putSignSession(isForced = false) {
      const { userNo, signature, signature__replace, otherSystemData } = this.item
      const productCode = otherSystemData?.productCode ?? ''
      if (isForced || VISITORS.includes(productCode)) {
        const key = SIGNED_IN.securityCheck
        await putSignature(userNo, { key, value: signature, type: signature__replace }).catch(console.error)
      } else if (productCode === OLD_ORDERS) {
        await keepForOldOrders(otherSystemData?.otherData?.relateId, signature).catch(console.error)
      }
    },
    async getSignSession() {
      const { item, tenantFlag } = this
      const { userNo, otherSystemData } = item
      const canTake = this.isCanDoTask === Access.edit
      if (otherSystemData?.productCode === OLD_ORDERS) {
        const photo = canTake && (await takeFromOldOrders(otherSystemData.otherData?.relateId))
        const isNew = photo && photo.photoUrl !== (item.signature as ULMImageModel | undefined)?.photoUrl
        if (isNew) Object.assign(item, { signature: photo, signature__replace: false })
        return
      }
      const noRefusal = flagOn(tenantFlag, 'closeRefuseSignatureFlag')
      const left = await takeSignature(userNo, {
        from: [SIGNED_IN.meterRead, SIGNED_IN.workorder],
        refuses: ({ value }) => !canTake || (noRefusal && value === REFUSED),
      })
      if (left) Object.assign(item, { signature: left.value, signature__replace: left.type })
    },
    /** Reminds an inspector who has not clocked in today. */
    async checkSign() {
      if (!flagOn(this.tenantFlag, 'mustSignFlag') || this.isOtherSys) return
      const today = formatTime()
      if (dayOf(await savedValue('lastSignIn')) === today) return
      try {
        const url = '/tolvar/user/sign/currentSignInfo'
        const { result } = await askServer<{ signDate?: string } | null>({ url, prefixName: 'tolvar' })
        if (result?.signDate) return ULMStorage.putSavedValue('lastSignIn', result.signDate)
      } catch (failure) {
        return tellFailure(failure)
      }
      if (ulmic.runtime.env.isDev) return toast.show('需签到')
      // The way back closes the notice, and is no way past it.
      while (isShown(this)) {
        if (!(await tell({ title: '请先签到', confirmButtonText: '去签到' }))) continue
        return this.ulmOpenPage({ name: 'COAttendance', params: { from: 'safecheck' } })
      }
    },
  },
})
