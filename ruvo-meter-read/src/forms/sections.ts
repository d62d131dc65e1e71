/*
 * Decides which sections a form consists of and in what order, both for showing it and for
 * submitting one meter. Partial options are first completed by formGiven, then handed unchanged or
 * with a few overrides to the builders of the single sections. Tenant switches add or drop the
 * closing sections, and the number of meters decides whether the meter's fields stand in the form
 * itself or behind a counted list.
 */
import { flagOn, TemplateFieldType as Type } from '#ui'
import { getTaskRecordPart03, getTaskRecordPart04, getTaskRecordPart05, paySection } from './customerSections'
import readingIcon from './icons/reading.svg'
import userIcon from './icons/user.svg'
import { getTaskRecordPart02 } from './meterFields'
import { edit, field, formGiven, type FormGiven, type FormSection } from './types'
import { getTaskRecordPart01 } from './userSection'
import { getICTempletDetailList, getNormalTempletDetailList } from './waterFields'

/** Card meters among those for water. */
const WATER_CARD = '12'

/**
 * Gives a list of one section or none, to be spread into the others; the builder is called only if
 * the switch is on.
 */
const withSwitch = (given: FormGiven, name: string, section: (given: FormGiven) => FormSection) =>
  flagOn(given.tenantFlag, name) ? [section(given)] : []

/**
 * Shared by the shown and the submitted form, so both close with the same sections. The
 * signature's switch works the other way round: on, it removes the section.
 */
const closing = (given: FormGiven) => [
  getTaskRecordPart03(given),
  ...withSwitch(given, 'accountMaintenanceFlag', getTaskRecordPart04),
  ...(flagOn(given.tenantFlag, 'rmSignatureFlag') ? [] : [getTaskRecordPart05(given)]),
]

/** Several meters have their fields in a popup; the form only counts them. */
export const meterListSection = (count: number, viewEdit?: 0): FormSection => ({
  title: '抄表信息',
  titleIcon: readingIcon,
  templetDetailList: [
    field(
      `抄表列表（${count}）`,
      'meterRecordList',
      Type.clickField,
      edit(viewEdit ?? 1, viewEdit ?? 1, viewEdit),
    ),
  ],
})

/** The sections of the reading form, from the customer to the payment. */
export function getTaskRecordTemplatesDetailObjs(options: Partial<FormGiven>): FormSection[] {
  const given = formGiven(options)
  // A missing recordList counts as 0, and 0 or 1 puts the fields straight into the form; from 2
  // on, the list stands in their place.
  const count = given.taskRecord.recordList?.length ?? 0
  return [
    getTaskRecordPart01(given),
    count > 1 ? meterListSection(count) : getTaskRecordPart02(given),
    ...closing(given),
    paySection(),
  ]
}

/** The fields of one of several meters. */
export const getTaskRecordTemplatesPopupObjs = (options: Partial<FormGiven>) =>
  getTaskRecordPart02({ ...formGiven(options), isPreview: false, isSupplement: false }).templetDetailList

function submittedMeter(given: FormGiven): FormSection {
  if (!flagOn(given.tenantFlag, 'waterFlag')) {
    // These three values come after the spread, so they win over whatever the caller gave.
    return getTaskRecordPart02({ ...given, isPreview: false, averageList: [], sourceType: 1 })
  }
  // Compared as text, so a model id of 12 and one of '12' both pick the card's fields.
  const { record, readConditionList, thisMeterState, thisReadWay } = given
  return {
    templetDetailList:
      String(record.meterModelId) === WATER_CARD
        ? getICTempletDetailList(thisMeterState, readConditionList)
        : getNormalTempletDetailList(readConditionList, thisReadWay),
  }
}

/** The sections whose values one meter's submission takes. */
export function getTaskRecordSubmitTemplatesObjs(options: Partial<FormGiven>): FormSection[] {
  const given = formGiven(options)
  // Takes the fields of the one given meter however many the customer has, and leaves out the
  // payment section.
  return [getTaskRecordPart01(given), submittedMeter(given), ...closing(given)]
}

/** The customer, above a finished reading. */
export const getTaskPreviewTemplatesObjs = (): FormSection[] => [
  {
    title: '用户信息',
    titleIcon: userIcon,
    templetDetailList: [
      field('用户号', 'userNo', Type.textField),
      field('用户名', 'userName', Type.textField),
      field('手机号', 'mobile', Type.textField),
      field('地址', 'addressDesc', Type.textField),
    ],
  },
]
