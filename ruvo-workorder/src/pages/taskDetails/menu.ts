/*
 * Builds the buttons that stand beside an order's form. `menuOf` writes each possible button as a
 * row whose condition comes from the tenant's flags, the order's fields and the state of the
 * visit; `offered` drops the rows whose condition fails and turns the others into title actions. A
 * press may lay a popup over the order, lead to another page or send a request, and these go
 * through the `OrderScreen` handed in, so nothing here draws or navigates by itself.
 */
import { toast } from '#framework'
import { offersSparePhone, productCode, showSparePhone } from '#shared'
import { ask, flagExtra, type TitleAction } from '#ui'
import { ACTION } from '../../constants'
import { isOn, tenantFlags } from '../../state'
import { mayDo } from '../../lists/orderList'
import { askOrder } from '../../service/order'
import { toCollection, toCreation, toCustomer, toFees, toPicks, toSecurityCheck, type Way } from './handOff'
import { awaitsStart } from './start'
import { print } from './submit'
import { isExecuting, type Visit } from './visit'

/** The popups that lie over the order, one at a time. */
export type Panel =
  '' | 'preview' | 'inspections' | 'lastInspection' | 'customer' | 'meters' | 'blacklist' | 'photos' | 'tags'

/** What the order's screen does for its buttons. */
export interface OrderScreen {
  show(panel: Panel): void
  /** What was typed is kept on the way there. Without a network `online` is refused, by its name. */
  open(way: Way, online?: string): void
  ulmOpenPage(page: { name: string; params: Record<string, unknown> }): void
  saveCustomer(): void
  /**
   * `askForDelay` catches nothing inside its `run`, so a refused request reaches whoever
   * implements this.
   */
  sendOnce(run: () => Promise<void>): void
}

/** A button where `isShown`; it does something, or shows a popup. */
export type Offer = [isShown: unknown, text: string, icon: string, act: Panel | (() => void)]

/**
 * Keeps the order of the rows. A condition may be any truthy value, such as a customer number. A
 * text as `act` is wrapped: [true, '拉黑', 'closed-eye', 'blacklist'] becomes a button whose click
 * calls show('blacklist').
 */
export const offered = (screen: OrderScreen, offers: Offer[]): TitleAction[] =>
  offers
    .filter(([isShown]) => isShown)
    .map(([, text, icon, act]) => ({
      text,
      icon,
      click: typeof act === 'string' ? () => screen.show(act) : act,
    }))

/** Opened from a history, an order is only looked at. */
export const isHistory = ({ params }: Visit) => params.source === 'History'

/** The name that a tenant has given to something. */
const ownName = (flag: string, key: string, name: string): string =>
  flagExtra(tenantFlags(), flag)[key] || name

export const inspectionTitle = () =>
  ownName('viewLatestCollectionOfAllProductFlag', 'viewName', '上次安检信息')

/**
 * The flag's extra maps a field of the order to the values that allow photos, parted by commas.
 * With { status: '5,6' } and a status of 6, '6' is found in ['5', '6'] and the button shows. One
 * matching field is enough; without rules there is no button.
 */
function takesOtherPhotos({ order }: Visit) {
  const rules = Object.entries(flagExtra(tenantFlags(), 'woFinishedOtherPhotoFlag'))
  return rules.some(([key, values]) => String(values).split(',').includes(String(order[key])))
}

async function askForDelay({ order }: Visit, screen: OrderScreen) {
  if (!(await ask({ message: '请确认将该工单延后处理' }))) return
  screen.sendOnce(async () => {
    await askOrder('askOfTimeDelay', order.id)
    // Set only after the server has agreed; `menuOf` then leaves the delay button out without the
    // order being loaded again.
    order.timeDelayFlag = true
  })
}

/** What can be done about an order beside its form. */
export function menuOf(visit: Visit, screen: OrderScreen): TitleAction[] {
  const { order, params } = visit
  const { userNo, safecheck_taskRecordId: taskRecordId } = order
  // The button for quick creation goes only where this text contains 'APP': 'PC,APP' hides it,
  // while 'PC' or no value leaves it.
  const hidesQuick = flagExtra(tenantFlags(), 'generalFunctionHiddenFlag').hideQuickCreate
  const fees = ownName('commonNameConfigFlag', 'collectFee', '收费')
  const go = (way: Way, online?: string) => () => screen.open(way, online)
  const toHis = (name: string) => go(() => [name, { userNo }])
  /** Screens that change an order want it to be started. */
  const started = (way: Way) => () => void (awaitsStart(visit) || screen.open(way))
  // Its button stands even without a `userNo`. The row tests that number at the press, so a
  // missing one gives a toast before `awaitsStart` is asked.
  const toLastReading = started(() => ['MRLastMeterInfo', { userNo }])
  const isFromSecurityCheck = params.productCode === productCode.securityCheck
  // The conditions are worked out now, not at the press, so a changed order or flag shows only in
  // a menu built anew. Saving wants an order in execution and printing one that is not, so the two
  // never stand together.
  const offers: Offer[] = [
    [isExecuting(visit) && isOn('showMobileUpdateIconFlag'), '保存', 'passed', screen.saveCustomer],
    [userNo && offersSparePhone(productCode.workorder), '备用电话', 'phone-o', () => showSparePhone(userNo!)],
    [isOn('collectFeeFlag'), fees, 'gold-coin-o', started(toFees)],
    [
      isOn('woSafeCheckShowFlag') && userNo && !isFromSecurityCheck,
      '安检',
      'shield-o',
      go(toSecurityCheck, '安检'),
    ],
    [visit.securityCheck.isOpen && userNo, '安检历史', 'clock-o', 'inspections'],
    [
      isOn('viewLatestCollectionOfAllProductFlag') && userNo,
      inspectionTitle(),
      'records-o',
      'lastInspection',
    ],
    [
      !isExecuting(visit) && isOn('woPrintFlag'),
      '打印',
      'description-o',
      () => screen.sendOnce(async () => void (await print(visit))),
    ],
    [isOn('openInsuranceFlag'), '保险', 'certificate', go(toCustomer('2'), '保险')],
    [isOn('openUserArrearsFlag'), '用户欠费', 'balance-o', go(toCustomer('1'), '用户欠费')],
    [isOn('showUserPaymentHistory') && userNo, '缴费历史', 'bill-o', toHis('COArrearsHistory')],
    [isOn('showUserFeeInfoSrFlag') && userNo, '用户缴费查询', 'bill-o', toHis('COUserFeesList')],
    [isOn('infoCollectionFlag'), '信息采集', 'notes-o', go(toCollection, '信息采集')],
    [isOn('createRelationWorkorderFlag'), '关联工单', 'link-o', go(toCreation('RELATION'))],
    [
      isOn('woShowLastMeterReadFlag'),
      '上次抄表',
      'underway-o',
      () => (userNo ? toLastReading() : void toast.show('用户号为空，无法获取上次抄表信息')),
    ],
    [
      isOn('meterSupplementRecordFlag') && userNo,
      '补抄',
      'edit',
      started(() => ['MRSupplementList', { userNo, productCode: productCode.workorder }]),
    ],
    [isOn('openAppPickOrderFlag'), '领料', 'shopping-cart-o', started(toPicks)],
    [takesOtherPhotos(visit), '上传其他附件', 'photo-o', 'photos'],
    [
      taskRecordId,
      '查看安检详情',
      'eye-o',
      started(() => ['SCSafeCheckInfo', { taskRecordId, productCode: productCode.workorder }]),
    ],
    [
      mayDo(order, ACTION.delay) && order.timeDelayFlag !== true,
      '申请延时',
      'replay',
      () => void askForDelay(visit, screen),
    ],
    [userNo && isOn('blackUserOperateFlag'), '拉黑', 'closed-eye', 'blacklist'],
    [!String(hidesQuick ?? '').includes('APP'), '快速创建', 'add-o', go(toCreation('FAST'))],
  ]
  // The fee button is recognised by its text, which is why `fees` serves both here and in its row:
  // a tenant's own name for it still matches.
  return offered(screen, offers).filter(({ text }) => !isHistory(visit) || text === fees)
}
