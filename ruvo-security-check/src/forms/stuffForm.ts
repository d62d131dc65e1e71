/*
 * Builds the fields that accompany a sale of materials and returns them as two separate lists,
 * proof and payment, so that the caller can place each where it needs it. The tenant's flags and
 * the options shape the photo and remark fields, and the pay types fill the one choice.
 */
import { TemplateFieldType, type TemplateField, type TemplateOption, type TenantFlagMap } from '#ui'
import { hidden, photoRules, voiceInput } from './switches'

const { photoField, pickerField, textareaField, textField } = TemplateFieldType

const MOST_PHOTOS = 3
const LONGEST_REMARK = 200

export interface StuffFormOptions {
  commonTenantFlag?: TenantFlagMap
  payTypes: TemplateOption[]
  photoCountsObj: Record<string, number>
  /** Goes along with photos. */
  otherData: Record<string, any>
}

/** What belongs to a sale of materials: its proof, and how it is paid. */
export function getTaskRecordStuffTemplatesObjs(tenantFlag: TenantFlagMap, options: StuffFormOptions) {
  // The photo limit is the one for stuffChargesList, or 3 when the tenant sets none.
  const proof: TemplateField[] = [
    {
      enName: 'photoList',
      name: '拍照',
      type: photoField,
      fieldLength: options.photoCountsObj.stuffChargesList ?? MOST_PHOTOS,
      ...photoRules(tenantFlag),
      checkFuncList: [],
      otherData: options.otherData,
    },
    {
      enName: 'remark',
      name: '备注',
      type: textareaField,
      placeholder: '请输入备注',
      fieldLength: LONGEST_REMARK,
      voice: voiceInput(options.commonTenantFlag),
    },
  ]
  // Shared by pay time and amount. The viewHidden of 0 comes after hidden(true) so that it
  // overrides the value for viewing and the two fields appear there.
  const paid = { type: textField, ...hidden(true), viewHidden: 0 }
  const payment: TemplateField[] = [
    { enName: 'payType', name: '支付方式', type: pickerField, dataSourceList: options.payTypes },
    { enName: 'payTime', name: '支付时间', ...paid },
    { enName: 'payMoney', name: '支付金额', ...paid },
  ]
  return { proof, payment }
}
