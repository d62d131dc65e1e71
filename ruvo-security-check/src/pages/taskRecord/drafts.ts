/*
 * Ties the record page to the draft keeper and takes a record from editing to saved or sent.
 * `drafts` tells how a draft is read from the page, stamped and timed; the component's methods put
 * the record in order and pass the page itself to it. Saving accepts an incomplete record,
 * submitting does not. Both work inside `sendOnce()`: they write or send first, put the sign
 * session next, and leave the page last.
 */
import { draftKeeper, sameDraft, toast, type Drafted } from '#framework'
import { ask, flagOn, formFault, showFirstFault, type TenantFlagMap } from '#ui'
import { defineComponent } from 'vue'
import { takeCorrection } from '../../components/household/corrections'
import { keepBefore } from '../../components/household/moves'
import { TaskRecordCacheModel } from '../../models'
import { findFault, isBalanceWanted, lacksBalance, needsBalance } from '../../record/completeness'
import { draftOf } from '../../record/draftOf'
import type { WorkingRecord } from '../../record/workingRecord'
import { doTaskRecordSubmit } from '../../service/submit/record'
import { visitHandOff } from './handOff'

interface RecordScreen extends Drafted {
  item: WorkingRecord
  isEditable: boolean
  temporaryDisabled: boolean
  tenantFlag: TenantFlagMap
  clock: { seconds: number }
}

export const drafts = draftKeeper<RecordScreen>({
  model: () => TaskRecordCacheModel,
  record: ({ item }) => item,
  isOpen: ({ isEditable, temporaryDisabled }) => isEditable && !temporaryDisabled,
  read({ item, origin }) {
    const draft = draftOf(item)
    // Who has only looked something up has inspected nothing: such a draft must not go out.
    const entered = { ...draft, leavePageTime: undefined }
    // The time of leaving is blanked for the comparison, since it would make the draft differ from
    // the origin by itself. Without a leaving time or an origin nothing is compared, and
    // `isValidate` stays.
    if (item.leavePageTime && origin && sameDraft(TaskRecordCacheModel, entered, origin))
      delete draft.isValidate
    return draft
  },
  stamp(draft, { clock }) {
    draft.cacheTime = Date.now()
    draft.costTime = clock.seconds
    const silentMeter = draft.longtimeNoCommunicationOperationRecord
    if (silentMeter) silentMeter.operationType = 0
  },
  time: {
    field: 'execTime',
    /** The time of this visit stays once the customer has signed. That of a former one tells nothing about it. */
    isFixed({ execTime }, { origin, tenantFlag }) {
      // If origin and draft both say 09:00, the time is a former visit's and isn't fixed. If the
      // draft says 10:30 instead, it stays, provided the flag is on. No time at all is not fixed
      // either.
      const isFormer = execTime === origin?.execTime
      return !!execTime && !isFormer && flagOn(tenantFlag, 'signTimeIsETimeFlag')
    },
  },
})

/** Is the record complete, kept on the device, and sent? */
export const recordDrafts = defineComponent({
  mixins: [visitHandOff],
  computed: {
    /** The calculator's icon warns before anybody tries to send. */
    isBalanceMissing(): boolean {
      const { tenantFlag, item, safecheckStateNow } = this
      // Status 1 warns by itself, even on a record that can't be edited; otherwise
      // `needsBalance()` is asked for editable records alone.
      const isHalfDone = item.safeMeterBalanceQuantityStatus === 1
      return isHalfDone || (this.isEditable && needsBalance(tenantFlag, item, safecheckStateNow))
    },
    isBalanceWanted(): boolean {
      return isBalanceWanted(this.tenantFlag, this.safecheckStateNow)
    },
    canSave(): boolean {
      return flagOn(this.tenantFlag, 'dataTemporaryFlag') && !this.temporaryDisabled
    },
  },
  ulmKeep(): Promise<unknown> {
    // This comes before the draft is read, or an open safety check would be kept with it.
    this.clearSecurityCheckDone()
    return drafts.keepUnasked(this)
  },
  methods: {
    isFormValid() {
      const groups = this.templatesObjs.map(({ templetDetailList }) => templetDetailList)
      return !formFault(groups, this.item, this.editFlag)
    },
    /** Shows what is missing, and notes in the record whether anything is. */
    validate() {
      this.checkFlag = 1
      const { tenantFlag, item, safecheckStateNow } = this
      // A form without faults is not enough: the record stays invalid as long as `lacksBalance()`
      // holds.
      item.isValidate = this.isFormValid() && !lacksBalance(tenantFlag, item, safecheckStateNow)
      return item.isValidate
    },
    submitValidate() {
      // Run for its effects: it sets `checkFlag` and `isValidate` even if the submission is then
      // refused. The result isn't used, because `findFault()` below also has to name what is
      // wrong.
      this.validate()
      const fault = findFault(this.tenantFlag, this.item, this.safecheckStateNow, this.isFormValid())
      if (!fault) return true
      toast.fail(fault)
      showFirstFault(this.$el as HTMLElement)
      return false
    },
    clearSecurityCheckDone() {
      if (!this.isEditable) return
      // An explicit false is removed too, so the key is left only where the check is needed and
      // has another value.
      if (!this.isNeedSecurityCheck || this.item.securityCheckDone === false)
        delete this.item.securityCheckDone
    },
    differsFrom(other?: object): boolean {
      return drafts.differs(this, other)
    },
    /** `isTimed`: the inspector goes on working for this record on another screen. */
    keep(isTimed = false): Promise<boolean> {
      this.clearSecurityCheckDone()
      // Set before the draft is kept, as the draft takes it from the record.
      if (isTimed && this.isEditable) this.item.leavePageTime = Date.now()
      return drafts.keep(this)
    },
    takeCorrection(values: Partial<WorkingRecord>, isSent: boolean): Promise<void> {
      return takeCorrection(this, { drafts, model: TaskRecordCacheModel, values, isSent })
    },
    keepAndGo(isTimed = false) {
      // Left by a way to a screen that did not come.
      delete this.item.leavePageTime
      return keepBefore(this, isTimed)
    },
    save() {
      this.validate()
      // `validate()` has already run, so gaps are marked even when there is nothing to save.
      if (!this.differsFrom(this.origin)) return toast.fail('您还未录入数据，无需暂存')
      // Asked before this save, so that it tells of an earlier one. A record kept before goes back
      // without a message; a first save shows the toast.
      const isKept = drafts.isKnownKept(this)
      return this.sendOnce(async () => {
        this.endKeepTime()
        // A false answer becomes an error, so the sign session isn't put and the page isn't left
        // with unsaved entries.
        if (!(await this.keep())) throw new Error('暂存失败')
        await this.putSignSession()
        if (isKept) return this.ulmBackPage()
        toast.success('暂存成功')
        return () => this.ulmBackPage()
      })
    },
    /** `goOn` opens the next household in place of leaving. */
    async submit(goOn?: () => void) {
      if (!this.submitValidate()) return
      // Going on to the next household skips the question, whatever the flag says.
      const isAsked = !goOn && flagOn(this.tenantFlag, 'confirmSubmitPromptBoxFlag')
      if (isAsked && !(await ask({ message: '是否确认提交' }))) return
      await this.sendOnce(async () => {
        toast.loading('正在提交')
        // The sign session is put after the record has gone out; a failed submission skips it, the
        // success message and the leaving.
        await this.submitFinal()
        await this.putSignSession()
        toast.success('提交成功')
        return () => this.afterSubmit(goOn)
      })
    },
    async submitFinal() {
      const { item, tenantFlag } = this
      this.clearSecurityCheckDone()
      this.endKeepTime()
      // The record is marked as sent, closed for editing and listed in `sentIds` only after the
      // submission has resolved. If that throws, these three stay as they were.
      await drafts.send(this, async (keepStep) => {
        await doTaskRecordSubmit(tenantFlag, item, keepStep)
        Object.assign(item, { scStatus: 1, editFlag: false })
        this.sentIds.push(item.taskRecordId!)
      })
    },
    /** Answers whether the inspector stays to print. */
    async confirmPrint() {
      // False here, so `afterSubmit()` goes straight on. A component using this mixin can put its
      // own method in its place.
      return false
    },
    async afterSubmit(goOn?: () => void) {
      // Staying to print holds back both ways on: the next household and the way back.
      if (await this.confirmPrint()) return
      if (goOn) goOn()
      else this.ulmBackPage()
    },
  },
})
