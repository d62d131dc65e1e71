import { ULMBase } from '#framework'
import { TemplateFieldType, type CheckFunction, type TemplateField, type TemplateValue } from '../../types'

type DateField = Partial<TemplateField> & Pick<TemplateField, 'enName' | 'name'>

interface PairRules {
  /** Under the start and the end field while the end lies before the start. */
  messages?: [string, string]
  /** How the messages call the two, when not by their labels. */
  names?: [string, string]
  /** Both dates or none, and less than so many days apart. */
  maxDays?: number
}

const DAY = 24 * 60 * 60 * 1000

/** Dates and times compare by their digits, however they are punctuated. */
const digitsOf = (date: unknown) => Number(String(date).replace(/\D/g, ''))

export const isReversed = (start: unknown, end: unknown) =>
  !ULMBase.isEmpty(start) && !ULMBase.isEmpty(end) && digitsOf(start) > digitsOf(end)

/** Two time fields whose checks look at each other; `form` answers the values that they are filled into. */
export function datePair(
  form: () => TemplateValue,
  start: DateField,
  end: DateField,
  { messages, names = [start.name, end.name], maxDays }: PairRules = {},
): [TemplateField, TemplateField] {
  const [notAfter, notBefore] = messages ?? [
    `${names[0]}不能大于${names[1]}！`,
    `${names[1]}不能小于${names[0]}！`,
  ]
  const check =
    (own: DateField, other: DateField, reversed: string): CheckFunction =>
    () => {
      const [name, otherName] = own === start ? names : [names[1], names[0]]
      const values = form()
      const [from, to] = [values[start.enName], values[end.enName]]
      if (ULMBase.isEmpty(from) || ULMBase.isEmpty(to)) {
        const isAlone = ULMBase.isEmpty(values[own.enName]) && !ULMBase.isEmpty(values[other.enName])
        return maxDays && isAlone ? `${name}不能为空！` : ''
      }
      if (isReversed(from, to)) return reversed
      const isTooLong = maxDays && Date.parse(to) - Date.parse(from) >= maxDays * DAY
      return isTooLong ? `${name}与${otherName}不能超过${maxDays}天！` : ''
    }
  const field = (own: DateField, other: DateField, reversed: string): TemplateField => ({
    type: TemplateFieldType.timeField,
    ...own,
    checkFuncList: [...(own.checkFuncList ?? []), check(own, other, reversed)],
  })
  return [field(start, end, notAfter), field(end, start, notBefore)]
}

/** Why two dates are no span to ask for, or the empty text. */
export function spanProblem(start: string, end: string): string {
  if (!start) return '请选择开始时间'
  if (!end) return '请选择结束时间'
  return isReversed(start, end) ? '开始时间不能大于结束时间' : ''
}
