/*
 * Builds the buttons around an order's form: pageButtons makes those that the tenant has set up,
 * groupActions those in a group's title. Each offer pairs a condition with a text, an icon and a
 * target. Conditions are worked out at each call, so the result fits the visit as it is at that
 * moment.
 */
import { toast, ULMBase } from '#framework'
import { isOn, tenantFlags } from '../../state'
import type { Order } from '../../record/types'
import { isHistory, offered, type Offer, type OrderScreen } from './menu'
import type { Visit } from './visit'

/** A button that the tenant has set up: a page of its own about the customer. */
interface PageButton {
  text: string
  server: string
  url: string
  /** Names of the order's fields, joined by ",". */
  params: string
}

/** What stands beside the customer number. */
export function pageButtons({ form }: Visit, screen: OrderScreen) {
  const name = 'executionPageFunctionButtonsFlag'
  const extra = isOn(name) ? tenantFlags()[name].extra : undefined
  // The setting may come as JSON text or already parsed; anything but a list gives no buttons.
  const buttons = typeof extra === 'string' ? ULMBase.tryGetJson(extra) : extra
  const all: PageButton[] = Array.isArray(buttons) ? buttons : []
  return all.map(({ params: names, ...button }) => ({
    text: button.text,
    click() {
      if (!form.userNo) return void toast.show(`工单号为空，无法查看${button.text}`)
      // 'userNo,typeId' becomes an object with those two form values, which takes the place of the
      // names in params.
      const params = Object.fromEntries(names.split(',').map((field) => [field, form[field]]))
      screen.open(() => ['WOCustomPage', { ...button, params }])
    },
  }))
}

function makesCards({ typeId }: Order) {
  const flag = tenantFlags().AppMakeCardFlag
  // true, or a switched-on flag with extra '0', stands for every type. Otherwise extra lists the
  // types: '3,7' admits typeId 7, and an order without a type gets no card.
  if (flag === true || (flag?.onOff && String(flag.extra) === '0')) return true
  const types = String(flag?.extra ?? '').split(',')
  return !!typeId && types.includes(String(typeId))
}

/** What stands in the title of a group of the form. */
export function groupActions(visit: Visit, title: string | undefined, isLast: boolean, screen: OrderScreen) {
  const { order } = visit
  const { id, userNo = '', meterNo: deviceSn = '', adderssId = '', userofSafeExist } = order
  // Answers a handler, so nothing opens while the offers are built.
  const to = (name: string, params: Record<string, unknown>) => () => screen.ulmOpenPage({ name, params })
  const isOpen = !isHistory(visit)
  const hasHeat = (userNo || deviceSn) && isOn('appHeatMeterInfoQueryFlag')
  const ofCustomer: Offer[] = [
    [isOpen && isOn('openUserLabelFlag') && userofSafeExist, '标记', 'label-o', 'tags'],
    [
      isOpen && makesCards(order),
      '制卡',
      'vip-card-o',
      () => screen.open(() => ['WOMakeCardWait', { workorderId: id, userNo, adderssId }]),
    ],
    [isOn('showUserMeterInfoFlag'), '用户信息', 'user-o', 'customer'],
    [isOpen && hasHeat, '热力表', 'fire-o', to('WOSubstationDetail', { isExternal: true, userNo, deviceSn })],
    [isOpen, '历史工单', 'clock-o', to('WOHistoryOrder', { userNo })],
    [isOpen && isOn('showMeterFeeFlag'), '历次抄表', 'bar-chart-o', 'meters'],
  ]
  // A last group that is also the customer's gets both sets.
  return offered(screen, [
    ...(title === '用户信息' ? ofCustomer : []),
    [isLast, '流程', 'cluster-o', to('WOProcess', { id })],
  ])
}
