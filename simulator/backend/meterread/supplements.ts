/*
 * Handles two things apart from the plans: readings handed in for meters at large, and the gas
 * appliances recorded for a customer. The meters on offer are derived from the book at each
 * request, whereas the readings sent in are collected in a list of their own and do not alter the
 * book. Appliances are stored per customer in groups, and a new submission replaces just the
 * groups it contains. Both collections are in memory and start empty with the server.
 */
import { pageInResult, page } from '../pages.ts'
import { formatNow } from '../time.ts'
import { type SimServer } from '../types.ts'
import { bookOf, period } from './book.ts'

/**
 * Request parameter on the left, field of the row on the right; they differ for the address.
 */
const FILTERS = {
  userNo: 'userNo',
  userName: 'userName',
  address: 'addressDesc',
  meterNo: 'meterNo',
} as const

/**
 * A missing parameter becomes an empty string, which every text contains, so it filters nothing. A
 * row that lacks a field is found as long as that field is not searched for.
 */
const matches = (row: Record<string, any>, params: Record<string, any>) =>
  Object.entries(FILTERS).every(([name, own]) => String(row[own] ?? '').includes(params[name] ?? ''))

/** Readings outside all plans, and the gas appliances of the old work-order server. */
export const server: SimServer = (world) => {
  const book = bookOf(world)
  // Newest first. The entries are what the app sent, so a search can match just on the fields it
  // included.
  const supplements: Record<string, any>[] = []
  const appliances = new Map<string, { yongjuclassify: number; deviceList: object[] }[]>()

  // One row per meter of kinds below 6, for customers who have a number. Kinds below 3 get model
  // flag 1 and a valve mode, which is '2' for kind 1 and '1' for kind 2; from kind 3 on the flag
  // is 0 and the mode empty. The record id comes from the meter's id and so stays the same between
  // requests.
  const meters = () =>
    book.customers
      .filter(({ userNo }) => userNo)
      .flatMap((customer) =>
        customer.meters
          .filter(({ kind }) => kind < 6)
          .map((meter) => ({
            taskRecordId: `B${meter.meterId}`,
            userName: customer.userName,
            userNo: customer.userNo,
            innerUserNo: customer.innerUserNo,
            userType: customer.userType,
            mobile: customer.mobile,
            addressDesc: customer.addressDesc,
            meterId: meter.meterId,
            meterNo: meter.meterNo,
            meterModel: meter.meterModel,
            meterModelFlag: Number(meter.kind < 3),
            valveControlMode: meter.kind < 3 ? (meter.kind === 1 ? '2' : '1') : '',
            lastMeterNum: meter.lastMeterNum,
            totalBuygasQuantity: meter.totalBuygasQuantity,
            meterreadPeriod: period,
            recordState: 0,
            extend: '',
            time: '1',
          })),
      )

  return {
    '/meterread/mobile/record/listUserReadInfo': ({ params }) =>
      page(
        meters().filter((row) => matches(row, params)),
        params,
      ),
    '/meterread/mobile/record/supplementRecordList': ({ params }) =>
      pageInResult(
        supplements.filter((row) => matches(row, params)),
        params,
      ),
    '/meterread/mobile/record/supplementProcess': ({ params }) => {
      for (const entry of JSON.parse(params.reqJsonArray)) {
        const record = { ...entry, recordState: 1, lastMeterreadDate: formatNow() }
        // The record stands both as the row and as the single member of its `recordList`, so it
        // can be read either way. Since entries are put in front one by one, a batch of a and b
        // ends up as b, a.
        supplements.unshift({ ...record, recordList: [record] })
      }
      return null
    },

    '/mobileTessly/wodict/queryList': () => {
      // Ids count from '1' anew in each list, so an entry is identified by its dictionary type,
      // its `dictExt` and the id together.
      const entries = (...names: string[]) =>
        names.map((dictName, at) => ({ dictId: String(at + 1), dictName }))
      // The same brands are offered under all five `dictExt` values of type 82.
      const brands = entries('栖川厨电', '临江电器', '远山')
      return [
        ...['1', '2', '3', '4', '6'].map((dictExt) => ({ dictType: 82, dictExt, dictList: brands })),
        { dictType: 83, dictExt: '', dictList: entries('1.5米', '2米') },
        { dictType: 84, dictExt: '1', dictList: entries('嵌入式', '台式') },
        { dictType: 84, dictExt: '2', dictList: entries('强排式', '平衡式') },
        { dictType: 85, dictExt: '', dictList: entries('双眼灶', '单眼灶') },
        { dictType: 86, dictExt: '', dictList: entries('正常', '偏低') },
        { dictType: 88, dictExt: '', dictList: entries('不锈钢', '玻璃') },
      ]
    },
    '/mobileTessly/queryGasDevice': ({ params }) => appliances.get(params.userNo) ?? [],
    '/mobileTessly/insertOrUpdateGasDevice': ({ params }) => {
      const groups: { yongjuclassify: number; deviceList: any[] }[] = JSON.parse(params.deviceInfo)
      // The customer's number is read from the first device of the first group and used for the
      // whole submission. At least one group with one device is therefore required; an empty list
      // throws.
      const userNo = groups[0].deviceList[0].useroldId
      // With groups 1 and 2 stored and 2 and 3 sent, group 1 is kept here, 2 gives way to the new
      // one and 3 is added.
      const kept = (appliances.get(userNo) ?? []).filter(
        (one) => !groups.some(({ yongjuclassify }) => yongjuclassify === one.yongjuclassify),
      )
      // Stores the first device of a group. Its id is built from the class and the customer, so
      // class 2 for customer 1001 gives 'D21001'; an `id` in the sent device takes precedence
      // because it is spread later.
      const stored = groups.map((group) => ({
        ...group,
        deviceList: [{ id: `D${group.yongjuclassify}${userNo}`, ...group.deviceList[0] }],
      }))
      appliances.set(userNo, [...kept, ...stored])
      return null
    },
  }
}
