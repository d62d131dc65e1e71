import { InputType, TURN_EVENT } from './inputTypes'
import type { TemplateItem } from './types'

const [BAD, GOOD] = ['red-text', 'pa-good']

/** An answer as it is read: its text, and how it looks. */
export function shownAnswer({ inputType, value = '', extraValue }: TemplateItem): {
  text: string
  look?: string
} {
  if (inputType === InputType.several) return { text: value.split('&&').join('、') }
  if (inputType !== InputType.state) return { text: value }
  const [bad, good] = extraValue ? extraValue.split('&&') : ['异常', '正常']
  const text = { 0: bad, 1: good }[value] ?? value
  if (!text) return { text }
  return { text, look: text === bad ? BAD : GOOD }
}

/** Items that only steer the form. */
export const isSeen = ({ nameEn }: TemplateItem) => nameEn !== TURN_EVENT
