/*
 * Extends the server's own customer fields with type, subtype and remark. Names in `editable` open
 * the server's fields and the remark, while the subtype follows the tenant's setting.
 */
import {
  flagExtra,
  flagOn,
  TemplateFieldType,
  type TemplateField,
  type TemplateOption,
  type TenantFlagMap,
} from '#ui'

const { pickerField, textareaField, textField } = TemplateFieldType

/** Chinese and its punctuation, what a keyboard has, and the full-width signs. */
const ALLOWED = /^[\r\n\u4e00-\u9fa5\u3001-\u3011\u0020-\u007e\u00b7\uff01-\uff1f\uffe5\u2014\u2026]*$/

/**
 * Returns the message, or an empty string when the text is fine. Null and empty input pass; 'é'
 * lies outside the ranges and is refused.
 */
export const checkCharacters = (_label: string, value: unknown) =>
  ALLOWED.test(String(value ?? '')) ? '' : '请录入合法的字符'

export interface CustomerFormOptions {
  /** The server's own fields. */
  fields?: TemplateField[]
  customerTypes?: TemplateOption[]
  subTypes?: TemplateOption[]
  /** Names of the fields that may be changed. */
  editable?: string[]
}

/**
 * Without options there is nothing to pick, so the field falls back to plain text.
 */
const picked = (options: TemplateOption[]) => ({
  type: options.length ? pickerField : textField,
  dataSourceList: options,
})

/** The customer's data, to be corrected at the door. */
export function getUserInfoTemplatesObj(
  tenantFlag: TenantFlagMap,
  { fields = [], customerTypes = [], subTypes = [], editable = [] }: CustomerFormOptions = {},
) {
  const edit = (enName: string) => Number(editable.includes(enName))
  // Copies, so the caller's fields stay unchanged. Being named gives 1; otherwise the server's own
  // value holds, or 0 if it has none.
  const templetDetailList = fields.map((field) => ({
    ...field,
    modifyEdit: edit(field.enName) || (field.modifyEdit ?? 0),
  }))
  if (flagOn(tenantFlag, 'userSubTypeOperFlag')) {
    const { subShow, subEdit } = flagExtra(tenantFlag, 'userSubTypeOperFlag')
    templetDetailList.push({ enName: 'userType', name: '客户类型', modifyEdit: 0, ...picked(customerTypes) })
    // Needs both the tenant's permission and at least one subtype to choose from.
    const modifyEdit = Number(!!subTypes.length && !!subEdit)
    if (subShow) {
      templetDetailList.push({ enName: 'custSubType', name: '客户子类型', modifyEdit, ...picked(subTypes) })
    }
  }
  // The remark is added even when the tenant doesn't want it; `isShow` then keeps it out of sight.
  templetDetailList.push({
    enName: 'updateRemark',
    name: '备注',
    type: textareaField,
    autosize: true,
    modifyEdit: edit('updateRemark'),
    isShow: flagOn(tenantFlag, 'userUpdateRemarkFlag'),
    checkFuncList: [checkCharacters],
  })
  return { templetDetailList }
}
