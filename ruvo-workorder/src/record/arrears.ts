import { TemplateFieldType as Type, type TemplateField, type TemplateValue } from '#ui'

/** The name of the field, for those who must tell it from the office's own. */
export const ARREARS = 'arrearsInfo'

const NONE = '暂无欠费'

export interface Arrears {
  feeRecordCount?: number | string
  feesTotal?: number | string
}

export const arrearsText = ({ feeRecordCount, feesTotal }: Arrears) =>
  Number(feeRecordCount) && Number(feesTotal) ? `共欠费${feeRecordCount}笔，总金额${feesTotal}元` : NONE

/** What the customer owes, once it is known; where there is something, a tap leads to the bills. */
export function arrearsFields({ [ARREARS]: text }: TemplateValue): TemplateField[] {
  if (!text) return []
  const edit = text === NONE ? 0 : 1
  const type = edit ? Type.clickField : Type.textareaField
  return [{ enName: ARREARS, name: '欠费信息', type, addEdit: edit, modifyEdit: edit, viewEdit: edit }]
}
