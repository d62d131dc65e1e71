/** Digits without needless zeros in front, and at most two decimals; "12." is on its way to 12.5. */
const AMOUNT = /^((0|[1-9]\d*)(\.\d{0,2})?)?$/

/** Yuan before the point, unless a screen takes more. */
const DIGITS = 6

const isAmount = (text: string, digits: number) => AMOUNT.test(text) && text.split('.')[0].length <= digits

/** The amount that a field holds after a text was typed: the text, or what stood there before. */
export function acceptAmount(typed: unknown, former: unknown = '', digits = DIGITS): string {
  // Chinese keyboards write wide digits and "。" for the point.
  const texts = [typed, former].map((value) =>
    String(value ?? '')
      .normalize('NFKC')
      .replace(/。/g, '.'),
  )
  return texts.find((text) => isAmount(text, digits)) ?? ''
}
