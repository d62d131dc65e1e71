/*
 * Answers the requests about cash that a collector has taken and must pass to the counter, working
 * on the takings list shared through `world`. A taking without `recordId` is still open.
 * Confirming a handover stamps one id and one time on the open takings of a pay source, and the
 * same objects then turn up in the finished lists instead. The handover lists see paid cash only,
 * whereas the last two payment queries read the whole list, whatever the pay type or state.
 */
import { pageInResult } from '../pages.ts'
import { formatNow } from '../time.ts'
import { failure, type SimHandler, type SimServer } from '../types.ts'
import { CASH, PAID, paySources, takings, type Taking } from './takings.ts'

/** Takings of one kind, as the counter receives them. */
function batches(list: Taking[], keyOf: (taking: Taking) => string) {
  // A Map keeps the order of insertion, so batches come out in the order in which their first
  // taking stands in the list.
  const groups = new Map<string, Taking[]>()
  for (const taking of list) groups.set(keyOf(taking), [...(groups.get(keyOf(taking)) ?? []), taking])
  return [...groups.values()].map((group) => {
    // A group is created together with its first taking, so it is never empty. Fields outside the
    // grouping key are simply those of that first taking.
    const [{ sysUserId, paySource, paySourceCH, payType, payTypeCH, recordId, handoverTime }] = group
    // Summed in whole cents so that fractions do not drift: 0.1 and 0.2 become 10 + 20 = 30 cents,
    // hence 0.3.
    const cents = group.reduce((total, { realPayMoney }) => total + Math.round(realPayMoney * 100), 0)
    return {
      id: recordId ?? '',
      sysUserId,
      paySource,
      paySourceCH,
      payType,
      payTypeCH,
      realPayMoneySum: cents / 100,
      realPayNum: group.length,
      ...(recordId && { createTime: handoverTime, receiverName: '苏晚晴' }),
    }
  })
}

/** Cash on its way from the collector to the counter, and the records of what he has taken. */
export const server: SimServer = (world) => {
  const { list } = world.share(takings)
  const cash = () => list.filter(({ payType, payState }) => payType === CASH && payState === PAID)
  const open = () => cash().filter(({ recordId }) => !recordId)
  const isWithin = ({ createTime }: { createTime?: string }, { beginDate, endDate }: Record<string, any>) => {
    // Dates compare as text, both bounds included. A row without a time gives '', which fails a
    // begin date but passes an end date.
    const date = createTime?.slice(0, 10) ?? ''
    return (!beginDate || date >= beginDate) && (!endDate || date <= endDate)
  }
  const payments =
    (wanted: (taking: Taking, params: Record<string, any>) => boolean): SimHandler =>
    ({ params }) =>
      pageInResult(
        cash().filter((taking) => wanted(taking, params)),
        params,
      )

  return {
    '/tolvar/paymentInfo/queryNotHandoverList': ({ params }) =>
      pageInResult(
        batches(open(), ({ paySource }) => paySource),
        params,
      ),
    '/tolvar/paymentInfo/queryFinishHandoverList': ({ params }) => {
      const done = batches(
        cash().filter(({ recordId }) => !!recordId),
        ({ recordId }) => recordId!,
      )
      // `createTime` of a batch is its handover time, so the dates asked for apply to the handover
      // and not to the payments.
      const wanted = done.filter(
        (batch) => (!params.paySource || batch.paySource === params.paySource) && isWithin(batch, params),
      )
      return pageInResult(wanted, params)
    },
    '/tolvar/paymentInfo/queryPageNotHandoverDunningList': payments(
      ({ recordId, paySource }, params) => !recordId && paySource === params.paySource,
    ),
    '/tolvar/paymentInfo/queryPageFinishDunningInfoRespList': payments(
      ({ recordId }, params) => recordId === params.recordId,
    ),
    '/tolvar/paymentInfo/confirmHandover': ({ params }) => {
      const { paySource, realPayNum, handoverNo } = JSON.parse(params.respJsonStr)
      const batch = open().filter((taking) => taking.paySource === paySource)
      // The count the collector saw must still hold. If he confirms 3 takings and a fourth has
      // come in since, nothing is stamped and he is told to refresh.
      if (batch.length !== Number(realPayNum)) return failure('待交接费用已变化，请刷新')
      for (const taking of batch) {
        taking.recordId = handoverNo || `H${list.length}`
        taking.handoverTime = formatNow()
      }
      return null
    },
    '/tolvar/paymentInfo/queryDunningInfoList': ({ params }) =>
      pageInResult(
        list.filter(({ userNo }) => !params.userNo || userNo === params.userNo),
        params,
      ),
    '/tolvar/homepage/analyze/getPayProductList': () =>
      Object.fromEntries(Object.entries(paySources).map(([code, name]) => [name, code])),
    '/tolvar/paymentInfo/queryDunningCount': ({ params }) => {
      const wanted = list.filter(
        (taking) => (!params.paySource || taking.paySource === params.paySource) && isWithin(taking, params),
      )
      // Sums `wanted` unless given the rows of one pay type, again in cents.
      const total = (key: 'payMoney' | 'realPayMoney', rows = wanted) =>
        rows.reduce((cents, taking) => cents + Math.round(taking[key] * 100), 0) / 100
      const types = [...new Set(wanted.map(({ payTypeCH }) => payTypeCH))]
      return {
        userCount: new Set(wanted.map(({ userNo }) => userNo)).size,
        totalPayMoney: total('payMoney'),
        totalRealPayMoney: total('realPayMoney'),
        dunningPayCountList: types.map((payTypeCH) => {
          const rows = wanted.filter((taking) => taking.payTypeCH === payTypeCH)
          return { payTypeCH, payCount: rows.length, totalRealPayMoney: total('realPayMoney', rows) }
        }),
      }
    },
  }
}
