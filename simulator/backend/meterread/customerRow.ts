/*
 * Joins a planned entry, its customer and its meters into the rows that the lists and the reading
 * form use. A caller gets a function from rowsOf, which finds the customer and plan of an entry
 * and passes them to customerRow; that makes a nested row for each meter and draws the summary
 * from the first one. Where the water flag is set, water values are laid over the finished gas
 * row.
 */
import { day } from '../time.ts'
import type { Household, TownMeter } from '../town.ts'
import type { SimWorld } from '../world.ts'
import { bookOf, isRead, period, type SimPlan, type SimPlanned, type SimReading } from './book.ts'
import { meterreadFlags } from './flags.ts'
import { userTags } from './reference.ts'
import { waterAccount, waterCorrections } from './water.ts'

/**
 * Adds in whole cents and divides once at the end, so the total has no rounding drift from the
 * separate bills.
 */
const money = (customer: Household) =>
  customer.bills.reduce((cents, { feeTotal }) => cents + Math.round(feeTotal * 100), 0) / 100

/**
 * Sample rule: numbers ending in 5 count as insured, both in a meter's extras and in the
 * customer's row.
 */
const isInsured = ({ userNo }: Household) => userNo.endsWith('5')

/** What stands in a meter's `extend`. */
const extrasOf = (customer: Household, meter: TownMeter) => ({
  balance: money(customer) ? -money(customer) : 36.5,
  contactPhone: customer.telephone,
  meterRemark: meter.addressId === customer.addressId ? '' : '表在地下室，钥匙在物业',
  userPriceDesc: '居民一阶 3.16元/方',
  consumpattrValue: customer.userType === '2' ? '商业用气' : '居民用气',
  priceName: customer.userType === '2' ? '非居民价' : '居民阶梯价',
  isMeterBox: 1,
  custSubType: customer.userType,
  hasDog: Number(customer.hasDog),
  sysDeptId: meter.kind === 3 ? 'D03' : '',
  ...(isInsured(customer)
    ? { insurance: '1', insuranceMode: '1', beginDate: day(-200), endDate: day(165) }
    : {}),
})

/**
 * Everything the reader sent is spread first, so the book's and the town's own values win over
 * sent ones of the same name. Keys that should keep the sent value, such as thisMeterNum,
 * photoList and meterCaseNo, therefore read it again with a fallback.
 */
function meterRow(planned: SimPlanned, reading: SimReading, customer: Household) {
  // The reading must belong to this customer, since its meter is looked for among his alone.
  const meter = customer.meters.find(({ meterId }) => meterId === reading.meterId)!
  // Kinds 1 and 2 count as cards and get valveControlMode '2' and '1' in that order; from kind 3
  // on the mode is empty and the flag 0.
  const isCard = meter.kind < 3
  const { sent } = reading
  return {
    ...sent,
    taskRecordId: reading.taskRecordId,
    taskId: planned.taskId,
    meterId: meter.meterId,
    meterNo: meter.meterNo,
    meterModel: meter.meterModel,
    meterModelId: String(meter.kind),
    meterModelFlag: Number(isCard),
    valveControlMode: isCard ? (meter.kind === 1 ? '2' : '1') : '',
    meterCaseNo: sent.meterCaseNo ?? `X${meter.meterId}`,
    meterSteelNo: meter.barCodeId,
    installPosition: meter.addressId === customer.addressId ? '厨房' : '地下室',
    userNo: customer.userNo,
    innerUserNo: customer.innerUserNo,
    userName: customer.userName,
    userType: customer.userType,
    mobile: customer.mobile,
    contactPhone: customer.telephone,
    addressDesc:
      meter.addressId === customer.addressId ? customer.addressDesc : `${customer.addressDesc}地下室`,
    meterreadPeriod: period,
    recordState: reading.recordState,
    editFlag: reading.editFlag,
    time: reading.time,
    extend: JSON.stringify(extrasOf(customer, meter)),
    lastMeterNum: meter.lastMeterNum,
    lastMeterreadDate: `${day(-30)} 10:00:00`,
    lastReadCondition: '正常',
    totalBuygasQuantity: meter.totalBuygasQuantity,
    thisMeterNum: sent.thisMeterNum ?? '',
    photoList: sent.photoList ?? [],
    averageQty: 18,
    latitude: customer.lat,
    longitude: customer.lng,
  }
}

/** A customer of a plan, with all his meters: the lists give him as the reading form does. */
export function customerRow(planned: SimPlanned, customer: Household, plan?: SimPlan) {
  // Done means that every meter is read and closed to editing, whereas recordState below comes
  // from the first meter alone. With two meters and only the first one finished, the row has
  // recordState 1 but finished 0.
  const isDone = isRead(planned)
  // The entry needs at least one reading, because the summary takes its id, state and quantities
  // from the first.
  const [first] = planned.readings
  const recordList = planned.readings.map((reading) => meterRow(planned, reading, customer))
  // Splitting an empty string gives one empty piece; the filter removes it, so no tags means an
  // empty list.
  const tags = planned.tagIds.split(',').filter(Boolean)
  return {
    taskId: planned.taskId,
    planName: plan?.planName ?? '',
    taskRecordId: first.taskRecordId,
    userNo: customer.userNo,
    innerUserNo: customer.innerUserNo,
    userName: customer.userName,
    mobile: customer.mobile,
    addressDesc: customer.addressDesc,
    addressRemark: customer.hasDog ? '院内有狗，进门前请先打电话' : '',
    userType: customer.userType,
    meterNo: recordList.map(({ meterNo }) => meterNo).join(),
    meterCaseNo: recordList[0].meterCaseNo,
    outAddrCode: customer.addressId,
    sealCode: `F${customer.userNo}`,
    housingEstateId: customer.housingEstateId,
    buildingNo: customer.buildingNo,
    unitNo: customer.unitNo,
    sortNo: planned.sortNo,
    recordState: first.recordState,
    unFinished: Number(!isDone),
    finished: Number(isDone),
    planFinished: Number((plan?.taskState ?? 1) !== 1),
    readCondition: isDone ? String(first.sent.thisReadCondition ?? '0') : '',
    usedQuantity: first.sent.usedQuantity ?? '',
    createTime: `${day(-2)} 08:00:00`,
    insuranceState: isInsured(customer) ? '保障中' : '',
    proName: customer.userType === '2' ? '商业' : '',
    payFlag: customer.bills.length > 0,
    feesTotal: money(customer),
    costProduceDate: customer.bills.at(-1)?.billDate ?? '',
    signatureType: first.sent.signatureType,
    averageValueQuarter: 16,
    averageValueHalfYear: 18,
    averageValueYear: 21,
    tagIds: tags.join(),
    tag: userTags
      .filter(({ key }) => tags.includes(key))
      .map(({ value }) => value)
      .join(),
    costTime: Number(first.sent.costTime ?? 0),
    recordList,
  }
}

/** Rows as this tenant's readers get them, for gas or for water. */
export function rowsOf(world: SimWorld) {
  const book = bookOf(world)
  return (planned: SimPlanned): ReturnType<typeof customerRow> => {
    const row = customerRow(planned, book.customerOf(planned), book.planOf(planned.taskId))
    // The flag is looked up for each row, not once when the function is made.
    if (!world.share(meterreadFlags).waterFlag) return row
    // Spread last, so water values replace gas ones of the same name. The correction is found by
    // innerUserNo and is undefined when none is stored.
    return { ...row, ...waterAccount(row, world.share(waterCorrections).get(row.innerUserNo)) }
  }
}
