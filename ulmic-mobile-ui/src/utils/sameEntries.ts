import { ULMBase } from '#framework'
import type { TemplateField, TemplateValue } from '../types'
import { Utils } from './index'

/** What counts of a form when it is compared; a time that is simply now says nothing. */
const entered = (fields: TemplateField[], form: TemplateValue) =>
  Utils.getTemplatesData(
    fields.filter(({ defaultValue }) => defaultValue !== 'now'),
    form,
  )

/** Whether two forms say the same, in whichever shape their values are. */
export const sameEntries = (fields: TemplateField[], form: TemplateValue, other: TemplateValue) =>
  ULMBase.deepCompare(entered(fields, form), entered(fields, other))
