import { asModel, deleteDraft, keepDraft, sameDraft, toast, writeDraft } from '#framework'
import { ask, flagOn, formFault, showFirstFault } from '#ui'
import { defineComponent } from 'vue'
import { backstage } from '../../components/household/backstage'
import { raw, timeNow } from '../../components/household/list'
import { hasVisitTime, keepBefore, keepUnasked } from '../../components/household/moves'
import { repairDraftOf } from '../../record/repairDraft'
import type { WorkingRepair } from '../../record/workingRepair'
import { doRepairSubmit } from '../../service/submit/repair'
import { repairState } from './state'

/** Is the record complete, kept on the device, and sent? */
export const repairDrafts = defineComponent({
  mixins: [repairState],
  ulmKeep(): Promise<unknown> {
    return keepUnasked(this)
  },
  methods: {
    validate(): boolean {
      this.checkFlag = 1
      this.followAnswers()
      const groups = this.templatesObjs.map(({ templetDetailList }) => templetDetailList)
      this.item.isValidate = !formFault(groups, this.item, this.editFlag)
      return this.item.isValidate
    },
    differsFrom(other?: object) {
      return !other || !sameDraft(this.model, repairDraftOf(this.item), other)
    },
    stamp(draft: WorkingRepair) {
      if (!backstage(this).isSubmitting) draft.execTime = timeNow()
    },
    /**
     * Keeps what was entered as the record's draft; answers whether the device has taken it. `isNew`: also when
     * drafts are compared by nothing that has changed.
     */
    keep(isNew = false): Promise<boolean> {
      const { item, originModel: origin, model } = this
      if (!this.isEditable || !this.canSave || !origin) return Promise.resolve(true)
      if (!this.isInspect) item.costTime = this.clock.seconds
      const record = asModel(model, repairDraftOf(item))
      return this.inTurn(async () => {
        if (item !== this.item || !this.isEditable) return true
        const { lastModel: last, stamp } = this
        try {
          const kept = await keepDraft({ model, record, origin, last, isNew, stamp })
          this.lastModel = raw(kept)
          // The visit was when something was last entered, whichever of the two is sent.
          if (kept) item.execTime = kept.execTime
          return true
        } catch (failure) {
          console.error(failure)
          return false
        }
      })
    },
    /** The customer or a meter was corrected: at the server already, or with this record. */
    async takeCorrection(values: Partial<WorkingRepair>, isSent: boolean) {
      Object.assign(this.item, values)
      if (!isSent) {
        if (await this.keep(true)) toast.success('保存成功')
        else toast.fail('暂存失败')
        return
      }
      const sent = asModel(this.model, { ...this.originModel, ...values })
      // Another meter's correction may still wait for the record to be sent.
      for (const { data } of sent.meterList ?? []) delete data.isUpdateInfo
      this.originModel = raw(sent)
      toast.success('修改成功')
      if (this.lastModel) await this.inTurn(() => this.rewriteDraft()).catch(console.error)
    },
    keepAndGo(): Promise<boolean> {
      return keepBefore(this)
    },
    save() {
      this.validate()
      if (!this.differsFrom(this.originModel)) return toast.fail('您还未录入数据，无需暂存')
      const isKept = !this.isKeptUnasked && !this.differsFrom(this.lastModel)
      return this.sendOnce(async () => {
        this.endKeepTime()
        if (!(await this.keep())) throw new Error('暂存失败')
        if (isKept) return this.ulmBackPage()
        toast.success('暂存成功')
        return () => this.ulmBackPage()
      })
    },
    /** `goOn` opens the next household in place of leaving. */
    async submit(goOn?: () => void) {
      if (!this.validate()) {
        toast.fail('请检查必填信息')
        return showFirstFault(this.$el as HTMLElement)
      }
      const isAsked = !goOn && flagOn(this.tenantFlag, 'confirmSubmitPromptBoxFlag')
      if (isAsked && !(await ask({ message: '是否确认提交' }))) return
      await this.sendOnce(async () => {
        toast.loading('正在提交')
        await this.send()
        toast.success('提交成功')
        return () => (goOn ? goOn() : this.ulmBackPage())
      })
    },
    async send() {
      const { item, tenantFlag, isInspect, model } = this
      if (!hasVisitTime(this)) item.execTime = timeNow()
      this.endKeepTime()
      // Whatever ends the app from here on finds all that was typed.
      await this.keep()
      const keep = () => this.inTurn(() => this.rewriteDraft())
      const behind = backstage(this)
      // By its time the server's answer is known again.
      behind.isSubmitting = true
      try {
        await doRepairSubmit({ tenantFlag, repair: item, isInspect, keep })
      } catch (failure) {
        this.triedModel = raw(asModel(model, repairDraftOf(item)))
        throw failure
      } finally {
        behind.isSubmitting = false
      }
      this.sentIds.push(item.taskRecordId!)
      item.handleState = 2
      await this.inTurn(() => deleteDraft(model, item)).catch(console.error)
      this.lastModel = undefined
    },
    /** What has gone through is marked in the draft as well, if there is one. */
    async rewriteDraft() {
      if (this.lastModel) this.lastModel = raw(await writeDraft(this.model, repairDraftOf(this.item)))
    },
  },
})
