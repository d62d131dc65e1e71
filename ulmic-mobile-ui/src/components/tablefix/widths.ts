/** Widths that together fill a wider box: the spare pixels are shared out in proportion, the last column takes the rest. */
export function spreadWidths(widths: number[], box: number) {
  const total = widths.reduce((sum, width) => sum + width, 0)
  const spare = box - total
  if (spare <= 0 || !total) return widths
  const shares = widths.map((width) => Math.floor((spare * width) / total))
  const given = shares.reduce((sum, share) => sum + share, 0)
  return widths.map((width, at) => width + shares[at] + (at === widths.length - 1 ? spare - given : 0))
}

/** Where each column begins. */
export function startsOf(widths: number[]) {
  let start = 0
  return widths.map((width) => {
    start += width
    return start - width
  })
}
