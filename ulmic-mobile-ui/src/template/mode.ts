import { ULMBase } from '#framework'
import type { EditFlag, TemplateField } from '../types'

/** The switches of the three modes: new, edit, done. */
function isLocked(field: TemplateField, editFlag: EditFlag) {
  if (editFlag === 2) return ULMBase.isEmpty(field.viewEdit) || field.viewEdit === 0
  return (editFlag === 0 && field.addEdit === 0) || (editFlag === 1 && field.modifyEdit === 0)
}

function isHidden(field: TemplateField, editFlag: EditFlag) {
  return [field.addHidden, field.modifyHidden, field.viewHidden][editFlag] === 1
}

/** What a form's mode makes of a field. A required field stays so while only its mode or a fold hides it. */
export function fieldMode(field: TemplateField, editFlag: EditFlag) {
  const isDisabled = isLocked(field, editFlag)
  return {
    isDisabled,
    isRequired:
      field.required === 1 && field.isShow !== false && (editFlag === 0 || editFlag === 1) && !isDisabled,
    isShow:
      field.isShow === true && !isHidden(field, editFlag) && (field.display !== 0 || field.expand === true),
  }
}
