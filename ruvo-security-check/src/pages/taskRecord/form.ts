import { findField, flagOn } from '#ui'
import { hidden } from '../../forms/switches'
import { Access } from '../../record/access'
import { applyStateRules } from '../../record/stateRules'
import { tenantFlags } from '../../state'
import { accessTo, type Inspection } from './visit'

/** Fits the form to the state that was chosen. */
export function followState(visit: Inspection) {
  const { form, item: record } = visit
  const isEditable = accessTo(visit) === Access.edit
  if (form) applyStateRules({ form, record, tenantFlag: tenantFlags(), isEditable })
}

/** Fields that stand in the form only when the record has something for them. */
function showCustomerTexts({ form, item }: Inspection) {
  const { templatesObjs, stuffOrder } = form!
  const show = (enName: string, isShown: boolean, name?: string) =>
    Object.assign(findField(templatesObjs[0].templetDetailList, enName)!, hidden(!isShown), name && { name })
  const { insuranceBeginDate = '', insuranceEndDate = '' } = item.insuredRecord ?? {}
  if (insuranceBeginDate || insuranceEndDate) Object.assign(item, { insuranceBeginDate, insuranceEndDate })
  show('insuranceBeginDate', !!insuranceBeginDate)
  show('insuranceEndDate', !!insuranceEndDate)
  show('insuranceState', flagOn(tenantFlags(), 'showInsuranceStateConfig') && !!item.insuranceState)
  const { firstFireDateTitle, firstFireDateValue } = item
  show('firstFireDateValue', !!firstFireDateTitle && !!firstFireDateValue, firstFireDateTitle)
  Object.assign(stuffOrder, hidden(!flagOn(tenantFlags(), 'safecheckMaterialFlowFlag')))
}

/** Both kinds of photos share one limit. */
export function sharePhotoLimit({ form, item, photoCounts }: Inspection) {
  if (!form) return
  const most = photoCounts.executeList || 15
  // 0 would be no limit.
  const besides = (photos?: object[]) => most - (photos?.length ?? 0) || -1
  form.responsiblePhotoList.fieldLength = besides(item.photoList)
  form.photoList.fieldLength = besides(item.responsiblePhotoList)
}

/** Fits a new form to its record. */
export function fitForm(visit: Inspection) {
  showCustomerTexts(visit)
  followState(visit)
  sharePhotoLimit(visit)
}
