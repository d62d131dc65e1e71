/*
 * Holds the repair screen's record, form, clock and draft data, and derives from them whether the
 * record may be edited and kept, and as which model. Three answers are watched; a change in one of
 * them runs the rules over the form again, by way of `followAnswers`. The rules differ between
 * inspection and repair, and so does the timing. Drafting and loading are mixed in on top and work
 * on this same state.
 */
import { noDraft } from '#framework'
import { flagOn } from '#ui'
import { defineComponent } from 'vue'
import { householdList } from '../../components/household/list'
import type { FormGroup } from '../../forms/recordForm'
import { InspectCacheModel, RepairCacheModel } from '../../models'
import { applyInspectRules, applyRepairRules } from '../../record/repairRules'
import type { WorkingRepair } from '../../record/workingRepair'

const OPEN = [1, 3]

export type PopupName = '' | 'problem' | 'userInfo' | 'previews' | 'history' | 'transfers'

/** What the screen knows of its household. */
export const repairState = defineComponent({
  mixins: [householdList],
  data: () => ({
    item: {} as WorkingRepair,
    templatesObjs: [] as FormGroup[],
    checkFlag: 0,
    photoOtherData: {} as Record<string, any>,
    ...noDraft(),
    /** The next date as the server has it. */
    loadedDate: '',
    problem: '',
    locationState: 0,
    clock: { seconds: 0 },
    isTiming: false,
    popup: '' as PopupName,
  }),
  ulmIgnore: () => [
    'templatesObjs',
    'photoOtherData',
    'origin',
    'draft',
    'problem',
    'locationState',
    'isTiming',
    'popup',
  ],
  computed: {
    isInspect(): boolean {
      return String(this.$route.params.isInspect) === 'true'
    },
    isReady(): boolean {
      return this.templatesObjs.length > 0
    },
    isEditable(): boolean {
      // An empty item has no `handleState`, which becomes NaN and matches neither 1 nor 3, so it
      // can't be edited. A state sent as the string '3' does match.
      return this.isReady && OPEN.includes(Number(this.item.handleState))
    },
    editFlag(): number {
      return this.isEditable ? 0 : 2
    },
    canSave(): boolean {
      return this.isInspect || flagOn(this.tenantFlag, 'dataTemporaryFlag')
    },
    model(): typeof RepairCacheModel | typeof InspectCacheModel {
      return this.isInspect ? InspectCacheModel : RepairCacheModel
    },
  },
  watch: {
    'item.processState': 'followAnswers',
    'item.inspectStatus': 'followAnswers',
    'item.problemRectificationProcessResult': 'followAnswers',
  },
  methods: {
    /** Fits the form to a record; while it is open the next date follows as well. */
    follow(groups: FormGroup[], record: WorkingRepair, loadedDate?: string): void {
      // The first group is left out of the rules. Of three groups, the fields of the second and
      // third are passed on as one flat list; with a single group the list is empty.
      const fields = groups.slice(1).flatMap(({ templetDetailList }) => templetDetailList)
      // The checks look at the dangers as they stand on the screen when somebody sends.
      const now = () => (record === this.item || !this.isReady ? record : this.item)
      // An inspection ends here, so it does not touch the next date.
      if (this.isInspect) return applyInspectRules({ fields, record: now })
      const date = applyRepairRules({ fields, record: now, tenantFlag: this.tenantFlag, loadedDate })
      // The repair rules run for a closed record too, but their date is written only to an open
      // one. A finished record keeps the date it came with.
      if (OPEN.includes(Number(record.handleState))) record.nextRectDate = date
    },
    followAnswers() {
      // The watchers also fire when `resetData` empties the item. The form is empty by then as
      // well, so nothing is applied to the blank record.
      if (this.isReady) this.follow(this.templatesObjs, this.item, this.loadedDate)
    },
    noteCostTime() {
      // Overwrites rather than adds, because the clock starts from the record's own `costTime`: a
      // record loaded with 90 starts at 90, and the earlier time is not lost.
      if (this.isEditable && !this.isInspect) this.item.costTime = this.clock.seconds
    },
    endKeepTime() {
      this.isTiming = false
      this.noteCostTime()
    },
    resetData() {
      // `problem`, `photoOtherData` and `locationState` are not among these; `loadData` resets
      // them itself at the start of a load.
      Object.assign(this, {
        item: {},
        templatesObjs: [],
        checkFlag: 0,
        ...noDraft(),
        clock: { seconds: 0 },
        isTiming: false,
      })
    },
  },
})
