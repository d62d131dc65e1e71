import { asModel, deleteDraft, keepDraft, sameDraft, toast, writeDraft } from '#framework'
import { ask, flagOn, formFault, showFirstFault } from '#ui'
import { defineComponent } from 'vue'
import { backstage } from '../../components/household/backstage'
import { raw, timeNow } from '../../components/household/list'
import { hasVisitTime, keepBefore, keepUnasked } from '../../components/household/moves'
import { TaskRecordCacheModel } from '../../models'
import { Access } from '../../record/access'
import { findFault, isBalanceWanted, lacksBalance, needsBalance } from '../../record/completeness'
import { draftOf } from '../../record/draftOf'
import type { WorkingRecord } from '../../record/workingRecord'
import { doTaskRecordSubmit } from '../../service/submit/record'
import { visitHandOff } from './handOff'

/** Is the record complete, kept on the device, and sent? */
export const recordDrafts = defineComponent({
  mixins: [visitHandOff],
  computed: {
    /** The calculator's icon warns before anybody tries to send. */
    isBalanceMissing(): boolean {
      const { tenantFlag, item, safecheckStateNow } = this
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
    return keepUnasked(this)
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
      item.isValidate = this.isFormValid() && !lacksBalance(tenantFlag, item, safecheckStateNow)
      return item.isValidate
    },
    submitValidate() {
      this.validate()
      const fault = findFault(this.tenantFlag, this.item, this.safecheckStateNow, this.isFormValid())
      if (!fault) return true
      toast.fail(fault)
      showFirstFault(this.$el as HTMLElement)
      return false
    },
    clearSecurityCheckDone() {
      if (!this.isNeedSecurityCheck || this.item.securityCheckDone === false)
        delete this.item.securityCheckDone
    },
    differsFrom(other?: object) {
      return !other || !sameDraft(TaskRecordCacheModel, draftOf(this.item), other)
    },
    /** The time of this visit stays once the customer has signed. That of a former one tells nothing about it. */
    hasOwnTime({ execTime }: { execTime?: string }) {
      const isFormer = execTime === this.originModel?.execTime
      return !!execTime && !isFormer && flagOn(this.tenantFlag, 'signTimeIsETimeFlag')
    },
    stamp(draft: TaskRecordCacheModel & Record<string, any>) {
      draft.cacheTime = Date.now()
      draft.costTime = this.clock.seconds
      const isFixed = !!draft.execTime && backstage(this).isSubmitting
      if (!isFixed && !this.hasOwnTime(draft)) draft.execTime = timeNow()
      if (draft.longtimeNoCommunicationOperationRecord) {
        draft.longtimeNoCommunicationOperationRecord.operationType = 0
      }
    },
    /**
     * Keeps what was typed as the record's draft, or takes the draft away when nothing of it is left. Answers whether
     * the device has taken it. `isTimed`: the inspector goes on working for this record on another screen.
     */
    keep(isTimed = false): Promise<boolean> {
      if (!this.isEditable || this.temporaryDisabled || !this.originModel) return Promise.resolve(true)
      this.clearSecurityCheckDone()
      if (isTimed) this.item.leavePageTime = Date.now()
      const { item, originModel: origin, isUnsaved: isNew } = this
      const record = asModel(TaskRecordCacheModel, draftOf(item))
      // Who has only looked something up has inspected nothing: such a draft must not go out.
      const entered = { ...record, leavePageTime: undefined }
      if (item.leavePageTime && sameDraft(TaskRecordCacheModel, entered, origin)) delete record.isValidate
      return this.inTurn(async () => {
        // The record may have been sent, or left for the next, while this draft was waiting.
        if (item !== this.item || this.isCanDoTask !== Access.edit) return true
        const { lastModel: last, stamp } = this
        try {
          const model = TaskRecordCacheModel
          const kept: (TaskRecordCacheModel & WorkingRecord) | undefined = await keepDraft({
            model,
            record,
            origin,
            last,
            isNew,
            stamp,
          })
          this.lastModel = raw(kept)
          // The record was inspected when something was last entered, whichever of the two is sent.
          if (kept) item.execTime = kept.execTime
          this.isUnsaved = false
        } catch (failure) {
          console.error(failure)
          this.isUnsaved = true
        }
        return !this.isUnsaved
      })
    },
    /** What is at the server already is no change of the record; the rest travels with its draft. */
    async takeCorrection(values: Partial<WorkingRecord>, isSent: boolean) {
      Object.assign(this.item, values)
      if (!isSent) {
        // A second correction may differ from the first in nothing that drafts are compared by.
        this.isUnsaved = true
        if (await this.keep()) toast.success('保存成功')
        else toast.fail('暂存失败')
        return
      }
      const model = TaskRecordCacheModel
      const sent = asModel(model, { ...this.originModel, ...values })
      // Another meter's correction may still wait for the record to be sent.
      for (const { data } of sent.meterList ?? []) delete data.isUpdateInfo
      this.originModel = raw(sent)
      toast.success('修改成功')
      if (this.lastModel) await this.inTurn(() => this.rewriteDraft()).catch(console.error)
    },
    keepAndGo(isTimed = false) {
      // Left by a way to a screen that did not come.
      delete this.item.leavePageTime
      return keepBefore(this, isTimed)
    },
    save() {
      this.validate()
      if (!this.differsFrom(this.originModel)) return toast.fail('您还未录入数据，无需暂存')
      const isKept = !this.isKeptUnasked && !this.isUnsaved && !this.differsFrom(this.lastModel)
      return this.sendOnce(async () => {
        this.endKeepTime()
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
      const isAsked = !goOn && flagOn(this.tenantFlag, 'confirmSubmitPromptBoxFlag')
      if (isAsked && !(await ask({ message: '是否确认提交' }))) return
      await this.sendOnce(async () => {
        toast.loading('正在提交')
        const behind = backstage(this)
        behind.isSubmitting = true
        await this.submitFinal().finally(() => (behind.isSubmitting = false))
        await this.putSignSession()
        toast.success('提交成功')
        return () => this.afterSubmit(goOn)
      })
    },
    async submitFinal() {
      const { item, tenantFlag } = this
      this.clearSecurityCheckDone()
      if (!hasVisitTime(this) && !this.hasOwnTime(item)) item.execTime = timeNow()
      this.endKeepTime()
      // Whatever ends the app from here on finds all that was typed.
      await this.keep()
      const keepSent = () => this.inTurn(() => this.rewriteDraft())
      await doTaskRecordSubmit(tenantFlag, item, keepSent).catch((failure) => {
        this.triedModel = raw(asModel(TaskRecordCacheModel, draftOf(item)))
        throw failure
      })
      Object.assign(item, { scStatus: 1, editFlag: false })
      this.sentIds.push(item.taskRecordId!)
      this.isUnsaved = false
      await this.inTurn(() => deleteDraft(TaskRecordCacheModel, item)).catch(console.error)
      this.lastModel = undefined
    },
    /** After a step of a submit: what has gone through is marked in the draft as well, if there is one. */
    async rewriteDraft() {
      if (!this.lastModel) return
      const draft = asModel(TaskRecordCacheModel, draftOf(this.item))
      this.stamp(draft)
      this.lastModel = raw(await writeDraft(TaskRecordCacheModel, draft))
    },
    /** Answers whether the inspector stays to print. */
    async confirmPrint() {
      return false
    },
    async afterSubmit(goOn?: () => void) {
      if (await this.confirmPrint()) return
      if (goOn) goOn()
      else this.ulmBackPage()
    },
  },
})
