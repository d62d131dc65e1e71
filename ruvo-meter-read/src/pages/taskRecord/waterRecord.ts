/*
 * Prepares a water customer for the reading form and builds the form's fields from him.
 * `prepareWater` changes the given customer in place and gathers the account's figures on the
 * first meter; `buildWaterForm` then fills the general sections from that meter and one further
 * set of fields from each meter. The first has to run before the second, or the sections lack
 * those figures.
 */
import { ULMBase } from '#framework'
import type { FormGiven } from '../../forms/types'
import { getTaskRecordForWaterTemplatesDetailObjs } from '../../forms/waterForm'
import { getICTempletDetailList, getNormalTempletDetailList } from '../../forms/waterFields'
import { Access, isCanDoTask } from '../../record/access'
import type { Customer, Id } from '../../record/types'
import { isWaterCard, surplusText, updateUsage } from '../../record/waterCharge'
import { fill } from './load'
import { commonFlags, tenantFlags } from './reading'

type Account = Customer & Record<string, any>

const REFUSED = 1
const BY_SOMEBODY = 2

/** What the form shows of the account stands with the first meter. */
function accountOf(customer: Account) {
  const { accountBalance, cashSurplus, signatureType, recordList } = customer
  // The last meter with a signature speaks for the customer. When there is none, type 1 gives the
  // text "false" and other types an empty text.
  const signed = recordList.filter(({ signature }) => signature).at(-1)
  const figures = ['totalPrice', 'totalUsedQuantity', 'totalUsedPrice', 'totalSewagePrice', 'feesTotal']
  const facts = ['billDateStr', 'mobile', 'remark', 'lastMeterreadDate']
  return {
    ...ULMBase.pick(customer, ...figures, ...facts),
    accountBalance: accountBalance || 0,
    cashSurplus: ULMBase.isEmpty(cashSurplus) ? accountBalance : cashSurplus,
    currYearUseTotal: surplusText(customer.currYearUseTotal),
    signature: signed?.signature ?? (signatureType === REFUSED ? 'false' : ''),
    signature__replace: signatureType === BY_SOMEBODY,
  }
}

/** Spreads what the server knows of a customer and his meters over the fields of the form. */
export function prepareWater(customer: Account): Account {
  // Needs at least one meter, since the account is written onto the first.
  const { recordList } = customer
  // True when the meters carry different customer numbers: A, A, B leaves two in the set, A, A
  // only one.
  const isMultiUserNo = new Set(recordList.map(({ userNo }) => userNo)).size > 1
  const known: { meterId: Id; readCondition?: Id; installPosition?: string }[] = customer.meterInfoList ?? []
  recordList.forEach((meter, mIndex) => {
    // Compared as texts, so that an id of 12 also finds "12".
    const own = known.find(({ meterId }) => String(meterId) === String(meter.meterId))
    if (own) Object.assign(meter, ULMBase.pick(own, 'readCondition', 'installPosition'))
    Object.assign(meter, { isMultiUserNo, mIndex, overrangeFlag: false })
    meter.usedQuantity ??= ''
  })
  // Comes after the loop and overwrites fields of the same name on the first meter, its
  // `signature` among them.
  Object.assign(recordList[0], accountOf(customer))
  return Object.assign(customer, { isMultiUserNo, needUpdateUserMeter: false })
}

export function buildWaterForm(customer: Customer, given: Partial<FormGiven>) {
  const { readConditionList = [], thisReadWay = [], thisMeterState = [] } = given
  const { recordList } = customer
  const meterNormal = recordList.filter((meter) => !isWaterCard(meter))
  const sections = getTaskRecordForWaterTemplatesDetailObjs({ ...customer, meterNormal }, commonFlags())
  // One set of fields per meter, in the order of `recordList`; the filling below pairs them by
  // position, so no meter may be left out here.
  const meterFields = recordList.map((meter) =>
    isWaterCard(meter)
      ? getICTempletDetailList(thisMeterState, readConditionList)
      : getNormalTempletDetailList(readConditionList, thisReadWay),
  )
  recordList.forEach((meter, at) => fill(meterFields[at], meter))
  for (const { templetDetailList } of sections) fill(templetDetailList, recordList[0])
  // With several meters the server's figures stand until one of them is read.
  if (recordList.length === 1 && isCanDoTask(customer) === Access.edit) updateUsage(customer, tenantFlags())
  return { sections, meterFields }
}
