/*
 * Turns a customer record into filled form descriptions, one path for ordinary meters and one for
 * water. Both paths build the sections and a field list for each meter, then pass them through
 * fill with a meter's record, so the fields must exist before fill runs. They return the shared
 * sections along with meterFields, whose entries follow the order of recordList.
 */
import { flagOn, flattenUnits, TemplateFieldType, Utils, type TemplateRow } from '#ui'
import { attributesOf } from '../record/extras'
import type { Customer } from '../record/types'
import { isWaterCard } from '../record/waterCharge'
import { getTaskRecordTemplatesDetailObjs, getTaskRecordTemplatesPopupObjs } from './sections'
import { edit, field, type FormGiven, type FormSection } from './types'
import { getICTempletDetailList, getNormalTempletDetailList } from './waterFields'
import { getTaskRecordForWaterTemplatesDetailObjs } from './waterForm'

type Row = Record<string, any>

/** Reads what the fields hold as their cells do, and fills in the defaults. */
export function fill(rows: TemplateRow[], meter: Row) {
  Utils.resetTemplatesData(rows, meter)
  Utils.setTemplatesDefaultData(rows, meter)
}

/** What a reader sees of the customer's card before he unfolds it. */
const FIRST_SEEN = [
  ...['userName', 'mobile', 'addressDesc'],
  ...['lastSafeCheckInspectInfo', 'lastSafeCheckInspectResult', 'commonMaterialBindInfo'],
]

/** Some tenants fold the customer's card, or add attributes of their own to it. */
function arrangeCustomer({ templetDetailList: fields }: FormSection, flags: Row) {
  const isFolded = flagOn(flags, 'collapsePartUserInfoFlag')
  // Fields may sit inside rows, so the list is flattened to reach each one. Folded, mobile gets
  // display 1 and accountBalance gets 0.
  if (isFolded) {
    for (const one of flattenUnits(fields)) one.display = Number(FIRST_SEEN.includes(one.enName))
  }
  // Appended after the folding loop, which therefore doesn't touch them: they get display 0 when
  // the card is folded and 1 otherwise.
  for (const { enName, name } of attributesOf(flags, 'controlShowAttrOnAppUserModuleFlag')) {
    fields.push(
      field(name, enName, TemplateFieldType.textField, edit(0, 0, 0), { display: Number(!isFolded) }),
    )
  }
}

export function buildForm(customer: Customer, given: Partial<FormGiven>) {
  const { recordList } = customer
  const sections = getTaskRecordTemplatesDetailObjs({ ...given, taskRecord: customer, record: recordList[0] })
  // Relies on the customer's section being first, and must come before the loop below so that the
  // appended fields are filled too.
  arrangeCustomer(sections[0], given.tenantFlag!)
  for (const { templetDetailList } of sections) for (const meter of recordList) fill(templetDetailList, meter)
  // A lone meter has its fields within the sections, so this stays empty; two meters give two
  // lists.
  const meterFields =
    recordList.length < 2
      ? []
      : recordList.map((record) => {
          const fields = getTaskRecordTemplatesPopupObjs({ ...given, taskRecord: customer, record })
          fill(fields, record)
          return fields
        })
  return { sections, meterFields }
}

export function buildWaterForm(customer: Customer, given: Partial<FormGiven>) {
  const { readConditionList = [], thisReadWay = [], thisMeterState = [] } = given
  const { recordList } = customer
  // Only decides whether the form shows its figures; card meters still get their fields below.
  const meterNormal = recordList.filter((meter) => !isWaterCard(meter))
  const sections = getTaskRecordForWaterTemplatesDetailObjs(
    { ...customer, meterNormal },
    given.commonTenantFlag,
  )
  // Unlike in buildForm, even a single meter gets its own list here.
  const meterFields = recordList.map((meter) =>
    isWaterCard(meter)
      ? getICTempletDetailList(thisMeterState, readConditionList)
      : getNormalTempletDetailList(readConditionList, thisReadWay),
  )
  recordList.forEach((meter, at) => fill(meterFields[at], meter))
  for (const { templetDetailList } of sections) fill(templetDetailList, recordList[0])
  return { sections, meterFields }
}
