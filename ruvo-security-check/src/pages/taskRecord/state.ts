/*
 * Mixin with the data of the household on screen and the values derived from it. The record and
 * the tenant's flags give an access level in isCanDoTask, from which isEditable and the form's
 * mode in editFlag follow; the chosen state is read through the form's safecheckState field, so it
 * exists only once the form does. Popups are tracked in two lists, one for what is open and one
 * for what has been opened. resetData empties the household's part before another one is shown.
 */
import { noDraft } from '#framework'
import { Utils } from '#ui'
import { defineComponent } from 'vue'
import { householdList } from '../../components/household/list'
import type { FormGroup, RecordForm } from '../../forms/recordForm'
import { Access, accessLevel, formMode } from '../../record/access'
import { isFlag, visitorOf, type EntryParams } from '../../record/entry'
import { securityCheckStates } from '../../record/states'
import type { WorkingRecord } from '../../record/workingRecord'
import type { Reference } from './open'

/** What can open over the record; back closes the last one that was opened. */
export type PopupName =
  | 'problem'
  | 'collection'
  | 'proAndColl'
  | 'previews'
  | 'history'
  | 'lastInfo'
  | 'lastInfo2'
  | 'userInfo'
  | 'meterCalculator'
  | 'stuffList'
  | 'stuffDetail'
  | 'turnHDanger'
  | 'uploadOther'
  | 'signingCode'
  | 'tags'
  | 'pullBlack'

/** What the screen knows of its household. */
export const recordState = defineComponent({
  mixins: [householdList],
  data: () => ({
    item: {} as WorkingRecord,
    taskRecordTemObj: undefined as RecordForm | undefined,
    templatesObjs: [] as FormGroup[],
    checkFlag: 0,
    photoCountsObj: {} as Record<string, number>,
    otherData: {} as Record<string, any>,
    responsibleData: {} as Record<string, any>,
    /** The server's answers about the devices, by answer key. */
    original: {} as Record<string, string>,
    reference: undefined as Reference | undefined,

    ...noDraft(),
    temporaryDisabled: false,
    isOverdueData: false,
    /** Judged once, when the record is loaded: nobody is locked out while he types. */
    isExpired: false,

    isReady: false,
    /** Why there is no record to show. */
    problem: '',
    clock: { seconds: 0 },
    isTiming: false,
    popups: [] as PopupName[],
    /** Popups that this household has opened: the others need not be there. */
    made: [] as PopupName[],
  }),
  ulmIgnore: () => [
    'taskRecordTemObj',
    'templatesObjs',
    'photoCountsObj',
    'otherData',
    'responsibleData',
    'original',
    'reference',
    'origin',
    'draft',
    'isReady',
    'problem',
    'isTiming',
  ],
  computed: {
    params(): EntryParams {
      return this.$route.params as EntryParams
    },
    isOtherSys(): boolean {
      // location.href is not reactive: the cached value is worked out again when the route's
      // params change, not when the address alone does.
      return !!visitorOf(this.params, location.href)
    },
    isAbandoned(): boolean {
      return isFlag(this.params.isAbandoned)
    },
    fromScatteredHistory(): boolean {
      return isFlag(this.params.fromScatteredHistory)
    },
    isCanDoTask(): number {
      const { tenantFlag, isAbandoned, fromScatteredHistory, isExpired } = this
      // A level and not a yes or no: 0 is none, 1 edit, 2 read. Compare it with Access, because
      // read is truthy as well.
      return accessLevel(this.item, { tenantFlag, isAbandoned, fromScatteredHistory, isExpired })
    },
    isEditable(): boolean {
      // The level alone is not enough: while a record is still loading, isReady holds editing
      // back.
      return this.isReady && this.isCanDoTask === Access.edit
    },
    editFlag(): number {
      return formMode(this.item, this.isCanDoTask)
    },
    safecheckStateNow(): number {
      const field = this.taskRecordTemObj?.safecheckState
      // parseInt turns '2' into 2 and a missing choice into NaN, the same value that stands for a
      // form not loaded yet.
      return field ? parseInt(Utils.getTemplateData(field, this.item).safecheckState) : NaN
    },
    safecheckStateText(): string {
      const field = this.taskRecordTemObj?.safecheckState
      return field ? Utils.getTemplateShowData(field, this.item) : ''
    },
    isNeedSecurityCheck(): boolean {
      return securityCheckStates(this.tenantFlag).includes(this.safecheckStateNow)
    },
  },
  methods: {
    isOpen(name: PopupName) {
      return this.popups.includes(name)
    },
    isMade(name: PopupName) {
      return this.made.includes(name)
    },
    openPopup(name: PopupName) {
      // made keeps its names when a popup closes, while popups follows the order of opening.
      // Opening a name that is already open does not move it: with problem and tags open, asking
      // for problem again leaves tags last.
      if (!this.isMade(name)) this.made.push(name)
      if (!this.isOpen(name)) this.popups.push(name)
    },
    closePopup(name: PopupName) {
      this.popups = this.popups.filter((open) => open !== name)
    },
    beginKeepTime() {
      this.isTiming = true
    },
    endKeepTime() {
      // The clock is stopped but not set back, so a later beginKeepTime carries on from the
      // seconds already counted.
      this.isTiming = false
      this.item.costTime = this.clock.seconds
    },
    resetData() {
      // Timing stops before the clock is swapped for a new object, so that the old household's
      // seconds don't run on into the next. Popups that are open and the loaded reference are not
      // named in this reset.
      this.isTiming = false
      Object.assign(this, {
        item: {},
        taskRecordTemObj: undefined,
        templatesObjs: [],
        checkFlag: 0,
        ...noDraft(),
        temporaryDisabled: false,
        isReady: false,
        clock: { seconds: 0 },
        made: [],
      })
    },
  },
})
