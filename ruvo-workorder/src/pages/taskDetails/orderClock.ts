import { flagExtra, flagOn } from '#ui'
import { defineComponent } from 'vue'
import { workedTime } from '../../record/workTime'
import { askOrder, now } from '../../service/order'
import { orderPlace } from './orderPlace'

/** A second press so soon is the rest of the first. */
const PRESSED_AGAIN = 1000

/** How long somebody works on the order, as a mixin; where the tenant counts it, the form is open while it runs. */
export const orderClock = defineComponent({
  mixins: [orderPlace],
  data: () => ({ clock: { seconds: 0 }, isCounting: false, toggledAt: 0 }),
  computed: {
    countsTime(): boolean {
      return flagOn(this.tenantFlag, 'woExecuteTimeConsumFlag')
    },
    isEditable(): boolean {
      return this.isExecuting && (!this.countsTime || this.isCounting)
    },
  },
  methods: {
    showTime() {
      const { order, form, tenantFlag, clock } = this
      if (!order) return
      if (!this.isExecuting) {
        clock.seconds = Number(order.costTime ?? 0)
        return
      }
      const startsItself = flagExtra(tenantFlag, 'woExecuteTimeConsumFlag').isAutoStart === true
      const { isRunning, seconds } = workedTime(form, startsItself)
      this.isCounting = isRunning
      clock.seconds = seconds
      // Without a start of its own, the time would begin anew at every return.
      if (this.countsTime && isRunning && !form.startTime) form.manualStartTime ||= now()
    },
    toggleClock() {
      if (Date.now() - this.toggledAt < PRESSED_AGAIN) return
      this.toggledAt = Date.now()
      const { form } = this
      if (this.isCounting) form.costTimes = workedTime(form, true).seconds
      form.manualTimeFlag = !this.isCounting
      form.manualStartTime = form.manualTimeFlag ? now() : ''
      const more = { type: form.manualTimeFlag ? 1 : 2, timeStr: now() }
      askOrder('saveTimeKeepRecord', form.id, more).catch(() => {})
      this.showTime()
    },
  },
})
