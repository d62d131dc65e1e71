/**
 * Emoji and pictographs, by ranges: the browser's own class of emoji also holds the digits, "*" and "#".
 * Joiners and style marks go with the sign before them.
 */
const pictographs = new RegExp(
  [
    '[\\u{1F000}-\\u{1FBFF}][\\u200D\\uFE0F]*',
    '[0-9*#]\\uFE0F\\u20E3',
    '[0-9#]\\u20E3',
    '[\\u203C-\\u3299]\\uFE0F\\u200D?',
    '[\\u2122-\\u2B55\\u303D\\u3030\\u00A9\\u00AE]',
  ].join('|'),
  'gu',
)

export const filterText = (text: string): string => text.replace(pictographs, '')

/** A number's limit counts what stands before its point. */
export function cutText(text: string, fieldLength: number | undefined, isNumber = false): string {
  if (!fieldLength || fieldLength < 0 || text.length <= fieldLength) return text
  const point = isNumber ? text.indexOf('.') : -1
  if (point >= 0) return text.slice(0, Math.min(point, fieldLength)) + text.slice(point)
  return text.slice(0, fieldLength).replace(/[\uD800-\uDBFF]$/, '')
}

/**
 * A number field holds a number once it is left. A text that a number can't hold to the last digit stays
 * text: card and meter numbers are longer than that.
 */
export function holdNumber(value: string | number | null | undefined): string | number | null | undefined {
  if (typeof value !== 'string' || value.trim() === '') return value
  if (!/\d/.test(value)) return ''
  const number = Number(value)
  const digits = value.replace(/\D/g, '').replace(/^0+/, '')
  return digits.length <= 15 && Number.isFinite(number) && !String(number).includes('e') ? number : value
}
