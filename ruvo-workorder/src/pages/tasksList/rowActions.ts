/*
 * Decides which actions a row of the order list offers, depending on the tab, the order's state,
 * the worker's rights and the tenant's flags. Each entry carries a click handler that opens a
 * dialog through the list, sends a request at once, or leaves for the dialler or the map. Requests
 * without a dialog run through one helper, which tells the list when they have ended, whether they
 * succeeded or not. An order that awaits its receiver is dealt with before the other entries of
 * the open tab are built.
 */
import { geocode, tellFailure, toast } from '#framework'
import { ask, flagOn, type TenantFlagMap } from '#ui'
import type { RowEntry } from '../../components/rowMenu.vue'
import { ACTION, STATUS } from '../../constants'
import { mayDo } from '../../lists/orderList'
import * as dialogs from '../../lists/rowDialogs'
import type { ListedOrder } from '../../record/orderCard'
import type { Id } from '../../record/types'
import { dropOrderDraft, keepWhileSuspended } from '../../service/drafts'
import { askOrder, confirmReceived, depart } from '../../service/order'

/**
 * Compared strictly with the list's active tab, which therefore has to be a number and not its
 * text.
 */
export const Tab = { open: 0, finished: 1, created: 2, received: 3 }

const HANDED_OVER = 1
const ACCEPTED = 2

/** What the list does for its rows. */
interface TasksList {
  tenantFlag: TenantFlagMap
  active: number
  marks: { label: string; value: Id }[]
  openDialog(order: ListedOrder, dialog: dialogs.RowDialog): void
  dialogDone(): void
  sendOnce(run: () => Promise<void>): Promise<void>
  ulmOpenPage(page: { name: string; params: object }): void
}

/** The worker has handed it to another, who has not answered yet. */
export const waitsForReceiver = ({ receiveConfirmFlag }: ListedOrder, flags: TenantFlagMap) =>
  flagOn(flags, 'transferNeedsConfirmationFlag') && receiveConfirmFlag === HANDED_OVER

/** Something that needs no further word; the list then shows what has become of it. */
const change = (list: TasksList, act: () => Promise<unknown>, done = '') =>
  list.sendOnce(async () => {
    // Nothing is caught here: a failure skips the success message, still runs the last step, and
    // is passed on to sendOnce.
    try {
      await act()
      if (done) toast.success(done)
    } finally {
      list.dialogDone()
    }
  })

/** The dialler opens at once; that the customer was called is noted beside it. */
function call(order: ListedOrder) {
  window.location.href = `tel:${order.userPhone}`
  // Not awaited, so a slow or failing note doesn't hold up the call. The row is marked as called
  // only once the server has answered.
  askOrder('mobileRemark', order.id, { contact: 1 }).then(
    () => Object.assign(order, { contact: 1, contactStr: '已致电' }),
    tellFailure,
  )
}

/** Its draft waits until the order is put back. */
function suspending(order: ListedOrder): dialogs.RowDialog {
  const dialog = dialogs.suspending(order)
  // The draft is touched only after the server has accepted the suspension. If that second step
  // fails it is merely logged, because the order is suspended by then and the dialog should still
  // count as done.
  const send = async (values: Record<string, any>) => {
    await dialog.send(values)
    await keepWhileSuspended(order.id).catch(console.error)
  }
  return { ...dialog, send }
}

async function navigate(list: TasksList, { xyCoordinates, userAddress: name = '' }: ListedOrder) {
  // Expects latitude before longitude, as in "30.5,114.3". Without coordinates the split gives a
  // single empty text, longitude is undefined, and the address is looked up instead.
  let [latitude, longitude]: (string | number)[] = (xyCoordinates ?? '').split(',')
  if (!longitude) {
    let place
    try {
      place = await geocode(name)
    } catch (failure) {
      // A failed lookup ends here and no map opens. A lookup that merely finds nothing goes on,
      // and the map gets the address alone.
      return console.error(failure)
    }
    if (place) ({ lat: latitude, lng: longitude } = place)
  }
  // Text that is no number becomes the empty text instead of NaN; so does a coordinate of exactly
  // 0.
  const target = { latitude: Number(latitude) || '', longitude: Number(longitude) || '', name }
  list.ulmOpenPage({ name: 'BDmap', params: { target } })
}

function openEntries(list: TasksList, order: ListedOrder): RowEntry[] {
  const { tenantFlag: flags, marks } = list
  const { id } = order
  const on = (name: string) => flagOn(flags, name)
  const may = (code: string) => mayDo(order, code)
  // The dialog is made at the click, not with the menu, so it starts from the order as it is at
  // that moment.
  const show = (make: (order: ListedOrder) => dialogs.RowDialog) => () => list.openDialog(order, make(order))
  const act = (run: () => Promise<unknown>, done?: string) => () => change(list, run, done)
  // If the user declines, nothing is sent and the list isn't told of anything.
  const asked = (message: string, run: () => Promise<unknown>, title?: string) => async () => {
    if (await ask({ title, message })) await change(list, run)
  }
  // Until the receiver answers, taking the order back is the only thing offered, whatever the
  // rights and flags say.
  if (waitsForReceiver(order, flags)) {
    const click = act(() => askOrder('withdrawOfReceive', id), '撤回成功')
    return [{ text: '撤回', icon: 'revoke', click }]
  }
  // The menu keeps this order. The first element is only tested for being truthy, so a missing
  // value such as an unset isCache hides its entry.
  const all: [isShown: unknown, text: string, icon: string, click: () => void][] = [
    [may(ACTION.phone), '电话', 'phone-o', () => call(order)],
    [may(ACTION.appoint), order.delayTime ? '改约' : '预约', 'calendar-o', show(dialogs.appointment)],
    [may(ACTION.giveBack), '退单', 'revoke', show(dialogs.givingBack)],
    [may(ACTION.cancel), '作废', 'delete-o', show(dialogs.voiding)],
    [may(ACTION.mark), '标记', 'label-o', show(() => dialogs.marking(order, marks))],
    [may(ACTION.navigate), '导航', 'guide-o', () => navigate(list, order)],
    [
      may(ACTION.confirm) && on('confirmReceivedFlag') && order.receiving === 0,
      '确认',
      'passed',
      act(() => confirmReceived(id)),
    ],
    [
      on('woRecordDepartureTimeFlag') && !order.departureTime,
      '出发',
      'logistics',
      asked('请确认开始出发', () => depart(order)),
    ],
    [on('supportSuspendOrderFlag'), '挂起', 'pause-circle-o', show(suspending)],
    [on('woBreakFlag'), '终止', 'stop-circle-o', show(dialogs.ending)],
    [
      may(ACTION.delay) && order.timeDelayFlag !== true,
      '延时',
      'clock-o',
      asked('请确认将该工单延后处理', () => askOrder('askOfTimeDelay', id)),
    ],
    [true, '备注', 'edit', show(dialogs.remarking)],
    [
      may(ACTION.unbindPrepaid) && on('supportPrePayWithCISFlag'),
      '解绑',
      'balance-o',
      show(dialogs.unbinding),
    ],
    [
      order.isCache,
      '刷新',
      'replay',
      asked('刷新时将删除该笔暂存数据', () => dropOrderDraft(id), '刷新工单'),
    ],
  ]
  return all.flatMap(([isShown, text, icon, click]) => {
    if (!isShown) return []
    // Without a phone number the call entry stays visible but can't be used. It is recognised by
    // its label, so the two texts must change together.
    return [{ text, icon, click, disabled: text === '电话' && !order.userPhone }]
  })
}

/** What a worker does with an order in the list itself. */
export function entriesOf(list: TasksList, order: ListedOrder): RowEntry[] {
  if (list.active === Tab.open) return openEntries(list, order)
  if (list.active === Tab.finished) {
    const click = () => list.openDialog(order, dialogs.withdrawing(order))
    // A finished order can be withdrawn only in this one status; otherwise its row has no entries.
    return String(order.status) === STATUS.finishToAudit ? [{ text: '撤回', icon: 'revoke', click }] : []
  }
  // The tab of created orders ends here with an empty menu.
  if (list.active !== Tab.received) return []
  const accept = () => askOrder('receiveOperation', order.id, { operResults: ACCEPTED })
  return [
    { text: '确认', icon: 'passed', click: () => change(list, accept, '接收成功') },
    { text: '拒绝', icon: 'close', click: () => list.openDialog(order, dialogs.refusing(order)) },
  ]
}
