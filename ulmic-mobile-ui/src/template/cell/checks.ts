import { ULMBaseUI } from '../../baseUI'
import type { CheckFunction, TemplateField, TemplateValue } from '../../types'

/** The checks in force: that of a required field comes before its own. */
export function checksOf({ checkFuncList }: TemplateField, isRequired: boolean): CheckFunction[] {
  const own = (checkFuncList ?? []).filter((check): check is CheckFunction => !!check)
  return isRequired ? [ULMBaseUI.checkFill, ...own] : own
}

/** The first objection; a field that a rule hides has none. */
export function checkMessage(field: TemplateField, form: TemplateValue, checks: CheckFunction[]): string {
  if (field.isShow !== true) return ''
  for (const check of checks) {
    const message = check(field.name, form[field.enName])
    if (message !== '') return message
  }
  return ''
}
