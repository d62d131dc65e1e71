import { toRaw } from 'vue'
import {
  TemplateFieldType,
  type EditFlag,
  type TemplateField,
  type TemplateRow,
  type TemplateValue,
} from '../types'
import { cardFields } from '../utils/normalise'
import { checkMessage, checksOf } from './cell/checks'
import { followChoices } from './cell/links'
import { flattenUnits } from './fields'
import { fieldMode } from './mode'
import { runRelations } from './relationEngine'

/** The fields as a form draws them: copies whose `isShow` and `required` follow what the record holds. */
export function ruledFields(rows: TemplateRow[], value: TemplateValue): TemplateField[] {
  const fields = flattenUnits(rows).map((field) => ({ ...toRaw(field), isShow: field.isShow ?? true }))
  followChoices(fields, value)
  // As for a finished form: the record itself stays as it is.
  runRelations({ fields, value, editFlag: 2 })
  return fields
}

export interface FormFault {
  field: TemplateField
  message: string
}

/**
 * What is wrong first in a record whose fields come in groups; nothing when it may go out. It is worked out from fields
 * and values alone, so it holds from the first moment on, whatever has been drawn by then.
 */
export function formFault(
  groups: TemplateRow[][],
  value: TemplateValue,
  editFlag: EditFlag = 0,
): FormFault | undefined {
  for (const field of groups.flatMap((rows) => ruledFields(rows, value))) {
    const message = checkMessage(field, value, checksOf(field, fieldMode(field, editFlag).isRequired))
    if (message) return { field, message }
    if (field.type !== TemplateFieldType.cardFormField || !field.isShow) continue
    for (const card of value[field.enName] || []) {
      const fault = formFault([cardFields(field)], card, editFlag)
      if (fault) return fault
    }
  }
}
