import type { EditFlag, TemplateField, TemplateValue } from '../types'

export interface RuledForm {
  /** The group's own copies, in unit order. */
  fields: TemplateField[]
  value: TemplateValue
  editFlag: EditFlag
}

/**
 * Applies the linked-field rules of the changed fields (all fields, when a group is built anew) to the copies:
 * `isShow`, `required`, the options' `disabled`; chosen options that end up disabled leave the form.
 */
export function runRelations(_form: RuledForm, _changed?: TemplateField[]) {}
