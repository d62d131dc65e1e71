import { toast, ulmic } from '#framework'
import { showSparePhone, productCode } from '#shared'
import { ask, flagExtra, flagOn, tell, type TemplateField, type TitleAction } from '#ui'
import { defineComponent } from 'vue'
import { PRODUCT_CODE } from '../../forms/switches'
import { Access } from '../../record/access'
import { isForced } from '../../record/entry'
import { PayState } from '../../record/stuffOrder'
import type { StuffOrder } from '../../record/types'
import { recordPrinting } from './printing'
import { loadStuff } from './sideQueries'
import type { PopupName } from './state'

const MET_BY_METER_READER = productCode.meterRead
const AUDITED = '2'

type Entry = [isShown: unknown, text: string, icon: string, click: () => unknown]

/** What can be done about a household beside its form. */
export const recordMenu = defineComponent({
  mixins: [recordPrinting],
  computed: {
    hasSparePhone(): boolean {
      const flags = this.$store.state.tolvar.tenantFlag ?? {}
      const products = flags.displayBackupPhoneNumberFlag?.extra ?? ''
      return flagOn(flags, 'displayBackupPhoneNumberFlag') && products.includes(PRODUCT_CODE)
    },
    isMeterSilent(): boolean {
      const { showLongtimeNoCommunicationOperationFlag: isSilent, ...item } = this.item
      return this.isEditable && !!isSilent && !!item.safeMeterLongtimeNoCommunicationOperationRecordDto
    },
    canTurn(): boolean {
      const { onOff } = this.tenantFlag.problemTurnWorkDeviceAndEdition ?? {}
      const device = flagExtra(this.tenantFlag, 'problemTurnWorkDeviceAndEdition').device
      const isOffered = !!onOff && (device === 1 || device === 9)
      return isOffered && !this.offline && this.isCanDoTask === Access.read && !this.fromScatteredHistory
    },
    canRevoke(): boolean {
      const { auditState, scStatus } = this.item
      const isWaiting = Number(auditState) === 1 && scStatus === 1 && !this.isAbandoned
      return isWaiting && !this.offline && flagOn(this.tenantFlag, 'taskRecordRevokable')
    },
    operateList(): TitleAction[] {
      const { item, offline, isEditable } = this
      const { userNo } = item
      const isOn = (name: string) => flagOn(this.tenantFlag, name)
      const isMetByReader = item.otherSystemData?.productCode === MET_BY_METER_READER
      const hasMaterials = isEditable && isOn('materialBindAndScanInspectFlag')
      const papers = this.tenantFlag.recordPrintFlag ?? {}
      const isTerminal = ulmic.runtime.env.platform === 'pos'
      const attachments: Entry = [
        isOn('attachmentsUploadFlag') && (!isEditable || item.isPrinted),
        '上传其他附件',
        'upgrade',
        () => this.openUploadOtherPop(),
      ]
      const phone: Entry = [
        userNo && this.hasSparePhone,
        '备用电话',
        'phone-circle-o',
        () => showSparePhone(userNo!),
      ]
      const entries: Entry[] = [
        phone,
        [isOn('showCreateWorkOrderBtn'), '创建工单', 'orders-o', this.openCreateWorkorder],
        [
          this.canPrint && isOn('taskRecordAppPrintFlag'),
          offline ? '离线打印' : '打印',
          'printer',
          this.recordPrintClick,
        ],
        [
          this.canPrint && !isTerminal && papers.appPrintVisitNotMeetFlagOpen,
          '到访不遇通知单打印',
          'printer',
          this.noVisitPrintClick,
        ],
        [
          this.canPrint && !isTerminal && papers.appPrintRefusedFlagOpen,
          '拒绝入户通知单打印',
          'printer',
          this.refusePrintClick,
        ],
        [isOn('blackUserOperateFlag'), '拉黑', 'warning-o', this.pullBlackShow],
        [isOn('meterReadConfig') && userNo && !isMetByReader, '抄表', 'column', this.jumpMeterRead],
        [isOn('insuranceFunctionFlag'), '保险', 'shield-o', () => this.goPageOther('insure')],
        [isOn('arrearsFunctionFlag'), '欠费', 'bill-o', () => this.goPageOther('pay')],
        [isOn('showUserPayRecordHistory') && userNo, '缴费历史', 'balance-list-o', this.jumpPaymentHistory],
        attachments,
        [isOn('flowMeterFlag'), '流量计登记', 'chart-trending-o', this.jumpFlowmeterStatistics],
        [isOn('vqGasFlag'), '设备采集', 'apps-o', this.jumpDorvanCollection],
        [isOn('qrUserSignBaseConfig'), '用户签名', 'qr', () => this.openPopup('signingCode')],
        [this.isMeterSilent, '远程表通讯', 'cluster-o', () => this.checkLongtimeNoCommunication(true)],
        [!offline && isOn('singleUserSync'), '更新表具', 'replay', this.refreshMeterList],
        [isOn('displanModifyInsurance'), '修改保险', 'edit', this.openInsuranceChangePage],
        [hasMaterials, '物料绑定', 'link-o', () => this.openCommonMaterialPage(0)],
        [hasMaterials, '物料查验', 'scan', () => this.openCommonMaterialPage(1)],
        [this.canRevoke, '撤回', 'revoke', this.revokableFn],
      ]
      const offered = this.fromScatteredHistory ? [phone, attachments] : entries
      return offered
        .filter(([isShown]) => isShown)
        .map(([, text, icon, click]) => ({ text, icon, click: () => void click() }))
    },
  },
  methods: {
    tranferClick() {
      const isAuditedFirst = flagOn(this.tenantFlag, 'unTurnableOfAppWhenWaitAuditBaseConfig')
      if (isAuditedFirst && String(this.item.auditState) !== AUDITED) {
        return tell({ message: '安检单暂未审核通过，不可转单' })
      }
      this.openPopup('turnHDanger')
    },
    /** What is looked at again after a safety check has to be checked again. */
    async openProblems() {
      if (this.isEditable && this.isNeedSecurityCheck && this.item.securityCheckDone) {
        const message = '是否再次进行安全检查\n若继续则将重置安全检查状态'
        if (!(await ask({ message, confirmButtonText: '继续' }))) return
        this.item.securityCheckDone = false
      }
      this.openPopup('problem')
    },
    async openStuff() {
      if (this.item.stuffOrder?.payState === PayState.paid) return this.openPopup('stuffDetail')
      const { payFlag } = flagExtra(this.tenantFlag, 'safecheckMaterialFlowFlag')
      if (!this.stuffList.length || (payFlag && !this.payTypeList.length)) {
        // It may have got lost when the record was opened.
        const endLoading = toast.loading()
        Object.assign(this, await loadStuff(this.tenantFlag, isForced(this.params)))
        endLoading()
      }
      if (this.stuffList.length) return this.openPopup('stuffList')
      toast.show('未查询到材料列表，请重试或确认是否已配置材料列表')
    },
    receiveStuffOrder(order?: StuffOrder) {
      if (order) this.item.stuffOrder = order
      else delete this.item.stuffOrder
    },
    closeStuff(isAll: boolean) {
      this.closePopup('stuffDetail')
      if (isAll) this.closePopup('stuffList')
      this.keep()
    },
    closeEditor(name: PopupName) {
      this.closePopup(name)
      this.keep()
    },
    async itemClick({ enName }: TemplateField) {
      if (enName === 'arrearsInfo') return this.goPageOther('pay')
      if (enName === 'problemList') return this.openProblems()
      if (enName === 'deviceCollectionRecordList') return this.openPopup('collection')
      if (enName === 'proAndCollList') return this.openPopup('proAndColl')
      if (enName === 'stuffOrder') return this.openStuff()
      if (enName === 'lastSafecheckInfo') {
        this.openPopup(flagOn(this.tenantFlag, 'showBaseRecordListConfig') ? 'lastInfo2' : 'lastInfo')
      }
    },
  },
})
