import type { PropType } from 'vue'
import type { TemplateField, TemplateValue } from '../../types'

/** What a cell hands to the part that draws its field. */
export const partProps = {
  template: { type: Object as PropType<TemplateField>, required: true as const },
  value: { type: Object as PropType<TemplateValue>, required: true as const },
  isDisabled: { type: Boolean, default: false },
  /** Ties an input to its label. */
  inputId: { type: String, default: '' },
  /** The check message, for parts that place it themselves. */
  errorMsg: { type: String, default: '' },
  editFlag: { type: Number, default: 0 },
  checkFlag: { type: Number, default: 0 },
}

/** What a part may ask of its cell. */
export const partEmits = {
  itemFocus: () => true,
  itemBlur: () => true,
  searchIconClick: () => true,
  searchIconClick2: () => true,
  /** Open the popup of the field's type. */
  open: () => true,
  /** Ask for the options again. */
  retry: () => true,
  validateChange: (_isValid: boolean) => true,
}
