import { ulmic } from '#framework'
import type { TemplateField } from '#ui'
import { defineComponent } from 'vue'
import { QUANTITIES } from './entryChecks'
import { readingMenu } from './menu'

const ANDROID = 1
const OPENING = 50
const CLOSING = 100

/** Which kind of field is being typed into. It changes a little late, so that going from field to field is none. */
export const readingFocus = defineComponent({
  mixins: [readingMenu],
  data: () => ({
    /** The keyboard leaves so little room that the customer is named above the form. */
    keyboardOpen: false,
    inputTimer: 0,
    keyboardTimer: 0,
  }),
  methods: {
    itemFocus({ enName }: TemplateField) {
      this.follow(true, enName)
    },
    itemBlur({ enName }: TemplateField) {
      this.follow(false, enName)
    },
    follow(hasFocus: boolean, enName: string) {
      const delay = hasFocus ? OPENING : CLOSING
      if (QUANTITIES.includes(enName)) {
        clearTimeout(this.inputTimer)
        this.inputTimer = window.setTimeout(() => (this.inputFocus = hasFocus), delay)
      }
      if (ulmic.const.clientType !== ANDROID || this.isOn('appCloseSuspendTopUserInfoFlag')) return
      clearTimeout(this.keyboardTimer)
      this.keyboardTimer = window.setTimeout(() => (this.keyboardOpen = hasFocus), delay)
    },
  },
})
