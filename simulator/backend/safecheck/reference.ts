/*
 * Supplies the choices and templates that the inspection forms offer beside a record. Most
 * dictionaries are fixed lists keyed by type number, while areas and estates are drawn from the
 * households, so they hold only places where somebody lives. Two of the lists are also exported,
 * and the visits use the states to put a name to their results.
 */
import { people } from '../staff.ts'
import { households, type Household } from '../town.ts'
import type { SimServer } from '../types.ts'
import { collectionTemplates, objectTemplates } from './templates.ts'

/**
 * Keys are the positions counted from 1, as text. Putting a word in the middle shifts the keys of
 * all after it, and stored values then mean something else; new words belong at the end. A word
 * can't contain a space.
 */
const counted = (texts: string) => texts.split(' ').map((value, at) => ({ key: String(at + 1), value }))

/** The states that a household can be left in. */
export const safecheckStates = counted('正常 有隐患未处理 隐患已处理 拆表停用 到访不遇 拒绝入户')

/** What a customer can say about a visit. */
export const ratings = counted('仪容仪表 服务态度 讲解清楚')

interface Entry {
  key: string
  value: string
  /**
   * The key of the entry in another dictionary that this one belongs to.
   */
  parentKey?: string
  /** What the system that the meters come from calls it. */
  outSystemValue?: string
}

/**
 * Type 34 repeats the tagNames of inspections.ts, where a tag id is the position in the list: 3,5
 * becomes 养狗,需预约. Both must keep the same order. In type 47 the first two entries get parentKey 1
 * and the last two 2, the keys of type 6. A type that isn't here is answered with an empty list.
 */
const dictionaries: Record<string, Entry[]> = {
  2: counted('天然气 液化气'),
  3: counted('IC卡气量表 IC卡金额表 物联网表 后付费表 流量计 水表'),
  4: counted('正常 有隐患 到访不遇 拒绝入户'),
  6: counted('居民 工商户'),
  13: counted('左进 右进'),
  21: counted('重大 较大 一般'),
  31: safecheckStates,
  34: counted('独居老人 出租房 养狗 长期无人 需预约'),
  37: ratings,
  38: counted('按提交次数 按户数'),
  46: counted('盗用燃气 私改管线 拒绝安检 恶意欠费'),
  /** Each belongs to a customer type. */
  47: counted('普通住宅 别墅 餐饮 酒店').map((type, at) => ({ ...type, parentKey: at < 2 ? '1' : '2' })),
  50: counted('镀锌管 铝塑管 不锈钢波纹管').map((one) => ({ ...one, outSystemValue: `GL${one.key}` })),
  52: counted('厨房 浴室 阳台'),
  53: counted('合格 照片不清 漏检隐患 与现场不符'),
  55: counted('认可 申诉'),
}

/** The areas, and the estates of one. */
const AREAS = '10'
const ESTATES = '11'

/**
 * For AREAS every household counts and the area is ignored; for ESTATES only those of the given
 * area do, so an unknown or absent area gives no entries.
 */
function places(customers: Household[], dictType: string, area: string) {
  const entries = customers
    .filter(({ areasId }) => dictType === AREAS || areasId === area)
    .map((one): [string, string] =>
      dictType === AREAS ? [one.areasId, one.areaName] : [one.housingEstateId, one.housingEstateName],
    )
  // The map leaves one entry for each id, however many households share it.
  return [...new Map(entries)].map(([key, value]) => ({ key, value }))
}

const option = (dictId: string, dictName: string) => ({ dictId, dictName })

/** What every form of the security check needs beside its record. */
export const server: SimServer = (world) => ({
  '/safecheck/mobile/getDataDictionary': ({ params }) =>
    [params.dictTypes].flat().map((dictType) => ({
      dictType,
      list: [AREAS, ESTATES].includes(String(dictType))
        ? places(world.share(households), String(dictType), params.keyId)
        : (dictionaries[dictType] ?? []),
    })),
  '/safecheck/mobile/templet/getAllObject': () => objectTemplates,
  '/safecheck/mobile/templet/getAllDeviceCollection': () => collectionTemplates,
  '/safecheck/mobile/getChangeWayList': () => [
    option('1', '当场整改'),
    option('2', '限期整改'),
    option('3', '停气整改'),
  ],
  '/safecheck/mobile/getExcuteNotifyList': () => [
    option('1', '已发放安全手册'),
    option('2', '已讲解用气常识'),
    option('3', '已提醒购买保险'),
  ],
  '/safecheck/mobile/getProtocol': () => ({
    title: '入户安全宣讲',
    content:
      '<p>使用燃气时请保持通风，人离火灭。</p><p>闻到异味时：<b>关阀门、开窗户、到室外打抢修电话</b>，不要开关电器。</p>',
  }),
  '/safecheck/mobile/user/getSafeCheckUserList': () =>
    people.map(({ accountNo, userName }) => ({ sysUserId: accountNo, sysUserName: userName })),
  '/safecheck/mobile/templet/show': () => ({
    templetDetailList: [
      { enName: 'userName', name: '用户名', type: 1, required: 1, modifyEdit: 0 },
      { enName: 'mobile', name: '户主电话', type: 15, modifyEdit: 0, fieldLength: 20 },
      { enName: 'telephone', name: '座机', type: 15, modifyEdit: 0, fieldLength: 20 },
      { enName: 'contactTel', name: '联系电话', type: 15, modifyEdit: 0, fieldLength: 20 },
      { enName: 'otherInfo', name: '其它信息', type: 1, modifyEdit: 0, fieldLength: 100 },
    ],
  }),
  '/safecheck/mobile/getStuffList': () => [
    { stuffId: 'S1', stuffName: '不锈钢波纹管 1.5 米', price: 59, priceUnit: '根' },
    { stuffId: 'S2', stuffName: '自闭阀', price: 19.9, priceUnit: '个' },
    { stuffId: 'S3', stuffName: '管卡', price: 2.5, priceUnit: '对' },
    { stuffId: 'S4', stuffName: '家用报警器', price: 168, priceUnit: '台' },
  ],
  '/safecheck/mobile/pay/getPayTypeList': () => ['0000', '0103'],
})
