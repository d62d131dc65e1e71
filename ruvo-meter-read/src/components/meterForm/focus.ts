import { ulmic } from '#framework'
import { flagOn, type TemplateField } from '#ui'
import type { Reading } from '../../record/reading'
import { tenantFlags } from '../../state'
import { QUANTITIES } from './entryChecks'

const ANDROID = 1
const OPENING = 50
const CLOSING = 100

const timers = { input: 0, keyboard: 0 }

/** Notes which kind of field is being typed into, a little late: going from field to field is no change. */
export function followFocus(reading: Reading, { enName }: TemplateField, hasFocus: boolean) {
  const delay = hasFocus ? OPENING : CLOSING
  if (QUANTITIES.includes(enName)) {
    clearTimeout(timers.input)
    timers.input = window.setTimeout(() => (reading.isFigureTyped = hasFocus), delay)
  }
  if (ulmic.const.clientType !== ANDROID || flagOn(tenantFlags(), 'appCloseSuspendTopUserInfoFlag')) return
  clearTimeout(timers.keyboard)
  timers.keyboard = window.setTimeout(() => (reading.isKeyboardOpen = hasFocus), delay)
}
