/*
 * Leads from the record to other screens for the same customer. Most methods gather the parameters
 * their target wants and go through `leaveFor()`, which keeps an editable record first and stays
 * on the page if that fails. Checks that can refuse, such as a missing user number, come before
 * it, so a refused jump keeps no draft. The watcher offers the material check by itself when it
 * falls due.
 */
import { isShown, toast, ulmic } from '#framework'
import { ask } from '#ui'
import { defineComponent } from 'vue'
import { isOffline } from '../../components/household/list'
import { PRODUCT_CODE } from '../../forms/switches'
import { noteMaterialCheck } from './sideQueries'
import { customerTags } from './tagging'

/** What the customer search is opened for. */
const SEARCHES = { pay: '1', insure: '2' }
const METER_READ_AT_CHECK = 3
const CHECK = 2

/** Other screens for the same customer. The draft is kept first, and the record comes back as it was left. */
export const recordLeaving = defineComponent({
  mixins: [customerTags],
  watch: {
    async isMaterialCheckDue(isDue: boolean) {
      if (!isDue) return
      // Asked again after the dialog, since the page may have been left or the check settled
      // meanwhile; then nothing is noted or opened.
      const stillHolds = () => isShown(this) && this.isMaterialCheckDue
      const isAgreed = await ask({ message: '是否立即查验物料', stillHolds })
      if (!stillHolds()) return
      // Noted whether he agrees or not, and before the page opens.
      noteMaterialCheck(this.item)
      if (isAgreed) this.openCommonMaterialPage(1)
    },
  },
  methods: {
    /** `isTimed`: the time on the other screen is worked for this record too. */
    async leaveFor(name: string, params: Record<string, any>, isTimed = false) {
      // A record that can't be edited has nothing to keep, so it leaves at once.
      if (this.isEditable && !(await this.keepAndGo(isTimed))) return
      this.ulmOpenPage({ name, params })
    },
    async beforeMap() {
      // A read-only record may go to the map at once; an editable one depends on the answer of
      // `keepAndGo()`.
      return !this.isEditable || this.keepAndGo()
    },
    openCreateWorkorder() {
      // The defaults stand in for undefined alone; a null would be passed on as null.
      const { userName = '', userNo = '', addressDesc = '', mobile = '' } = this.item
      const customer = { userName, userNo, addressDesc, mobile }
      return this.leaveFor('WOCreateOrder', { workorderId: 1, orderType: 4, ...customer })
    },
    async jumpMeterRead() {
      if (isOffline()) return toast.fail('离线状态不支持抄表')
      // Awaited before leaving, and after the offline check, so a refused jump puts nothing.
      await this.putSignSession(this.isEditable)
      const { userNo } = this.item
      return this.leaveFor('MRTaskRecord', {
        productCode: PRODUCT_CODE,
        sourceType: METER_READ_AT_CHECK,
        userNo,
      })
    },
    goPageOther(kind: keyof typeof SEARCHES) {
      const { userNo } = this.item
      const params = { userNo, isHideSearch: true, isJumpDeailPage: true, type: SEARCHES[kind] }
      // The true counts the time spent there for this record, as it does for the payment history
      // and the flowmeters. The other jumps leave it out.
      return this.leaveFor('COSearchUserList', params, true)
    },
    jumpPaymentHistory() {
      return this.leaveFor('COArrearsHistory', { userNo: this.item.userNo }, true)
    },
    jumpFlowmeterStatistics() {
      const { item, isCanDoTask, photoCountsObj } = this
      const { userNo, taskRecordId, addressId, userName, mobile, addressDesc } = item
      // The customer travels as JSON text in one parameter, so the receiving screen has to parse
      // it. Undefined fields drop out.
      const userInfo = JSON.stringify({ userNo, userName, mobile, addressDesc })
      const photoMaxCount = photoCountsObj.flowmeterList
      const params = { isCanDoTask, userNo, taskRecordId, addressId, userInfo, photoMaxCount }
      return this.leaveFor('SCFlowmeterStatistics', params, true)
    },
    jumpDorvanCollection() {
      const { userNo, taskRecordId: businessId } = this.item
      const params = { isCanDoTask: this.isCanDoTask, userNo, businessId, businessSourceType: CHECK }
      return this.leaveFor('MRCollectionDorvan', params)
    },
    openInsuranceChangePage() {
      const { userNo } = this.item
      if (!userNo) return toast.fail('用户号为空，不支持修改保险')
      return this.leaveFor('COInsuranceList', { userNo })
    },
    openCommonMaterialPage(isCheck: number) {
      const { userNo, taskRecordId: businessId } = this.item
      if (!userNo) return toast.show('用户号为空不支持该操作')
      const visit = { businessId, productCode: PRODUCT_CODE, businessType: '0' }
      // 1 opens the check, as the watcher does after a yes; 0 opens the binding of materials.
      return this.leaveFor(isCheck ? 'COMaterialCheck' : 'COMaterialBind', {
        otherSyste: true,
        userNo,
        ...visit,
      })
    },
    async openHistoryWorkorder() {
      const { userNo } = this.item
      if (!userNo) return toast.show('用户号为空，未找到相关数据')
      // The flag's `extra` picks the screen: 'new' goes through `leaveFor()`, 'old' opens a page
      // by its address further down, and any other value ends in a message.
      const { extra } = this.tenantFlag.userHistoryOptInWorkorder
      if (extra === 'new') return this.leaveFor('WOHistoryOrder', { userNo })
      if (extra !== 'old') return toast.show('功能暂未开发，敬请期待！')
      const { accountNo, accountType, sysUserId } = ulmic.store.state.tolvar.userInfo
      const query = new URLSearchParams({
        opid: accountNo ?? '',
        accountType: accountType ?? '',
        sysUserId: sysUserId ?? '',
        version: String(ulmic.const.version ?? ''),
        safecheckUserNo: userNo,
      })
      // This way out doesn't pass through `leaveFor()`, so the record has to be kept here before
      // the address is opened.
      if (this.isEditable && !(await this.keepAndGo())) return
      this.ulmOpenUrl(`./ruvo-old-workorder/html/overview.html?${query}`)
    },
  },
})
