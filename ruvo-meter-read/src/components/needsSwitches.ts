import { needFlags } from '#framework'
import { defineComponent } from 'vue'

/** For screens that a reload of the page may begin with: what the tenant has switched on is asked for again. */
export const needsSwitches = defineComponent({
  ulmShow() {
    needFlags('meterreadnew')
  },
})
