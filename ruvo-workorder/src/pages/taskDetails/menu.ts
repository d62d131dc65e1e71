import { askServer, toast, ULMBase } from '#framework'
import { showSparePhone, productCode } from '#shared'
import { flagExtra, flagOn, type TemplateValue, type TitleAction } from '#ui'
import { defineComponent } from 'vue'
import { mapGetters } from 'vuex'
import { mayDo } from '../../lists/orderList'
import { handOffs } from './handOffs'

/** The popups that lie over the order, one at a time. */
export type Panel =
  '' | 'preview' | 'inspections' | 'lastInspection' | 'customer' | 'meters' | 'blacklist' | 'photos'

/** What can be done about an order beside its form, as a mixin. */
export const menu = defineComponent({
  mixins: [handOffs],
  data: () => ({
    panel: '' as Panel,
    /** Photos beside those of the form, from their first look on. */
    otherPhotos: undefined as TemplateValue | undefined,
    /** Whether the tenant's inspections can be looked at, and whose product they are. */
    securityCheck: { isOpen: false, isCloud: false },
  }),
  ulmIgnore: () => ['panel'],
  computed: {
    ...mapGetters('tolvar', { commonFlags: 'tenantFlag' }),
    /** Opened from a history, an order is only looked at. */
    isHistory(): boolean {
      return this.$route.params.source === 'History'
    },
    takesOtherPhotos(): boolean {
      const rules = Object.entries(flagExtra(this.tenantFlag, 'woFinishedOtherPhotoFlag'))
      return rules.some(([key, values]) => String(values).split(',').includes(String(this.order?.[key])))
    },
    actions(): TitleAction[] {
      const { order, tenantFlag, commonFlags, isHistory, isExecuting } = this
      if (!order) return []
      const { userNo, safecheck_taskRecordId: taskRecordId } = order
      const on = (name: string) => flagOn(tenantFlag, name)
      const backup = commonFlags.displayBackupPhoneNumberFlag
      const hidesQuick = flagExtra(tenantFlag, 'generalFunctionHiddenFlag').hideQuickCreate
      const show = (panel: Panel) => () => void (this.panel = panel)
      const fees = this.ownName('commonNameConfigFlag', 'collectFee', '收费')
      const viewed = this.ownName('viewLatestCollectionOfAllProductFlag', 'viewName', '上次安检信息')
      const all: [isShown: unknown, text: string, icon: string, click: () => void][] = [
        [isExecuting && on('showMobileUpdateIconFlag'), '保存', 'passed', this.saveNow],
        [
          userNo &&
            flagOn(commonFlags, 'displayBackupPhoneNumberFlag') &&
            String(backup?.extra).includes(productCode.workorder),
          '备用电话',
          'phone-o',
          () => showSparePhone(userNo!),
        ],
        [on('collectFeeFlag'), fees, 'gold-coin-o', this.openFees],
        [
          on('woSafeCheckShowFlag') && userNo && this.$route.params.productCode !== productCode.securityCheck,
          '安检',
          'shield-o',
          this.openSecurityCheck,
        ],
        [this.securityCheck.isOpen && userNo, '安检历史', 'clock-o', show('inspections')],
        [on('viewLatestCollectionOfAllProductFlag') && userNo, viewed, 'records-o', show('lastInspection')],
        [
          !isExecuting && on('woPrintFlag'),
          '打印',
          'description-o',
          () => void this.sendOnce(this.printOnly),
        ],
        [on('openInsuranceFlag'), '保险', 'certificate', () => this.searchCustomer('保险', '2')],
        [on('openUserArrearsFlag'), '用户欠费', 'balance-o', () => this.searchCustomer('用户欠费', '1')],
        [
          on('showUserPaymentHistory') && userNo,
          '缴费历史',
          'bill-o',
          () => this.open('COArrearsHistory', { userNo }),
        ],
        [
          on('showUserFeeInfoSrFlag') && userNo,
          '用户缴费查询',
          'bill-o',
          () => this.open('COUserFeesList', { userNo }),
        ],
        [on('infoCollectionFlag'), '信息采集', 'notes-o', this.openCollection],
        [on('createRelationWorkorderFlag'), '关联工单', 'link-o', () => this.createOrder('RELATION')],
        [on('woShowLastMeterReadFlag'), '上次抄表', 'underway-o', this.openLastReading],
        [
          on('meterSupplementRecordFlag') && userNo,
          '补抄',
          'edit',
          () => this.openStarted('MRSupplementList', { userNo, productCode: productCode.workorder }),
        ],
        [on('openAppPickOrderFlag'), '领料', 'shopping-cart-o', this.openPicks],
        [this.takesOtherPhotos, '上传其他附件', 'photo-o', this.openOtherPhotos],
        [
          taskRecordId,
          '查看安检详情',
          'eye-o',
          () => this.openStarted('SCSafeCheckInfo', { taskRecordId, productCode: productCode.workorder }),
        ],
        [mayDo(order, '23') && order.timeDelayFlag !== true, '申请延时', 'replay', this.askForDelay],
        [userNo && on('blackUserOperateFlag'), '拉黑', 'closed-eye', show('blacklist')],
        [!String(hidesQuick ?? '').includes('APP'), '快速创建', 'add-o', () => this.createOrder('FAST')],
      ]
      const isOffered = ([isShown, text]: (typeof all)[number]) => isShown && (!isHistory || text === fees)
      return all.filter(isOffered).map(([, text, icon, click]) => ({ text, icon, click }))
    },
  },
  methods: {
    /** Nothing else waits for the answer. */
    async askSecurityCheck() {
      const url = '/datasource/checkSafeCheckProductOpen'
      const answer = await askServer({ url }).catch(() => undefined)
      const { isOpensafeCheck, safecheckType } = answer?.result ?? {}
      this.securityCheck = {
        isOpen: String(isOpensafeCheck) === 'true',
        isCloud: safecheckType === 'cloudSafecheck',
      }
    },
    openOtherPhotos() {
      const { otherPhoto } = this.order!
      const held = typeof otherPhoto === 'string' ? ULMBase.tryGetJson(otherPhoto) : otherPhoto
      this.otherPhotos ??= { otherPhoto: Array.isArray(held) ? held : [] }
      this.panel = 'photos'
    },
    async printOnly() {
      await this.print()
    },
    /** Sends the customer's part before the order is done. */
    async saveNow() {
      if (this.awaitsStart) return
      if (await this.isFilledIn(1)) await this.sendOnce(this.savePart)
      else toast.show('请检查用户信息！')
    },
  },
})
