/*
 * Answers lookups about customers, their meters, their gas bills and their last safety check. They
 * rest on the world's shared `households`, and the phone number is the one thing written back. The
 * fee list and the check record are computed at each call relative to `day`, so nothing of them is
 * stored.
 */
import { day } from '../time.ts'
import { households } from '../town.ts'
import { failure, type SimServer } from '../types.ts'

const PAID = 12
const OPEN = 11

/** What the work-order server tells of the customer behind an order. */
export const server: SimServer = (world) => {
  const all = world.share(households)
  const byNo = (userNo: unknown) => all.find((customer) => customer.userNo === userNo)
  // Turns a missing filter into '', which every string contains, so `queryUserList` ignores
  // filters that were not sent.
  const text = (value: unknown) => String(value ?? '')

  return {
    '/datasource/queryUserList': ({ params }) => {
      const { userNo, userName, telephone, address } = params
      const fits = (customer: (typeof all)[number]) =>
        (!userNo || customer.userNo === userNo) &&
        customer.userName.includes(text(userName)) &&
        customer.mobile.includes(text(telephone)) &&
        customer.addressDesc.includes(text(address))
      return all.filter(fits).map((customer) => ({
        id: customer.userId,
        userNo: customer.userNo,
        userName: customer.userName,
        userPhone: customer.mobile,
        userAddress: customer.addressDesc,
      }))
    },
    '/datasource/meter/queryMeterInfo': ({ params }) =>
      (byNo(params.userNo)?.meters ?? []).map(({ meterId, meterNo, meterModel, kind, inletDirection }) => ({
        meterId,
        meterNo,
        meterDes: meterModel,
        gasDirection: inletDirection === '1' ? '左进' : '右进',
        isRemote: kind === 3 ? '1' : '0',
      })),
    '/workorder/mobile/order/syncUpdUserInfo': ({ params }) => {
      const customer = byNo(params.userNo)
      if (!customer) return failure('未查询到该用户')
      // Changes the shared customer itself, so the new number also shows in `queryUserList` and in
      // other servers of this world.
      customer.mobile = params.userPhone
      return null
    },
    '/workorder/mobile/order/syncUpdMeterInfo': () => null,
    '/datasource/meter/getFeeList': ({ params }) => {
      const customer = byNo(params.userNo)
      // An unknown customer, or any year but the current one, gives an empty list and not a
      // failure.
      if (!customer || params.accountPeriod !== day().slice(0, 4)) return []
      // Row 1, for example: 12 + 3 = 15 units, 15 × 3.16 = '47.40', readings 280 to 295, produced
      // on `day(-60)` and paid on `day(-55)`.
      return Array.from({ length: 4 }, (_, at) => {
        const billingQty = 12 + at * 3
        const payableAmt = (billingQty * 3.16).toFixed(2)
        // Just the newest row can be open, and only if the customer has something in `bills`; an
        // open row has an empty `realAmt` and `payTime`.
        const isOpen = at === 0 && customer.bills.length > 0
        return {
          meterReadPeriod: day(-30 * (at + 1)).slice(0, 7),
          lastMeterReading: 300 - at * 20,
          thisMeterReading: 300 - at * 20 + billingQty,
          billingQty,
          billingQty1: billingQty,
          payableAmt,
          state: isOpen ? OPEN : PAID,
          realAmt: isOpen ? '' : payableAmt,
          costProduceDate: day(-30 * (at + 1)),
          payTime: isOpen ? '' : day(-30 * (at + 1) + 5),
        }
      })
    },
    '/datasource/getSafeCheckRecord': ({ params }) =>
      byNo(params.userNo)
        ? [
            {
              execTime: `${day(-180)} 10:20:00`,
              sysUserName: '何守田',
              safecheckStateDesc: '安检完成',
              problemDesc: '灶具连接管老化',
            },
          ]
        : [],
    '/workorder/mobile/page/valve': ({ params }) => [
      { name: '户号', value: params.userNo },
      { name: '表号', value: params.meterNo },
      { name: '阀门状态', value: '开启' },
    ],
  }
}
