import { geocode, tellFailure, toast } from '#framework'
import { ask, flagOn, sendOnce, type TenantFlagMap } from '#ui'
import { defineComponent } from 'vue'
import type { RowEntry } from '../../components/rowMenu.vue'
import { ACTION, STATUS } from '../../constants'
import { mayDo } from '../../lists/orderList'
import * as dialogs from '../../lists/rowDialogs'
import type { ListedOrder } from '../../record/orderCard'
import type { Id } from '../../record/types'
import { dropOrderDraft, keepWhileSuspended } from '../../service/drafts'
import { askOrder, confirmReceived, depart } from '../../service/order'

export const Tab = { open: 0, finished: 1, created: 2, received: 3 }

const HANDED_OVER = 1
const ACCEPTED = 2

interface TasksList {
  tenantFlag: TenantFlagMap
  active: number
  count: number
  marks: { label: string; value: Id }[]
  onLoadRefresh(rows?: number): Promise<boolean>
  openDialog(order: ListedOrder, dialog: dialogs.RowDialog): void
}

/** The worker has handed it to another, who has not answered yet. */
export const waitsForReceiver = ({ receiveConfirmFlag }: ListedOrder, flags: TenantFlagMap) =>
  flagOn(flags, 'transferNeedsConfirmationFlag') && receiveConfirmFlag === HANDED_OVER

/** What a worker does with his orders in the list itself, as a mixin. */
export const rowActions = defineComponent({
  mixins: [sendOnce],
  methods: {
    tasksList() {
      return this as unknown as TasksList
    },
    /** After most actions the user goes on where he is. */
    dialogDone() {
      const { onLoadRefresh, count } = this.tasksList()
      onLoadRefresh(count)
    },
    entriesOf(order: ListedOrder): RowEntry[] {
      const { tenantFlag, active, openDialog } = this.tasksList()
      if (active === Tab.finished) {
        const click = () => openDialog(order, dialogs.withdrawing(order))
        return String(order.status) === STATUS.finishToAudit ? [{ text: '撤回', icon: 'revoke', click }] : []
      }
      if (active === Tab.received) {
        return [
          { text: '确认', icon: 'passed', click: () => this.accept(order) },
          { text: '拒绝', icon: 'close', click: () => openDialog(order, dialogs.refusing(order)) },
        ]
      }
      return active === Tab.open ? this.openEntries(order, tenantFlag) : []
    },
    openEntries(order: ListedOrder, flags: TenantFlagMap): RowEntry[] {
      const on = (name: string) => flagOn(flags, name)
      const may = (code: string) => mayDo(order, code)
      const { openDialog } = this.tasksList()
      const show = (make: (order: ListedOrder) => dialogs.RowDialog) => () => openDialog(order, make(order))
      if (waitsForReceiver(order, flags)) {
        return [
          { text: '撤回', icon: 'revoke', click: () => this.run('withdrawOfReceive', order, '撤回成功') },
        ]
      }
      const all: [isShown: unknown, text: string, icon: string, click: () => void][] = [
        [may(ACTION.phone), '电话', 'phone-o', () => this.call(order)],
        [may(ACTION.appoint), order.delayTime ? '改约' : '预约', 'calendar-o', show(dialogs.appointment)],
        [may(ACTION.giveBack), '退单', 'revoke', show(dialogs.givingBack)],
        [may(ACTION.cancel), '作废', 'delete-o', show(dialogs.voiding)],
        [may(ACTION.mark), '标记', 'label-o', show(this.mark)],
        [may(ACTION.navigate), '导航', 'guide-o', () => this.navigate(order)],
        [
          may(ACTION.confirm) && on('confirmReceivedFlag') && order.receiving === 0,
          '确认',
          'passed',
          () => this.change(() => confirmReceived(order.id)),
        ],
        [
          on('woRecordDepartureTimeFlag') && !order.departureTime,
          '出发',
          'logistics',
          () => this.leave(order),
        ],
        [on('supportSuspendOrderFlag'), '挂起', 'pause-circle-o', show(this.suspend)],
        [on('woBreakFlag'), '终止', 'stop-circle-o', show(dialogs.ending)],
        [may(ACTION.delay) && order.timeDelayFlag !== true, '延时', 'clock-o', () => this.askForDelay(order)],
        [true, '备注', 'edit', show(dialogs.remarking)],
        [
          may(ACTION.unbindPrepaid) && on('supportPrePayWithCISFlag'),
          '解绑',
          'balance-o',
          show(dialogs.unbinding),
        ],
        [order.isCache, '刷新', 'replay', () => this.refresh(order)],
      ]
      return all.flatMap(([isShown, text, icon, click]) => {
        if (!isShown) return []
        return [{ text, icon, click, disabled: text === '电话' && !order.userPhone }]
      })
    },
    mark(order: ListedOrder) {
      return dialogs.marking(order, this.tasksList().marks)
    },
    /** Something that needs no further word; the list then shows what has become of it. */
    change(act: () => Promise<unknown>, done = '') {
      return this.sendOnce(async () => {
        try {
          await act()
          if (done) toast.success(done)
        } finally {
          this.dialogDone()
        }
      })
    },
    run(call: string, { id }: ListedOrder, done = '', more = {}) {
      return this.change(() => askOrder(call, id, more), done)
    },
    accept(order: ListedOrder) {
      return this.run('receiveOperation', order, '接收成功', { operResults: ACCEPTED })
    },
    /** The dialler opens at once; that the customer was called is noted beside it. */
    call(order: ListedOrder) {
      window.location.href = `tel:${order.userPhone}`
      askOrder('mobileRemark', order.id, { contact: 1 }).then(
        () => Object.assign(order, { contact: 1, contactStr: '已致电' }),
        tellFailure,
      )
    },
    async leave(order: ListedOrder) {
      if (await ask({ message: '请确认开始出发' })) await this.change(() => depart(order.id))
    },
    async askForDelay(order: ListedOrder) {
      if (await ask({ message: '请确认将该工单延后处理' })) await this.run('askOfTimeDelay', order)
    },
    /** Its draft waits until the order is put back. */
    suspend(order: ListedOrder): dialogs.RowDialog {
      const dialog = dialogs.suspending(order)
      const send = async (values: Record<string, any>) => {
        await dialog.send(values)
        await keepWhileSuspended(order.id).catch(console.error)
      }
      return { ...dialog, send }
    },
    async refresh({ id }: ListedOrder) {
      if (!(await ask({ title: '刷新工单', message: '刷新时将删除该笔暂存数据' }))) return
      await this.change(() => dropOrderDraft(id))
    },
    async navigate({ xyCoordinates, userAddress: name = '' }: ListedOrder) {
      let [latitude, longitude]: (string | number)[] = (xyCoordinates ?? '').split(',')
      if (!longitude) {
        let place
        try {
          place = await geocode(name)
        } catch (failure) {
          return console.error(failure)
        }
        if (place) ({ lat: latitude, lng: longitude } = place)
      }
      const target = { latitude: Number(latitude) || '', longitude: Number(longitude) || '', name }
      this.ulmOpenPage({ name: 'BDmap', params: { target } })
    },
  },
})
