/** A figure as forms and servers give it; what is empty counts as 0. */
export type Figure = number | string | null | undefined

/** `digits` shifted right by `places`. */
interface Exact {
  digits: bigint
  places: number
}

const WRITTEN = /^([+-]?)(\d*)\.?(\d*)(?:e([+-]?\d+))?$/i

function read(figure: Figure): Exact | undefined {
  const text = String(figure ?? '').trim()
  const [, sign, whole, fraction, exponent = 0] = WRITTEN.exec(text) ?? []
  if (whole === undefined || (text && !whole && !fraction)) return undefined
  const digits = BigInt(`${whole}${fraction}` || 0)
  const places = fraction.length - Number(exponent)
  return shift({ digits: sign === '-' ? -digits : digits, places }, Math.max(places, 0))
}

/** The same value with more places. */
const shift = ({ digits, places }: Exact, wanted: number): Exact => ({
  digits: digits * 10n ** BigInt(wanted - places),
  places: wanted,
})

function write({ digits, places }: Exact) {
  const text = String(digits < 0n ? -digits : digits).padStart(places + 1, '0')
  const point = text.length - places
  return `${digits < 0n ? '-' : ''}${text.slice(0, point)}${places ? `.${text.slice(point)}` : ''}`
}

function combine(figures: Figure[], join: (a: Exact, b: Exact) => Exact) {
  const exact = figures.map(read)
  if (!exact.every((value) => value !== undefined)) return NaN
  return exact.length ? Number(write(exact.reduce(join))) : 0
}

const add = (a: Exact, b: Exact): Exact => {
  const places = Math.max(a.places, b.places)
  return { digits: shift(a, places).digits + shift(b, places).digits, places }
}

const multiply = (a: Exact, b: Exact): Exact => ({
  digits: a.digits * b.digits,
  places: a.places + b.places,
})

const negative = ({ digits, places }: Exact): Exact => ({ digits: -digits, places })

/** With exactly so many places, halves away from zero; the empty text for what is no figure. */
function fixed(figure: Figure, places = 2) {
  const exact = read(figure)
  if (!exact) return ''
  if (exact.places <= places) return write(shift(exact, places))
  const unit = 10n ** BigInt(exact.places - places)
  const half = exact.digits < 0n ? -unit / 2n : unit / 2n
  return write({ digits: (exact.digits + half) / unit, places })
}

/**
 * Money, readings and quantities as one would work them out on paper: 3 × 19.9 is 59.7, and 0.1 + 0.2 is 0.3.
 * What is no figure makes the result NaN.
 */
export const decimal = {
  sum: (...figures: Figure[]) => combine(figures, add),
  minus: (from: Figure, figure: Figure) => combine([from, figure], (a, b) => add(a, negative(b))),
  times: (...figures: Figure[]) => combine(figures, multiply),
  fixed,
  /** `fixed` as a number. */
  round: (figure: Figure, places = 2) => Number(fixed(figure, places) || NaN),
}
