import { toast, ULMBase } from '#framework'
import { flagOn, type TemplateGroup, type TitleAction } from '#ui'
import { defineComponent } from 'vue'
import { menu } from './menu'

/** A button that the tenant has set up: a page of its own about the customer. */
interface PageButton {
  text: string
  server: string
  url: string
  /** Names of the order's fields, joined by ",". */
  params: string
}

/** What stands in the titles of the form's groups and beside the customer number, as a mixin. */
export const groupActions = defineComponent({
  mixins: [menu],
  computed: {
    pageButtons(): PageButton[] {
      const name = 'executionPageFunctionButtonsFlag'
      const extra = flagOn(this.tenantFlag, name) ? this.tenantFlag[name].extra : undefined
      const buttons = typeof extra === 'string' ? ULMBase.tryGetJson(extra) : extra
      return Array.isArray(buttons) ? buttons : []
    },
    makesCards(): boolean {
      const flag = this.tenantFlag.AppMakeCardFlag
      if (flag === true) return true
      if (flag?.onOff && String(flag.extra) === '0') return true
      const types = String(flag?.extra ?? '').split(',')
      return !!this.order?.typeId && types.includes(String(this.order.typeId))
    },
  },
  methods: {
    groupActions({ title }: TemplateGroup): TitleAction[] {
      const isLast = title === this.groups[this.groups.length - 1]?.title
      return [
        ...(title === '用户信息' ? this.customerActions() : []),
        ...(isLast ? [this.processAction()] : []),
      ]
    },
    processAction(): TitleAction {
      const { id } = this.order!
      return {
        text: '流程',
        icon: 'cluster-o',
        click: () => this.ulmOpenPage({ name: 'WOProcess', params: { id } }),
      }
    },
    customerActions(): TitleAction[] {
      const { isHistory, tenantFlag, order, makesCards } = this
      const { id: workorderId, userNo = '', meterNo: deviceSn = '', adderssId = '', userofSafeExist } = order!
      const on = (name: string) => flagOn(tenantFlag, name)
      const all: [isShown: unknown, text: string, icon: string, click: () => void][] = [
        [!isHistory && on('openUserLabelFlag') && userofSafeExist, '标记', 'label-o', this.openTags],
        [
          !isHistory && makesCards,
          '制卡',
          'vip-card-o',
          () => this.open('WOMakeCardWait', { workorderId, userNo, adderssId }),
        ],
        [on('showUserMeterInfoFlag'), '用户信息', 'user-o', () => void (this.panel = 'customer')],
        [
          !isHistory && (userNo || deviceSn) && on('appHeatMeterInfoQueryFlag'),
          '热力表',
          'fire-o',
          () =>
            this.ulmOpenPage({ name: 'WOSubstationDetail', params: { isExternal: true, userNo, deviceSn } }),
        ],
        [
          !isHistory,
          '历史工单',
          'clock-o',
          () => this.ulmOpenPage({ name: 'WOHistoryOrder', params: { userNo } }),
        ],
        [!isHistory && on('showMeterFeeFlag'), '历次抄表', 'bar-chart-o', () => void (this.panel = 'meters')],
      ]
      return all.flatMap(([isShown, text, icon, click]) => (isShown ? [{ text, icon, click }] : []))
    },
    openPage({ params: names, ...button }: PageButton) {
      const { form } = this
      if (!form.userNo) return toast.show(`工单号为空，无法查看${button.text}`)
      const params = Object.fromEntries(names.split(',').map((name) => [name, form[name]]))
      this.open('WOCustomPage', { ...button, params })
    },
  },
})
