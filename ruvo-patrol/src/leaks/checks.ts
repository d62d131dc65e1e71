/** Texts of the leak forms; an empty one is always fine. */
const decimals = (most: number, message: string) => {
  const pattern = new RegExp(`^(0|[1-9]\\d*)(\\.\\d{1,${most}})?$`)
  return (_label: string, text?: string) => (!text || pattern.test(text) ? '' : message)
}

export const checkConcentration = decimals(6, '请输入数字，最多精确到小数点六位')
export const checkPipeLength = decimals(2, '只能输入数字且最多精确到两位小数')

export const atMost = (length: number) => (_label: string, text?: string) =>
  (text ?? '').length > length ? `最多只能输入${length}位` : ''

/** Two times of one point, in their order; one alone is fine. */
export const isOutOfOrder = (first?: string, second?: string) => !!first && !!second && second < first
