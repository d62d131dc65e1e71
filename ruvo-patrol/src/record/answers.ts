import { TemplateFieldType } from '#ui'
import { InputType } from './inputTypes'
import { joinPhotos, splitPhotos } from './photos'
import type { TemplateItem } from './types'

const { multiPickerField, photoField, radioField, switchField, textareaField, textField, timeField } =
  TemplateFieldType

interface Conversion {
  /** The control that edits it. */
  type: number
  /** What the control is given for a stored text, before the form brings it into its own shape. */
  toForm?: (text: string) => unknown
  toText?: (value: any) => string
}

const text: Conversion = { type: textField }

/** How an answer is edited, stored and sent, by its input type. Each text that goes out comes back the same. */
const conversions: Record<number, Conversion> = {
  [InputType.text]: text,
  [InputType.pair]: text,
  [InputType.longText]: { type: textareaField },
  [InputType.state]: { type: switchField, toText: (option) => String(option?.value ?? '') },
  [InputType.oneOfTwo]: { type: radioField },
  [InputType.time]: { type: timeField },
  [InputType.several]: {
    type: multiPickerField,
    toForm: (words) => words.split('&&').join('|'),
    toText: (options) => (options ?? []).map(({ value }: { value: string }) => value).join('&&'),
  },
  [InputType.photos]: { type: photoField, toForm: splitPhotos, toText: joinPhotos },
}

export const conversionOf = ({ inputType }: TemplateItem) => conversions[inputType] ?? text

export const isPair = ({ inputCnt }: TemplateItem) => Number(inputCnt) === 2

/** Keys of the two inputs that make one answer. */
export const pairKeys = ({ nameEn }: TemplateItem) => [`${nameEn}&1`, `${nameEn}&2`] as const

/** What the form holds for a stored text. */
export function formValues(item: TemplateItem, stored: string): Record<string, unknown> {
  if (!isPair(item)) return { [item.nameEn]: conversionOf(item).toForm?.(stored) ?? stored }
  const [first, second] = pairKeys(item)
  // The remark behind the first "," may hold others.
  const at = stored.indexOf(',')
  return at < 0
    ? { [first]: stored, [second]: '' }
    : { [first]: stored.slice(0, at), [second]: stored.slice(at + 1) }
}

/** What is stored and sent for an answer. */
export function textOf(item: TemplateItem, values: Record<string, any>): string {
  if (isPair(item)) {
    const parts = pairKeys(item).map((key) => String(values[key] ?? '').trim())
    return parts.some(Boolean) ? parts.join(',') : ''
  }
  const value = values[item.nameEn]
  const { toText } = conversionOf(item)
  return toText ? toText(value) : String(value ?? '').trim()
}
