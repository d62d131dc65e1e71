import type { CheckFunction, TemplateField, TemplateOption, TemplateRow, TenantFlagMap } from '#ui'
import type { Customer, MeterRecord, ReadCondition } from '../record/types'

/** One card of a form. */
export interface FormSection {
  title?: string
  titleIcon?: string
  templetDetailList: TemplateRow[]
}

/** A read condition as a picker offers it. */
export type ConditionOption = ReadCondition & TemplateOption

/** What the forms are made from. */
export interface FormGiven {
  taskRecord: Partial<Customer>
  /** The meter that the fields are for. */
  record: Partial<MeterRecord>
  readConditionList: ConditionOption[]
  bankList: TemplateOption[]
  insuranceModeList: TemplateOption[]
  tenantFlag: TenantFlagMap
  commonTenantFlag: TenantFlagMap
  /** For the mark on photos. */
  photoOtherData: Record<string, any>
  isPreview: boolean
  /** The customer's averages, to be chosen from. */
  averageList: TemplateOption[]
  /** 1 opened as usual, 2 found by a code or chip, 3 from the security check. */
  sourceType: number | string
  isSupplement: boolean
  offline: boolean
  thisMeterState: TemplateOption[]
  thisReadWay: TemplateOption[]
}

/** The lists that the forms choose from, as the server has them. */
export type Lookups = Pick<FormGiven, 'bankList' | 'insuranceModeList' | 'thisMeterState' | 'thisReadWay'>

export const formGiven = (given: Partial<FormGiven>): FormGiven => ({
  taskRecord: {},
  record: {},
  readConditionList: [],
  bankList: [],
  insuranceModeList: [],
  tenantFlag: {},
  commonTenantFlag: {},
  photoOtherData: {},
  isPreview: false,
  averageList: [],
  sourceType: 1,
  isSupplement: false,
  offline: false,
  thisMeterState: [],
  thisReadWay: [],
  ...given,
})

export const field = (
  name: string,
  enName: string,
  type: number,
  ...more: Partial<TemplateField>[]
): TemplateField => Object.assign({ name, enName, type }, ...more)

/** Switches of the modes new, edit and done: 1 lets the field be edited. One that isn't given stays the form's own. */
export const edit = (addEdit: 0 | 1, modifyEdit: 0 | 1, viewEdit?: 0 | 1): Partial<TemplateField> => ({
  addEdit,
  modifyEdit,
  ...(viewEdit === undefined ? {} : { viewEdit }),
})

/** Out of sight in all modes, or in none. */
export const hidden = (isHidden: boolean) => {
  const flag = Number(isHidden)
  return { addHidden: flag, modifyHidden: flag, viewHidden: flag }
}

/** A check that leaves an empty value alone. */
export const matching =
  (pattern: RegExp, message: string): CheckFunction =>
  (_label, value) =>
    value === undefined || value === null || value === '' || pattern.test(String(value)) ? '' : message
