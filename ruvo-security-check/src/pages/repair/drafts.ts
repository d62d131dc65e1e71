/*
 * Keeps the record that the repair screen edits as a draft on the device and sends it to the
 * server. One keeper serves the whole module and reads the component through the small accessors
 * given to it, so all methods work on the same `item`. Validation refits the form and notes the
 * result on the record. Keeping and sending both write the elapsed seconds into the record first,
 * so that the draft or the request carries them.
 */
import { draftKeeper, toast, type Drafted } from '#framework'
import { ask, flagOn, formFault, showFirstFault } from '#ui'
import { defineComponent } from 'vue'
import { takeCorrection } from '../../components/household/corrections'
import { keepBefore } from '../../components/household/moves'
import type { InspectCacheModel, RepairCacheModel } from '../../models'
import { repairDraftOf } from '../../record/repairDraft'
import type { WorkingRepair } from '../../record/workingRepair'
import { doRepairSubmit } from '../../service/submit/repair'
import { repairState } from './state'

interface RepairScreen extends Drafted {
  item: WorkingRepair
  isEditable: boolean
  canSave: boolean
  model: typeof RepairCacheModel | typeof InspectCacheModel
}

const drafts = draftKeeper<RepairScreen>({
  model: ({ model }) => model,
  record: ({ item }) => item,
  isOpen: ({ isEditable, canSave }) => isEditable && canSave,
  read: ({ item }) => repairDraftOf(item),
  time: { field: 'execTime' },
})

/** Is the record complete, kept on the device, and sent? */
export const repairDrafts = defineComponent({
  mixins: [repairState],
  ulmKeep(): Promise<unknown> {
    this.noteCostTime()
    return drafts.keepUnasked(this)
  },
  methods: {
    validate(): boolean {
      this.checkFlag = 1
      // The rules run before the check, so that `formFault` judges the fields as the present
      // answers leave them.
      this.followAnswers()
      const groups = this.templatesObjs.map(({ templetDetailList }) => templetDetailList)
      this.item.isValidate = !formFault(groups, this.item, this.editFlag)
      return this.item.isValidate
    },
    differsFrom(other?: object): boolean {
      return drafts.differs(this, other)
    },
    keep(): Promise<boolean> {
      this.noteCostTime()
      return drafts.keep(this)
    },
    takeCorrection(values: Partial<WorkingRepair>, isSent: boolean): Promise<void> {
      return takeCorrection(this, { drafts, model: this.model, values, isSent })
    },
    keepAndGo(): Promise<boolean> {
      return keepBefore(this)
    },
    save() {
      // The answer is not used here: an incomplete record may be kept as well, with `isValidate`
      // set to false.
      this.validate()
      if (!this.differsFrom(this.origin)) return toast.fail('您还未录入数据，无需暂存')
      // Asked before `keep()` runs, so it speaks of the time before this save. If true, the screen
      // is left at once without the success message.
      const isKept = drafts.isKnownKept(this)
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
      // Declining returns before `sendOnce`, so the clock goes on and nothing is sent.
      if (isAsked && !(await ask({ message: '是否确认提交' }))) return
      await this.sendOnce(async () => {
        toast.loading('正在提交')
        await this.send()
        toast.success('提交成功')
        return () => (goOn ? goOn() : this.ulmBackPage())
      })
    },
    async send() {
      const { item, tenantFlag, isInspect } = this
      this.endKeepTime()
      // The id is noted and the state set only after the request has succeeded. With `handleState`
      // 2 the record is no longer among the open states 1 and 3, so `isEditable` turns false.
      await drafts.send(this, async (keep) => {
        await doRepairSubmit({ tenantFlag, repair: item, isInspect, keep })
        this.sentIds.push(item.taskRecordId!)
        item.handleState = 2
      })
    },
  },
})
