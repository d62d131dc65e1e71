/*
 * Builds the menu of further actions for the customer on the form and carries them out, and also
 * answers taps on the form's own fields. The menu follows from tenant flags, from whether the
 * record is editable, and from what the customer has. Most actions end in leaveFor, which secures
 * typed input before another page opens. Apart from taps, a customer who becomes ready for editing
 * sets off the question about materials. Menu entries and field taps both do nothing while
 * isUnFocus holds.
 */
import { isShown, toast } from '#framework'
import { showSparePhone, productCode } from '#shared'
import { ask, flagOn, type TemplateField, type TitleAction } from '#ui'
import { defineComponent } from 'vue'
import { leaveSignature, offerFacts, SECURITY_CHECK } from './handOff'
import { loadMaterials, noteAsked, ofReading, wantsCheck } from './materials'
import { printFee } from '../../service/printFee'
import { commonFlags } from './reading'
import type { PopupName } from './state'
import { readingSteps } from './stepping'

/** This product's code, and the kind of its records, at the work platform. */
const METER_READING = productCode.meterRead
const OF_READING = 'P0203R001'

/** What the customer search is opened for, and what it can't do without a network. */
const SEARCHES = {
  pay: { type: '1', refusal: '离线状态不支持欠费查询' },
  insure: { type: '2', refusal: '离线状态不支持保险' },
}

/** What can be done for the customer beside his reading. */
export const readingMenu = defineComponent({
  mixins: [readingSteps],
  computed: {
    hasSparePhone(): boolean {
      // String() lets the extra be a list or plain text, as [3, 5] becomes "3,5". The flag alone
      // is not enough: the extra must also contain this product's code.
      const extra = commonFlags().displayBackupPhoneNumberFlag?.extra
      return flagOn(commonFlags(), 'displayBackupPhoneNumberFlag') && String(extra).includes(METER_READING)
    },
    menuOperateList(): TitleAction[] {
      const { item, isEditable, popups } = this
      // Without a loaded customer, or with a popup over the form, there is no menu, so the actions
      // below may rely on item and reading.
      if (!this.isReady || !item || popups.length) return []
      const userNo = !!item.userNo
      const bindsMaterials = isEditable && this.isOn('materialBindAndScanInspectFlag')
      const isFromSafecheck = this.params.productCode === SECURITY_CHECK
      // An action that is not offered becomes false and is filtered out at the end, which keeps
      // the others in their order. isUnFocus is looked up at the tap and not when the menu is
      // built, because typing may have started in between.
      const action = (isOffered: boolean, text: string, icon: string, click: () => unknown) =>
        isOffered && { text, icon, click: () => void (this.isUnFocus || click()) }
      // Vue binds methods to the component, so they can be taken off it here and handed over bare
      // as click handlers below.
      const { openCommonMaterialPage: openMaterials } = this
      const actions: (TitleAction | false)[] = [
        action(userNo && this.hasSparePhone, '备用电话', 'phone-o', () => showSparePhone(item.userNo)),
        action(this.isOn('showTurnWorkOrderBtnFlag'), '工单', 'orders-o', this.openCreateWorkorder),
        action(
          this.isOn('jumpSafecheckFlag') && userNo && !isFromSafecheck,
          '安检',
          'shield-o',
          this.getSafecheck,
        ),
        action(this.isOn('jumpInsuranceFlag'), '保险', 'award-o', () => this.search('insure')),
        action(this.isOn('userShowBillHistory'), '欠费', 'balance-o', () => this.search('pay')),
        action(!!this.reading!.inspectId, '隐患整改督查', 'warning-o', this.jumpSafecheckInspectFn),
        action(this.isOn('enableCommonCollectionFlag'), '信息采集', 'notes-o', this.jumpCommonCollection),
        action(this.isOn('enableCollectInfoFlag'), '设备采集', 'apps-o', this.jumpDorvanCollection),
        action(bindsMaterials, '物料绑定', 'link-o', () => openMaterials('COMaterialBind')),
        action(bindsMaterials, '物料查验', 'passed', () => openMaterials('COMaterialCheck')),
        action(
          !isEditable && this.isOn('showPrintInfoFlag') && this.isOn('noticePrintFlag'),
          '缴费打印',
          'description-o',
          () => printFee('getNoticePrintFeeInfo', item, true),
        ),
        action(
          !isEditable && this.isOn('supportSupplementPhotoAttachment'),
          '上传附件',
          'upgrade',
          this.jumpUpload,
        ),
      ]
      return actions.filter((one) => !!one)
    },
  },
  watch: {
    isReady(isReady: boolean) {
      // isReady drops to false at the start of a load and rises again when it is done, so the
      // question comes up anew for the next customer.
      if (isReady && this.isEditable) this.askForMaterials()
    },
  },
  methods: {
    /** Another screen for this customer: what was typed is kept first. */
    async leaveFor(name: string, params: Record<string, any>) {
      if (this.isEditable) {
        // The order matters: input still being typed has to settle before it can be kept. If
        // keepAndGo answers with a falsy value, the reader stays on the form. A record that is not
        // editable has nothing to keep and skips both.
        await this.settleInput()
        if (!(await this.keepAndGo())) return
      }
      this.ulmOpenPage({ name, params })
    },
    search(kind: keyof typeof SEARCHES) {
      const { type, refusal } = SEARCHES[kind]
      // Refused before leaveFor, so that nothing is saved for a page that will not open.
      if (this.offline) return toast.fail(refusal)
      const { userNo } = this.item!
      return this.leaveFor('COSearchUserList', { type, userNo, isHideSearch: true, isJumpDeailPage: true })
    },
    openCreateWorkorder() {
      const { userName = '', userNo = '', addressDesc = '', mobile = '' } = this.item!
      const params = { workorderId: 1, orderType: 4, userName, userNo, addressDesc, mobile }
      return this.leaveFor('WOCreateOrder', params)
    },
    jumpDorvanCollection() {
      const { userNo, taskRecordId: businessId } = this.item!
      const { isCanDoTask } = this
      return this.leaveFor('MRCollectionDorvan', { isCanDoTask, userNo, businessId, businessSourceType: 3 })
    },
    jumpSafecheckInspectFn() {
      // The page gets a list of exactly one record with nothing more to load. The menu offers this
      // action only when inspectId is set.
      const taskRecordIdList = [this.reading!.inspectId]
      const list = { taskRecordIdList, currentIndex: 0, total: 1, loadMore: false }
      return this.leaveFor('SCRepair', { isInspect: true, ...list })
    },
    openCommonMaterialPage(name: 'COMaterialBind' | 'COMaterialCheck') {
      const { userNo } = this.item!
      if (!userNo) return toast.show('用户号为空不支持该操作')
      return this.leaveFor(name, { otherSyste: true, userNo, ...ofReading(this.reading!) })
    },
    async jumpCommonCollection() {
      if (this.offline) return toast.fail('离线状态不支持信息采集')
      const { taskRecordId: recordId, userNo, userType, orderId = '' } = this.item as any
      await offerFacts(this.reading!)
      return this.leaveFor('COCollection', {
        isCanDoTask: this.isCanDoTask,
        productCode: METER_READING,
        recordIdType: OF_READING,
        recordId,
        userNo,
        userType,
        orderId,
        appWatermarkFlag: this.isOn('photoAddMarkstaByAppFlag'),
        photoOtherData: this.reading!.photoOtherData,
      })
    },
    async getSafecheck() {
      const { userNo, taskRecordId: relateId } = this.item!
      const isExternal = this.isOn('externalSecurityTask')
      // Offline, only the external variant goes on, and it opens the search page with
      // offlineSupport. For example, offline with externalSecurityTask off ends here, while online
      // both variants get as far as the check of userNo.
      if (this.offline && !isExternal) return toast.fail('离线状态不支持安检')
      if (!userNo) return toast.fail('用户号为空不支持安检')
      if (this.isEditable) await leaveSignature(this.reading!, SECURITY_CHECK)
      const otherData = { relateIdType: 2, relateId }
      const params = { productCode: METER_READING, otherData, userNo, type: 'meterread' }
      if (isExternal) return this.leaveFor('SCSearch', { ...params, offlineSupport: true })
      return this.leaveFor('SCTaskRecord', params)
    },
    jumpUpload() {
      // Opened directly and not through leaveFor: the menu offers this only for records that are
      // not editable, where there is no input to keep.
      this.ulmOpenPage({ name: 'MRUploadReceipt', params: { isCollection: false, ...this.accountParams() } })
    },
    async askForMaterials() {
      // Held on to across the waits below, because this.reading may belong to another customer by
      // the time they end.
      const reading = this.reading!
      await loadMaterials(reading)
      // Each load brings a new reading object, so comparing identity is enough to notice that the
      // reader has moved on. It is tested after wantsCheck has answered, and handed to the
      // question as well.
      const isHere = () => reading === this.reading && isShown(this)
      if (!(await wantsCheck(reading)) || !isHere()) return
      // Comes before the question, so it does not depend on what the reader answers.
      noteAsked(reading)
      if (await ask({ message: '是否立即查验物料', stillHolds: isHere }))
        this.openCommonMaterialPage('COMaterialCheck')
    },
    itemClick({ enName }: TemplateField) {
      if (this.isUnFocus) return
      const popups: Record<string, [PopupName, isOffered: boolean]> = {
        showBill: ['showBill', true],
        lastSafecheckInfo: ['lastInfo', this.isOn('showLastSafecheckFlag')],
        meterNo: ['moreInfo', this.isOn('showMeterDetailFlag')],
        deviceCollectionRecordList: ['collection', !this.offline],
      }
      // A field without an entry yields neither name nor offer and falls through to the end
      // without effect. Offline, deviceCollectionRecordList has an entry that is not offered, and
      // gets its own message below.
      const [name, isOffered] = popups[enName] ?? []
      if (enName === 'toPayPage') return this.openPayList()
      if (enName === 'deviceCollectionRecordList' && this.offline) return toast.fail('离线状态不支持信息采集')
      // showPopup is enough here, as isUnFocus, which openPopup would test, was ruled out at the
      // top.
      if (name && isOffered) this.showPopup(name)
    },
  },
})
