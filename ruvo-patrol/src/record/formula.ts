type Step = () => number

/**
 * Works out a formula that the server sends: figures, names of fields, + - * / ^ and brackets. It is read, never run;
 * what can't be read gives no result.
 */
export function computeFormula(formula: string, values: Record<string, unknown>): number | undefined {
  const signs = formula.replace(/\*\*/g, '^').match(/\d+(\.\d+)?|[A-Za-z_]\w*|\S/g) ?? []
  let at = 0
  const take = (sign: string) => signs[at] === sign && !!++at

  const single: Step = () => {
    if (take('-')) return -power()
    if (take('(')) {
      const value = sum()
      return take(')') ? value : NaN
    }
    const sign = signs[at++] ?? ''
    return /^[A-Za-z_]/.test(sign) ? Number(values[sign] || NaN) : Number(sign || NaN)
  }
  const power: Step = () => {
    const base = single()
    return take('^') ? base ** power() : base
  }
  const product: Step = () => {
    let value = power()
    for (;;) {
      if (take('*')) value *= power()
      else if (take('/')) value /= power()
      else return value
    }
  }
  const sum: Step = () => {
    let value = product()
    for (;;) {
      if (take('+')) value += product()
      else if (take('-')) value -= product()
      else return value
    }
  }
  const value = sum()
  return at === signs.length && Number.isFinite(value) ? value : undefined
}
