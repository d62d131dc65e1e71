/** The number in a typed or pasted text, as a text that can be typed on; without `decimals`, a whole one. */
export function acceptNumber(text: string, decimals = 0): string {
  // Chinese keyboards write wide digits and "。" for the point: 12。5 must not become 125.
  const plain = text.normalize('NFKC').replace(/。/g, '.')
  let kept = plain.replace(decimals > 0 ? /[^\d.-]/g : /[^\d-]/g, '').replace(/(?!^)-/g, '')
  const point = kept.indexOf('.')
  if (point >= 0) {
    const fraction = kept.slice(point + 1).replace(/\./g, '')
    kept = `${kept.slice(0, point)}.${fraction.slice(0, decimals)}`
  }
  return kept.replace(/^(-?)0+(?=\d)/, '$1')
}
