/*
 * Lists the materials that workers hold, with amounts drawn, used and returned. Both queries read
 * one fixed table and filter it by name; the first also filters by category and renames the
 * columns, the second returns a page of the raw rows.
 */
import { pageInResult } from '../pages.ts'
import type { SimServer } from '../types.ts'

const categories = ['阀门', '管材', '表具配件']

/**
 * The surplus is what was drawn less what was returned and used. At index 5 that is 25 - 1 - 17 =
 * 7, so a change to one formula needs the same change in surplusCount.
 */
const stock = Array.from({ length: 25 }, (_, at) => ({
  stuffId: at + 1,
  stuffName: `${['灶前阀', '不锈钢波纹管', '密封圈', '自闭阀', '管箍'][at % 5]} DN${15 + (at % 4) * 5}`,
  categoryId: String((at % 3) + 1),
  outCount: 20 + at,
  refundCount: at % 4,
  useCount: 12 + (at % 6),
  surplusCount: 8 + at - (at % 4) - (at % 6),
}))

/** The materials in the workers' hands. */
export const server: SimServer = () => ({
  '/workorder/mobile/stuff/initStuffCategory': () =>
    categories.map((label, at) => ({ label, value: String(at + 1) })),
  '/workorder/mobile/stuff/queryUseInfoList': ({ params }) =>
    stock
      .filter(
        ({ stuffName, categoryId }) =>
          stuffName.includes(params.name ?? '') && (!params.categoryId || categoryId === params.categoryId),
      )
      .map(({ stuffName, categoryId, surplusCount, useCount, refundCount }) => ({
        categoryName: categories[Number(categoryId) - 1],
        name: stuffName,
        stockAmount: surplusCount,
        useAmount: useCount,
        returnAmount: refundCount,
      })),
  '/workorder/mobile/stuff/statistics': ({ params }) =>
    pageInResult(
      stock.filter(({ stuffName }) => stuffName.includes(params.stuffName ?? '')),
      params,
    ),
})
