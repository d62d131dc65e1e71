import { productCode } from '#shared'
import { flagOn, type TemplateField, type TenantFlagMap } from '#ui'

/** The security check's code among the products. */
export const PRODUCT_CODE = productCode.securityCheck

/** Whether a field can be edited in a new record, in a changed one and in one that is only looked at. */
export const editable = (addEdit: number, modifyEdit: number, viewEdit?: number) => ({
  addEdit,
  modifyEdit,
  ...(viewEdit === undefined ? {} : { viewEdit }),
})

/** The same in all three modes. */
export const hidden = (isHidden: boolean | number) => {
  const flag = Number(isHidden)
  return { addHidden: flag, modifyHidden: flag, viewHidden: flag }
}

const ORIGINS: Record<string, string[]> = { 1: ['camera'], 2: ['album'] }

/** Where photos come from, and whether the phone's album keeps them. */
export const photoRules = (tenantFlag: TenantFlagMap): Partial<TemplateField> => ({
  origin: ORIGINS[tenantFlag.photoOrigin] ?? ['album', 'camera'],
  save: flagOn(tenantFlag, 'saveOriginalPhotoFlag'),
})

export const voiceInput = (commonTenantFlag?: TenantFlagMap) => ({
  on: flagOn(commonTenantFlag, 'voiceTextConfig'),
  prefixName: 'tolvar',
  url: '/tolvar/speech/getToken',
})

/** The customer signs an electronic contract instead of the screen. */
export function signsOutside(commonTenantFlag?: TenantFlagMap) {
  const products = commonTenantFlag?.electroSignConfig?.extra ?? ''
  return flagOn(commonTenantFlag, 'electroSignConfig') && products.includes(PRODUCT_CODE)
}
