/*
 * Loads one household's inspection record into the component, together with its form and draft,
 * and then starts what depends on it. loadData gets everything through openRecord, takeOver writes
 * it into the component and fits the form to it, and afterLoad starts the side queries and asks
 * the inspector the open questions. The isCurrent callback made at the start of a load is handed
 * down this path and asked again after waits, so that a load that was overtaken writes nothing
 * more. isReady is false from the start of a load until the tick after takeOver, which tells
 * loaded data from entries made by hand. Later changes of state, scenes and photo counts reach the
 * form through the watchers.
 */
import { isShown, REQUEST_DROPPED, tellFailure, toast } from '#framework'
import { choose, findField, flagOn } from '#ui'
import { defineComponent, h, markRaw } from 'vue'
import { isOffline, raw, timeNow } from '../../components/household/list'
import { hidden } from '../../forms/switches'
import { Access } from '../../record/access'
import { isForced } from '../../record/entry'
import type { Stuff } from '../../record/types'
import { applyStateRules } from '../../record/stateRules'
import { settleTags } from '../../record/tags'
import { briefCustomer } from './briefing'
import { drafts } from './drafts'
import { openRecord, type Opened } from './open'
import { recordPhotos } from './photoMarks'
import {
  loadStuff,
  runSideQueries,
  silentMeterAnswer,
  totalBuygasQuantity,
  type SideQuery,
} from './sideQueries'

const SECOND = 1000

/** Brings a household onto the screen. */
export const recordLoad = defineComponent({
  mixins: [recordPhotos],
  data: () => ({
    /** The ids of the customer's tags. */
    signCheckList: [] as string[],
    collectionNomalQuantityErrMsg: '',
    stuffList: [] as Stuff[],
    payTypeList: [] as string[],
    /** Nobody has looked at the customer's materials yet. */
    isMaterialCheckDue: false,
  }),
  ulmIgnore: () => ['isMaterialCheckDue', 'stuffList', 'payTypeList'],
  watch: {
    'item.signature'() {
      // takeOver replaces the whole item, which fires this watcher too. Without the guard a merely
      // loaded signature would set execTime to now and be stored as a new one.
      if (!this.isReady) return
      if (flagOn(this.tenantFlag, 'signTimeIsETimeFlag')) this.item.execTime = timeNow()
      // Whoever comes back from another screen finds what was signed last.
      this.putSignSession()
    },
    'item.safecheckState': 'followState',
    'item.gasSceneIds': { handler: 'followState', deep: true },
    'item.photoList.length': 'sharePhotoLimit',
    'item.responsiblePhotoList.length': 'sharePhotoLimit',
  },
  methods: {
    // Can run again while an earlier run still waits, for another index or after a draft was
    // deleted. A failure in afterLoad also ends in the catch, although the record is on the screen
    // by then; lookAround is not awaited there, so its failures do not.
    async loadData() {
      const isCurrent = this.beginLoad()
      const endLoading = toast.loading()
      this.isReady = false
      this.problem = ''
      this.newPhotoData()
      try {
        const opened = await openRecord({
          params: this.params,
          taskRecordId: this.taskRecordIdList[this.currentIndex],
          photoData: { otherData: this.otherData, responsibleData: this.responsibleData },
          beforePhotograph: this.beforePhotograph,
          beforeVisitPhoto: this.showPhotoMarkWordDialog,
          beforeSignature: this.showSignatureDialog,
          before: this.item,
          isUnsaved: this.isUnsaved || this.temporaryDisabled,
        })
        // Checked before anything is written, since a newer load may have begun during the
        // request.
        if (!isCurrent()) return
        this.takeOver(opened)
        endLoading()
        await this.afterLoad(isCurrent)
      } catch (failure) {
        if (!isCurrent()) return
        endLoading()
        this.problem = (failure as Error).message
        // A dropped request still leaves its message in problem, but the inspector is not told of
        // it separately.
        if (failure !== REQUEST_DROPPED) tellFailure(failure)
      }
    },
    // Has no await, so the new item, form, counts and clock are in place together before a watcher
    // runs.
    takeOver(opened: Opened) {
      const { record, form, awaySince } = opened
      this.signCheckList = settleTags(record, opened.server, isOffline())
      // Time away counts as working time, rounded up to whole seconds: with a costTime of 120 and
      // a departure 90.5 seconds ago, away is 91 and the clock starts at 211. Without awaySince
      // nothing is added.
      const away = awaySince ? Math.ceil((Date.now() - awaySince) / SECOND) : 0
      Object.assign(this, {
        item: record,
        taskRecordTemObj: form,
        reference: markRaw(opened.reference),
        photoCountsObj: opened.photoCountsObj,
        original: opened.original,
        origin: raw(opened.origin),
        draft: raw(opened.last),
        isSent: false,
        isOverdueData: opened.isOverdueData,
        isExpired: opened.isExpired,
        temporaryDisabled: opened.temporaryDisabled,
        clock: { seconds: (Number(record.costTime) || 0) + away },
        checkFlag: Number(!!opened.last),
        collectionNomalQuantityErrMsg: '',
        isMaterialCheckDue: false,
      })
      // Read back from the screen: what is changed later is changed in the form that is drawn.
      this.templatesObjs = this.taskRecordTemObj!.templatesObjs
      // These three read item, form, flags and photo counts from the component, so they have to
      // come after the assignment; showCustomerTexts also needs the templatesObjs set just above.
      this.showCustomerTexts()
      this.followState()
      this.sharePhotoLimit()
    },
    /** Fits the form to the state that was chosen. */
    followState() {
      // The form is missing until a first load has succeeded, and a watcher may call this earlier.
      const { taskRecordTemObj: form, item: record, tenantFlag } = this
      const isEditable = this.isCanDoTask === Access.edit
      if (form) applyStateRules({ form, record, tenantFlag, isEditable })
    },
    /** Fields that stand in the form only when the record has something for them. */
    showCustomerTexts() {
      const { item, tenantFlag, taskRecordTemObj } = this
      // The fields are looked for in the first template group only, and findField has to find each
      // of them there.
      const fields = this.templatesObjs[0].templetDetailList
      const show = (enName: string, isShown: boolean, name?: string) =>
        Object.assign(findField(fields, enName)!, hidden(!isShown), name && { name })
      const { insuranceBeginDate = '', insuranceEndDate = '' } = item.insuredRecord ?? {}
      // One date is enough to copy both; the missing one is then written as an empty string and
      // its field stays hidden.
      if (insuranceBeginDate || insuranceEndDate)
        Object.assign(item, { insuranceBeginDate, insuranceEndDate })
      show('insuranceBeginDate', !!insuranceBeginDate)
      show('insuranceEndDate', !!insuranceEndDate)
      show('insuranceState', flagOn(tenantFlag, 'showInsuranceStateConfig') && !!item.insuranceState)
      const { firstFireDateTitle, firstFireDateValue } = item
      // The record brings the caption as well. An empty title hides the field and leaves the name
      // it has in the form.
      show('firstFireDateValue', !!firstFireDateTitle && !!firstFireDateValue, firstFireDateTitle)
      const isCharging = flagOn(tenantFlag, 'safecheckMaterialFlowFlag')
      Object.assign(taskRecordTemObj!.stuffOrder, hidden(!isCharging))
    },
    /** Both kinds of photos share one limit. */
    sharePhotoLimit() {
      const { taskRecordTemObj: form, item, photoCountsObj } = this
      if (!form) return
      const most = photoCountsObj.executeList || 15
      // 0 would be no limit.
      const besides = (photos?: object[]) => most - (photos?.length ?? 0) || -1
      // Each list may hold what the other leaves over. With a limit of 15 and 4 photos in
      // photoList, responsiblePhotoList gets 11; with 15 it would get 0, which becomes -1. A limit
      // of 0 or none in executeList counts as 15.
      form.responsiblePhotoList.fieldLength = besides(item.photoList)
      form.photoList.fieldLength = besides(item.responsiblePhotoList)
    },
    async afterLoad(isCurrent: () => boolean) {
      // What a load brings is not typed: its signature is no new one, for instance.
      await this.$nextTick()
      if (!isCurrent()) return
      this.isReady = true
      this.initLocation()
      // Not awaited: the side queries run on while the questions below are asked.
      this.lookAround(isCurrent)
      // Read before the wait for the sign session, so the timer is decided by the state in which
      // the record was opened.
      const isFormOpen = this.isCanDoTask === Access.edit && !this.item.isPrinted
      await this.getSignSession()
      if (!isCurrent()) return
      if (isFormOpen && !flagOn(this.tenantFlag, 'manualTimeForSafecheck')) this.beginKeepTime()
      if (!isShown(this)) return
      await this.checkSign()
      const isForcedOut = flagOn(this.tenantFlag, 'forceSubmissionOfExpiredData')
      // The tip may delete the draft and call loadData itself. That is why isCurrent is asked once
      // more before the next question: the newer load asks it for its own record.
      if (isCurrent() && isForcedOut && this.isEditable && this.isOverdueData) await this.showOverdueDataTip()
      if (isCurrent()) await this.checkLongtimeNoCommunication()
    },
    // Three independent queries fill in what the form can do without at first. The query holds the
    // item of this load, and what arrives after another load has taken over is not written into
    // the component.
    async lookAround(isCurrent: () => boolean) {
      const { item, templatesObjs, tenantFlag, isEditable, fromScatteredHistory } = this
      const query: SideQuery = {
        item,
        templatesObjs,
        tenantFlag,
        isEditable,
        fromScatteredHistory,
        isForced: isForced(this.params),
        isCurrent,
      }
      totalBuygasQuantity(query).then((problem) => {
        if (isCurrent()) this.collectionNomalQuantityErrMsg = problem
      })
      loadStuff(tenantFlag, query.isForced).then((stuff) => isCurrent() && Object.assign(this, stuff))
      const isCheckDue = await runSideQueries(query)
      if (isCurrent()) this.isMaterialCheckDue = isCheckDue
    },
    // Calls go with true at once when the tenant wants no briefing; otherwise the outcome of
    // briefCustomer decides whether signing goes on.
    async showSignatureDialog(go: (agreed: boolean) => void) {
      const isBriefed = flagOn(this.tenantFlag, 'safeProtocolFlag')
      go(!isBriefed || (await briefCustomer(isForced(this.params))))
    },
    async showOverdueDataTip() {
      const goesOn = await choose({
        title: '当前存在过期的暂存数据',
        message: '是否清除暂存重新录入？\n如果继续将存在无法提交的风险',
        confirmButtonText: '继续',
        cancelButtonText: '删除缓存',
      })
      // Only an explicit false, the delete button, throws the draft away. Any other answer,
      // undefined included, keeps it.
      if (goesOn !== false) return
      // Awaited before the reload, so that the new load does not start while the draft is still
      // being removed.
      await drafts.forget(this)
      this.resetData()
      await this.loadData()
    },
    /** Asks at the first opening whether a silent networked meter was looked at; later from the menu. */
    async checkLongtimeNoCommunication(isAskedAgain = false) {
      const { item } = this
      const isSilent =
        !!item.showLongtimeNoCommunicationOperationFlag &&
        !!item.safeMeterLongtimeNoCommunicationOperationRecordDto
      if (!isSilent || !this.isEditable) {
        // An answer given earlier is taken out of the record when the question no longer applies
        // or the record cannot be edited.
        delete item.longtimeNoCommunicationOperationRecord
        return
      }
      if (item.longtimeNoCommunicationOperationRecord && !isAskedAgain) return
      const isDone = await choose({
        title: '远程表通讯',
        message: () => [
          h('p', '当前用户存在长期未通讯的表'),
          h('p', '请进行现场表具操作确认'),
          h('small', { style: 'color: var(--tz-text-3)' }, '可在更多-远程表通讯更新操作选项'),
        ],
        confirmButtonText: '我已操作',
        cancelButtonText: '暂未操作',
      })
      // Closing the dialog without a choice changes nothing: a former answer stays, and without
      // one the next opening asks again. A "not yet" is false, not undefined, and is recorded.
      if (isDone === undefined) return
      item.longtimeNoCommunicationOperationRecord = silentMeterAnswer(item, isDone, isOffline())
    },
  },
})
