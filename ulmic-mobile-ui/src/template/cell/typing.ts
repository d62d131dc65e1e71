import type { Directive } from 'vue'
import { acceptNumber } from '../../components/quantity/acceptNumber'
import { TemplateFieldType, type TemplateField } from '../../types'
import { cutText, filterText } from '../input'

type TextElement = HTMLInputElement | HTMLTextAreaElement

/**
 * What a field takes of a typed text, and what its element goes on showing: blanks at the ends count only once
 * something follows them.
 */
export function readTyped(field: TemplateField, text: string): { value: string; shown: string } {
  const isNumber = field.type === TemplateFieldType.numberField
  const number = isNumber ? acceptNumber(text, field.decimalLength) : ''
  const shown = isNumber ? (field.unsigned ? number.replace('-', '') : number) : filterText(text)
  const whole = shown.trim()
  const value = cutText(whole, field.fieldLength, isNumber)
  return { value, shown: value === whole ? shown : value }
}

/** Takes what the field refuses out of the element too. The caret stays behind the same characters. */
export function tidy(element: TextElement, field: TemplateField) {
  const typed = element.value
  const { shown } = readTyped(field, typed)
  if (shown === typed) return
  const before = readTyped(field, typed.slice(0, element.selectionStart ?? typed.length)).shown
  element.value = shown
  element.setSelectionRange(before.length, before.length)
}

interface Bound {
  field: TemplateField
  value: unknown
}

/** Shows the value, unless the element's text already stands for it. */
export function showHeld(element: TextElement, { field, value }: Bound) {
  const text = String(value ?? '')
  if (element.value !== text && (!element.value || readTyped(field, element.value).value !== text))
    element.value = text
  // The copy from which a growing text area takes its height.
  if (field.autosize) element.parentElement!.dataset.text = element.value
}

/**
 * `v-typed="{ field, value }"`: shows the value as it is and leaves the element alone as long as its text stands
 * for the value. So nothing disturbs an input method, and a form is not changed by being looked at.
 */
export const typed: Directive<TextElement, Bound> = {
  mounted: (element, { value }) => showHeld(element, value),
  updated: (element, { value }) => showHeld(element, value),
}
