/*
 * Defines what a work order is and creates the sample orders the simulator starts with. Each
 * sample names a household and a type and lists just what differs; makeOrder fills in the rest
 * from the household and from defaults. The same function builds the orders entered later through
 * the creation form. Records hold codes and account numbers, and shown adds the texts for them to
 * a copy on the way out.
 */
import { people } from '../staff.ts'
import { day, formatNow } from '../time.ts'
import { households, type Household } from '../town.ts'

/** What becomes of an order, as its codes tell: above 250 nobody works on it any more. */
export const State = {
  toAudit: '0',
  pool: '100',
  open: '201',
  suspended: '240',
  finishToAudit: '290',
  finished: '300',
  cancelled: '310',
}

/**
 * Also feeds the status picker in flow.ts through its entries. A new state needs a text here, or
 * shown returns it with statusStr undefined.
 */
export const stateTexts: Record<string, string> = {
  [State.toAudit]: '待审核',
  [State.pool]: '未派工',
  [State.open]: '处理中',
  [State.suspended]: '已挂起',
  [State.finishToAudit]: '完结待审',
  [State.finished]: '已完结',
  [State.cancelled]: '作废',
}

/**
 * Only the fields named here have a type. Any other key is accepted as any, which lets the search
 * read fields by name but also lets a misspelt key compile.
 */
export interface SimOrder extends Record<string, any> {
  id: string
  status: string
  acceptPersonId: string
  createPersonId: string
  userNo: string
  updateTime: string
}

/**
 * The ids are what typeId holds, and the creation form numbers its type options by position, so
 * both must keep the same order.
 */
export const orderTypes = [
  { id: '1', name: '维修' },
  { id: '2', name: '换表' },
  { id: '3', name: '通气' },
  { id: '4', name: '隐患整改' },
]

/**
 * An empty or unknown account gives an empty name, as for orders in the pool that have no worker.
 */
const nameOf = (accountNo: string) => people.find((person) => person.accountNo === accountNo)?.userName ?? ''

/**
 * One array serves all orders built by makeOrder. To change the operations of a single order, give
 * it a new array instead of altering this one.
 */
const ACTIONS = ['16', '17', '7', '9', '18', '19', '20', '23', '104']

/**
 * The defaults describe an order taken by 8001 yesterday at 09:30 and begun today at 08:50. The
 * argument more is spread last and so overrides any of them, including the id. Number 7 gives id
 * '5007' and workorderNo 'GD202600007'.
 */
export function makeOrder(
  number: number,
  customer: Household,
  typeId: string,
  more: Partial<SimOrder> = {},
): SimOrder {
  return {
    id: `${5000 + number}`,
    workorderNo: `GD2026${String(number).padStart(5, '0')}`,
    typeId,
    typeName: orderTypes.find(({ id }) => id === typeId)?.name,
    status: State.open,
    priorityId: 1,
    userNo: customer.userNo,
    userName: customer.userName,
    userPhone: customer.mobile,
    userAddress: customer.addressDesc,
    addressDesc: customer.addressDesc,
    addressId: customer.addressId,
    adderssId: customer.addressId,
    meterNo: customer.meters[0]?.meterNo ?? '',
    residentType: customer.userType,
    xyCoordinates: `${customer.lat},${customer.lng}`,
    description: '用户来电报修，请尽快上门。',
    workorderSourceDesc: '客服热线',
    acceptPersonId: '8001',
    createPersonId: '8004',
    createTime: `${day(-1)} 09:10:00`,
    acceptTime: `${day(-1)} 09:30:00`,
    updateTime: formatNow(),
    receiving: 1,
    departureTime: `${day()} 08:30:00`,
    startTime: `${day()} 08:50:00`,
    contact: 0,
    topFlag: 0,
    contactStr: '未致电',
    operations: ACTIONS,
    userofSafeExist: true,
    ...more,
  }
}

/**
 * Row positions become order numbers, from '5001' to '5015'. A row put in the middle renumbers
 * those after it, so new samples belong at the end.
 */
function samples(): SimOrder[] {
  const customers = households()
  // Undoes the default start times for orders on which work has not begun.
  const fresh = { receiving: 0, departureTime: '', startTime: '' }
  const orders: [userNo: string, typeId: string, more: Partial<SimOrder>][] = [
    ['10015', '1', { description: '灶具点不着火，用户称电池已更换。', priorityId: 2, ...fresh }],
    ['10016', '2', { description: '表具到期更换，一户两表。', taskIds: 'T1|T2' }],
    [
      '10017',
      '1',
      {
        description: '燃气灶漏气报修。',
        priorityId: 3,
        delayTime: `${day(1)} 09:00`,
      },
    ],
    ['10024', '2', { description: '三块表具核对。', taskIds: 'T1|T4|T5', timeOutDes: '超时2小时' }],
    [
      '10101',
      '4',
      {
        description: '安检隐患整改：软管老化、私改管线。',
        channelResource: 6,
        workorderSourceDesc: '安检',
      },
    ],
    ['10110', '3', { description: '新装通气点火。', ...fresh, markCodes: '1|2' }],
    ['10114', '1', { description: '预收费维修。', prePayId: 'PP1', receiving: 0 }],
    [
      '10018',
      '1',
      {
        status: State.finished,
        finishTime: `${day(-2)} 15:20:00`,
        costTime: 1560,
      },
    ],
    [
      '10019',
      '3',
      {
        status: State.finishToAudit,
        finishTime: `${day(-1)} 17:02:00`,
        costTime: 940,
      },
    ],
    ['10020', '1', { status: State.suspended, processingExplain: '等待配件' }],
    ['10021', '1', { status: State.pool, acceptPersonId: '', createPersonId: '8001' }],
    ['10022', '2', { status: State.pool, acceptPersonId: '', returnRemarkText: '不在本人片区' }],
    ['10023', '3', { status: State.toAudit, acceptPersonId: '' }],
    ['10026', '1', { acceptPersonId: '8003' }],
    [
      '10105',
      '1',
      {
        receiveConfirmFlag: 1,
        receiveConfirmLable: 1,
        lastTransferContent: '请协助处理',
      },
    ],
  ]
  return orders.map(([userNo, typeId, more], at) => {
    // Each userNo above must exist among the households. The exclamation mark only quiets the
    // compiler; a missing one would throw inside makeOrder.
    const customer = customers.find((one) => one.userNo === userNo)!
    return makeOrder(at + 1, customer, typeId, more)
  })
}

/** All orders of the utility, whoever works on them: `world.share(workOrders)`. */
export const workOrders = () => ({ list: samples() })

/** An order as lists and details show it. */
export const shown = (order: SimOrder) => ({
  ...order,
  statusStr: stateTexts[order.status],
  acceptPersonName: nameOf(order.acceptPersonId),
})
