/*
 * Plays a charging system that knows for each customer an insurance flag and a list of policies.
 * Both are kept in maps that belong to one server instance and are filled on demand: flags only
 * when a client syncs them, policies when a customer's list is first needed. Until then a
 * customer's flag follows from the position in the list. Selling a policy does not touch the flag,
 * which changes through its own request.
 */
import { page } from '../pages.ts'
import { day, formatNow } from '../time.ts'
import { households, type Household } from '../town.ts'
import { failure, type SimServer } from '../types.ts'

/**
 * Positions 0, 3, 6 and so on start out insured.
 */
const isInsured = (at: number) => at % 3 === 0

interface Insured {
  insureFlag: '0' | '1'
  insureDate: string
  insuranceExpireDate: string
}

interface InsuredRecord {
  ocrId: string
  userNo: string
  custName: string
  addrDesc: string
  custTypeDesc: string
  insureStatus: string
  insureStatusDes: string
  insuranceTypeDes: string
  insuranceAmount: string
  insuranceOrderNo: string
  insureDate: string
  insuranceExpireDate: string
  saleStaffName: string
  staffName: string
  /**
   * Either date text or milliseconds: the ended sample carries a number, so readers must cope with
   * both.
   */
  chargeTime: string | number
}

const typeOf = ({ userType }: Household) => (userType === '2' ? '工商户' : '居民户')

const PRICES = [
  { octId: '1', costName: '家庭燃气险（25元/份）', price: 25 },
  { octId: '2', costName: '室内管道险（12.5元/份）', price: 12.5 },
]

/**
 * Counts across the whole module, so record ids stay distinct between customers and server
 * instances.
 */
let number = 0

/**
 * `ocrId` raises the counter before the order number reads it, so the first record gets OCR1 and
 * QCBX20260001; swapping the two properties would break that pairing. `more` is spread last to
 * override the defaults, which describe a policy in force, sold 200 days ago with 165 to go.
 */
function record(customer: Household, more: Partial<InsuredRecord>): InsuredRecord {
  return {
    ocrId: `OCR${++number}`,
    userNo: customer.userNo,
    custName: customer.userName,
    addrDesc: customer.addressDesc,
    custTypeDesc: typeOf(customer),
    insureStatus: '1',
    insureStatusDes: '投保中',
    insuranceTypeDes: '家庭燃气险',
    insuranceAmount: '100.00',
    insuranceOrderNo: `QCBX${20_260_000 + number}`,
    insureDate: day(-200),
    insuranceExpireDate: day(165),
    saleStaffName: '林小舟',
    staffName: '苏晚晴',
    chargeTime: day(-200),
    ...more,
  }
}

/** One of each state: just sold, in force, about to end, ended. */
const samplesOf = (customer: Household) => [
  record(customer, {
    insureStatus: '2',
    insureStatusDes: '待生效',
    insureDate: day(1),
    insuranceAmount: '37.50',
  }),
  record(customer, {}),
  record(customer, { insureDate: day(-355), insuranceExpireDate: day(10) }),
  record(customer, {
    insureStatus: '3',
    insureStatusDes: '已失效',
    insureDate: day(-800),
    insuranceExpireDate: day(-435),
    chargeTime: Date.parse(day(-800)),
  }),
]

/** The customers as the tenant's charging system knows them, with their gas insurance. */
export const server: SimServer = (world) => {
  const customers = () => world.share(households).filter(({ userNo }) => !!userNo)
  const flags = new Map<string, Insured>()
  const records = new Map<string, InsuredRecord[]>()

  // A synced flag wins over the one derived from the position. `at` has to be the index in
  // `customers()`, or the dates would shift: position 3 is insured from 103 days ago until 262
  // days ahead.
  const insuredOf = ({ userNo }: Household, at: number): Insured =>
    flags.get(userNo) ??
    (isInsured(at)
      ? { insureFlag: '1', insureDate: day(-100 - at), insuranceExpireDate: day(265 - at) }
      : { insureFlag: '0', insureDate: '', insuranceExpireDate: '' })

  // Samples are made once and kept, so that later sales and revocations survive the next query. An
  // unknown number gets an empty list.
  const recordsOf = (userNo: string) => {
    const customer = customers().find((one) => one.userNo === userNo)
    if (!records.has(userNo)) records.set(userNo, customer ? samplesOf(customer) : [])
    return records.get(userNo)!
  }

  return {
    '/tolvar/insurance/user/queryAddrInfo': ({ params }) => {
      const rows = customers().map((customer, at) => {
        const insured = insuredOf(customer, at)
        return {
          custName: customer.userName,
          userNo: customer.userNo,
          contactPhone: customer.mobile,
          addrDes: customer.addressDesc,
          addressId: customer.addressId,
          userTypeDes: typeOf(customer),
          idcardNo: `3301**********${customer.userNo.slice(-4)}`,
          insureFlagDesc: insured.insureFlag === '1' ? '已投保' : '未投保',
          ...insured,
        }
      })
      // Missing filters become '', which every text contains. The user number must match in full,
      // the others in part.
      const { userName = '', userNo = '', mobile = '', addressDes = '' } = params
      const found = rows.filter(
        (row) =>
          row.custName.includes(userName) &&
          (!userNo || row.userNo === userNo) &&
          row.contactPhone.includes(mobile) &&
          row.addrDes.includes(addressDes),
      )
      return page(found, params)
    },
    '/tolvar/insurance/user/syncUpdUserInfo': ({ params }) => {
      const { userNo, insureFlag, insureDate, insuranceExpireDate } = params
      flags.set(userNo, { insureFlag, insureDate, insuranceExpireDate })
      return null
    },
    '/tolvar/insurance/getInsuredRecord': ({ params }) => page(recordsOf(params.userNo), params),
    '/tolvar/insurance/getInsuredUnitprice': () => PRICES,
    '/tolvar/insurance/addInsuredRecord': ({ params }) => {
      const customer = customers().find(({ addressId }) => addressId === params.addressId)
      if (!customer) return failure('未查询到该地址')
      const { insuranceAmount, insuranceOrderNo, insureDate, insuranceExpireDate, chargeTime } = params
      // Fetching the list first also creates the samples, so a sale made before any query still
      // joins them.
      const known = recordsOf(customer.userNo)
      // Order numbers are compared within this customer's policies only.
      if (known.some((one) => one.insuranceOrderNo === insuranceOrderNo)) return failure('保险单号已存在')
      known.unshift(
        record(customer, {
          insureStatus: '2',
          insureStatusDes: '待生效',
          insuranceAmount,
          insuranceOrderNo,
          insureDate,
          insuranceExpireDate,
          chargeTime: chargeTime || formatNow(),
        }),
      )
      return null
    },
    '/tolvar/insurance/revokeInsuredRecord': ({ params }) => {
      // Searches the lists made so far; a client learns an `ocrId` from such a list. The record
      // stays there and only its status changes.
      const found = [...records.values()].flat().find(({ ocrId }) => ocrId === params.ocrId)
      if (!found) return failure('未查询到该保险')
      Object.assign(found, { insureStatus: '0', insureStatusDes: '已撤销' })
      return null
    },
  }
}
