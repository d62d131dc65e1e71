/*
 * Takes corrections to customers and meters and reads back meter details and tags. Changes to
 * meters and customers are written onto the objects found through the book, so later lookups there
 * show them. Two kinds of tags are kept apart: tagIds live on the planned entries of the book,
 * while front tags live in a map of this server. A write answers null when it is accepted and a
 * failure when its target or data is missing.
 */
import { failure, type SimServer } from '../types.ts'
import { bookOf } from './book.ts'

/**
 * Picks the parameters that were sent and renames them to the object's own keys: guardCard '77'
 * becomes cardNo '77'. Absent ones are dropped, so that Object.assign keeps the old value; an
 * empty string counts as sent and overwrites it.
 */
const given = (params: Record<string, any>, names: Record<string, string>) =>
  Object.fromEntries(
    Object.entries(names)
      .filter(([name]) => params[name] !== undefined)
      .map(([name, own]) => [own, params[name]]),
  )

/**
 * A template with all values 0 and codes F1 to F3. Users of it spread each tag into a new object,
 * which keeps these zeros intact.
 */
const FRONT_TAGS = ['大客户', '预付费', '黑名单'].map((tagName, at) => ({
  tagCode: `F${at + 1}`,
  tagName,
  tagValue: 0,
}))

/** What a reader corrects about customers and meters, and how he marks them. */
export const server: SimServer = (world) => {
  const book = bookOf(world)
  const frontTags = new Map<string, typeof FRONT_TAGS>()
  // Saved tags win. Until some are saved, the remainder of the number by 4 chooses one: 1001
  // leaves 1 and turns on F2, while 1003 leaves 3 and turns on none.
  const tagsOf = (userNo: string) =>
    frontTags.get(userNo) ??
    FRONT_TAGS.map((tag, at) => ({ ...tag, tagValue: Number(Number(userNo) % 4 === at) }))

  const correctMeter = (params: Record<string, any>) => {
    const meter = book.meter(params.meterId)
    if (!meter) return failure('未查询到表具')
    Object.assign(
      meter,
      given(params, { meterNo: 'meterNo', gasDirection: 'inletDirection', guardCard: 'cardNo' }),
    )
    return null
  }

  return {
    '/meterread/mobile/editUser': ({ params }) => correctMeter(params),
    '/meterread/mobile/modifyMeterInfoSyncToFront': ({ params }) => correctMeter(params),
    '/meterread/mobile/editUserMuliti': ({ params }) => {
      const customer = book.customers.find(({ innerUserNo }) => innerUserNo === params.innerUserNo)
      if (!customer) return failure('未查询到用户')
      Object.assign(customer, given(params, { mobile: 'mobile', contactPhone: 'telephone' }))
      return null
    },
    '/meterread/mobile/refreshRecordUserMeterDetails': ({ params }) => ({
      totalBuyQty: (book.meter(params.meterId)?.totalBuygasQuantity ?? 0) + 20,
      averageQty: 18,
    }),
    '/meterread/mobile/record/queryMeterInfoById': ({ params }) => {
      const meter = book.meter(params.meterId)
      if (!meter) return null
      // Only a meter of kind 2 gets the two balance keys; for others they are absent, not zero.
      return {
        meterId: meter.meterId,
        meterNo: meter.meterNo,
        meterDesc: meter.meterModel,
        gasDirection: meter.inletDirection,
        guardCard: meter.cardNo,
        ...(meter.kind === 2 ? { meterBalanceAmt: 86.2, lastMeterBalanceAmt: 120 } : {}),
        averageQty: 18,
      }
    },
    '/meterread/mobile/record/queryMeterDetails': ({ params }) => {
      const meter = book.meter(params.meterId)
      if (!meter) return []
      return [
        { key: 'manufactor', label: '生产厂家', value: meter.manufactor },
        { key: 'meterModel', label: '表具型号', value: meter.meterModel },
        { key: 'installDate', label: '安装日期', value: meter.installDate },
        { key: 'cardNo', label: '卡号', value: meter.cardNo },
        { key: 'lastBuyDate', label: '上次购气日期', value: meter.installDate },
        { key: 'totalBuyQty', label: '累计购气量', value: meter.totalBuygasQuantity },
        { key: 'totalBuyNum', label: '购气次数', value: 12 },
        { key: 'totalBuyAmt', label: '累计购气金额', value: meter.totalBuygasAmount },
        { key: 'lastBuyAmt', label: '上次购气金额', value: 100 },
      ]
    },
    '/meterread/mobile/user/editUserTags': ({ params }) => {
      const customer = book.byNo(params.userNo)
      // A customer may stand in several plans, so every entry of his is changed. For an unknown
      // number the userId is undefined, which matches no entry, and the answer is still null.
      for (const planned of book.planned) {
        if (planned.userId === customer?.userId) planned.tagIds = params.tagIds ?? ''
      }
      return null
    },
    '/meterread/mobile/queryUserTag': ({ params }) => tagsOf(params.userNo),
    '/meterread/mobile/updateUserTag': ({ params }) => {
      const changed: { tagCode: string; tagValue: number }[] = JSON.parse(params.tagListStr)
      // The list sent replaces the whole state: a tag missing from it falls to 0. Sending only F2
      // with 1 stores F1 0, F2 1 and F3 0, even if F1 was on before.
      const valueOf = (code: string) => changed.find(({ tagCode }) => tagCode === code)?.tagValue ?? 0
      frontTags.set(
        params.userNo,
        FRONT_TAGS.map((tag) => ({ ...tag, tagValue: valueOf(tag.tagCode) })),
      )
      return null
    },
    '/meterread/mobile/queryUserNoBindWechatUserList': ({ params }) => ({
      name: '栖川燃气服务号',
      qrcodeUrl: `https://wechat.invalid/bind?userNo=${params.userNo}`,
      bindWechatUserList:
        Number(params.userNo) % 2
          ? [{ id: '1', name: '晴天', userNo: params.userNo, concernTime: '2023-05-06 07:08:09.0' }]
          : [],
    }),
    '/meterread/mobile/workOrder/turnWorkOrder': ({ params }) => {
      // The order arrives as JSON text in reqJson, and each of the three values must be non-empty.
      const { handlerGroupId, subTypeId, content } = JSON.parse(params.reqJson)
      return handlerGroupId && subTypeId && content ? null : failure('工单信息不完整')
    },
  }
}
