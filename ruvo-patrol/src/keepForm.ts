import { keepInStack } from '#framework'
import { defineComponent } from 'vue'

/** A form that goes on where it was when the phone has reloaded the app in the background, as a mixin. */
export const keepForm = defineComponent({
  ulmKeep() {
    keepInStack()
  },
})
