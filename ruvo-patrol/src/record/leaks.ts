import type { TemplateOption } from '#ui'
import { decimals } from '../forms/fields'

export const detectTypes: TemplateOption[] = ['检测孔', '活结', '相邻管沟', '地裂缝', '出地套管'].map(
  (label, at) => ({ label, value: String(at + 1) }),
)

/** An analysis that is to be finished. */
export const UNDER_WAY = 1

export const checkConcentration = decimals(6, '请输入数字，最多精确到小数点六位')
export const checkPipeLength = decimals(2, '只能输入数字且最多精确到两位小数')

/** Two times of one point, in their order; one alone is fine. */
export const isOutOfOrder = (first?: string, second?: string) => !!first && !!second && second < first
