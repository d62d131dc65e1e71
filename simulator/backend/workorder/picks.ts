/*
 * Lets workers order materials from a warehouse and follow or close those orders. The stock itself
 * is computed from fixed figures and never changes; what is free is that stock less the amounts on
 * open pick orders. Closing a pick order therefore releases its materials without any booking
 * back. The pick orders live in the closure of the server, so each server starts with none.
 */
import { pageInResult } from '../pages.ts'
import { formatNow } from '../time.ts'
import { failure, type SimServer } from '../types.ts'

const OPEN = 0
const CLOSED = 3

interface Pick {
  id: string
  workorderId: string
  orderNo: string
  status: number
  statusStr: string
  warehouseName: string
  createTime: string
  lines: { stuffId: number; amount: number }[]
}

const warehouses = [
  { label: '城东仓库', value: '1' },
  { label: '城西仓库', value: '2' },
]

/**
 * Prices go with names by position. Warehouse '1' holds 5, 9, 13 and 17 pieces, any other 3 of
 * each.
 */
const stuffOf = (warehouseId: string) =>
  ['灶前阀', '密封圈', '不锈钢波纹管', '自闭阀'].map((name, at) => ({
    ...{ id: at + 1, name, unit: '个', pricePlan: [45, 2.5, 38, 62][at], type: 1 },
    stockAmount: warehouseId === '1' ? 5 + at * 4 : 3,
  }))

/** Materials that workers draw from the warehouses; what is drawn is no longer free. */
export const server: SimServer = () => {
  const picks: Pick[] = []
  // With 5 in stock, an open order for 2 leaves 3, and one for 7 shows 0, as the stock list does
  // not go below zero. Amounts must arrive as numbers, since plus would join texts.
  const reserved = (stuffId: number) =>
    picks
      .filter(({ status }) => status === OPEN)
      .flatMap(({ lines }) => lines)
      .reduce((sum, line) => sum + (line.stuffId === stuffId ? line.amount : 0), 0)

  return {
    '/workorder/mobile/pickOrder/warehouseList': () => warehouses,
    '/workorder/mobile/pickOrder/stuffStockList': ({ params }) =>
      pageInResult(
        stuffOf(params.warehouseId)
          .filter(({ name }) => name.includes(params.name ?? ''))
          .map((stuff) => ({ ...stuff, stockAmount: Math.max(0, stuff.stockAmount - reserved(stuff.id)) })),
        params,
      ),
    '/workorder/mobile/pickOrder/save': ({ params }) => {
      // Closed orders stay in the list, so its length plus one is a new number each time: first
      // 'PK1' and 'LL20260001'.
      const number = picks.length + 1
      picks.unshift({
        id: `PK${number}`,
        workorderId: params.workorderId,
        orderNo: `LL2026${String(number).padStart(4, '0')}`,
        status: OPEN,
        statusStr: '未出库',
        warehouseName: params.warehouseName,
        createTime: formatNow(),
        lines: JSON.parse(params.pickDetails),
      })
      return null
    },
    '/workorder/mobile/pickOrder/list': ({ params }) =>
      picks.filter(({ workorderId }) => workorderId === params.workorderId),
    '/workorder/mobile/pickOrder/close': ({ params }) => {
      const pick = picks.find(({ id }) => id === params.id)
      // Refuses an unknown id and a second closing alike.
      if (pick?.status !== OPEN) return failure('该领料单不能关闭')
      return void Object.assign(pick, { status: CLOSED, statusStr: '已关闭' })
    },
    '/workorder/mobile/pickOrder/detailList': ({ params }) =>
      (picks.find(({ id }) => id === params.id)?.lines ?? []).map(({ stuffId, amount }) => {
        const stuff = stuffOf('1').find(({ id }) => id === stuffId)
        return {
          ...{ id: stuffId, stuffName: stuff?.name, amount, useAmount: 0, outAmount: 0 },
          ...{ stockAmount: stuff?.stockAmount, lockAmount: amount },
        }
      }),
  }
}
