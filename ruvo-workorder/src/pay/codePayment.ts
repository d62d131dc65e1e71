import { askServer, toast } from '#framework'
import { startPayWait, type PayWait } from '#shared'
import { defineComponent } from 'vue'
import type { Id } from '../record/types'

const SECONDS = 70
const SUCCESS = 'SUCCESS'

interface FeeKey {
  workorderId: Id
  feeId: Id
}

async function isPaid({ workorderId, feeId }: FeeKey) {
  const url = '/mobile/workorder/queryPayResult'
  const { result } = await askServer({ url, params: { workorderId, feeId } })
  const isPaid = result?.resultCode === SUCCESS && result.tradePayState === SUCCESS
  return isPaid ? (true as const) : undefined
}

const waits = new WeakMap<object, PayWait>()

/** A fee that the customer pays with a code on the screen, as a mixin: `payByCode`, and `code`, `seconds`, `isShown`. */
export const codePayment = defineComponent({
  data: () => ({ isShown: false, code: '', seconds: SECONDS }),
  ulmIgnore: () => ['isShown'],
  beforeUnmount() {
    waits.get(this)?.stop()
  },
  methods: {
    /** The question before another charge: the customer may have paid after the wait was over. */
    async hasPaid(): Promise<boolean> {
      return !!(await waits.get(this)?.hasEnded())
    },
    async payByCode(fee: FeeKey & Record<string, unknown>, ended: () => void) {
      const { result } = await askServer({ url: '/mobile/workorder/pay', params: fee })
      if (result?.resultCode !== SUCCESS) throw new Error(result?.errDesc || '支付失败')
      Object.assign(this, { code: result.prepayCode, seconds: SECONDS, isShown: true })
      waits.get(this)?.stop()
      const wait = startPayWait<true>({
        seconds: SECONDS,
        ask: () => isPaid(fee),
        tick: (left) => (this.seconds = left),
        ended: () => {
          this.isShown = false
          ended()
        },
        late: () => {
          this.isShown = false
          toast.fail('刷码收费超时')
        },
      })
      waits.set(this, wait)
    },
    closeCode() {
      waits.get(this)?.pause()
      this.isShown = false
    },
  },
})
