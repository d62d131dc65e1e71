import { flagOn, sendOnce, type TenantFlagMap } from '#ui'
import { defineComponent } from 'vue'
import { mapGetters } from 'vuex'
import { Access, isAllDone, isCanDoTask, modeOf } from '../../record/access'
import type { Customer, CustomerEntry, MeterRecord } from '../../record/types'
import { hasStandard } from '../../record/usageChecks'
import { INPUT_LOCK, type Reading } from './reading'
import type { ListParams, Neighbours } from './steps'

/** What can open over the form; back closes the last one that was opened. */
export type PopupName =
  | 'collection'
  | 'userInfo'
  | 'wechatBind'
  | 'previews'
  | 'meterList'
  | 'createWorkorder'
  | 'meterHistories'
  | 'showBill'
  | 'lastInfo'
  | 'moreInfo'
  | 'meterCalculator'
  | 'tags'

/** Whether the readings of this period count for several. */
export const dataSwitch = [
  { title: '否', value: 0 },
  { title: '是', value: 1 },
]

/** Models for water that are read like a card. */
const WATCHED_MODEL = '12'

/** What the reading form knows. All but its place in the list comes anew with every display. */
export const readingState = defineComponent({
  mixins: [sendOnce],
  provide(): Record<symbol, { isUnFocus: boolean }> {
    return { [INPUT_LOCK as symbol]: this as unknown as { isUnFocus: boolean } }
  },
  data: () => ({
    taskRecordIdList: [] as CustomerEntry[],
    currentIndex: 0,
    /** Where the device's own list goes on. */
    startNum: 0,
    /** The customer on the form was sent in, and leaves the list with the next move. */
    isSubmitted: false,

    reading: undefined as Reading | undefined,
    loads: 0,
    /** The load that is on the screen: the fields of another start afresh. */
    shownLoad: 0,
    isReady: false,
    problem: '',
    upperAndLowerInfo: {} as Neighbours,
    checkFlag: 0,
    isTiming: false,
    cycle: { ...dataSwitch[0] },
    popups: [] as PopupName[],
    meterListIndex: 0,
    inputFocus: false,
    /** Asked about what was just typed. */
    questions: Promise.resolve() as Promise<unknown>,
  }),
  ulmIgnore() {
    const kept = ['taskRecordIdList', 'currentIndex', 'startNum', 'isSubmitted', 'popups', 'meterListIndex']
    return Object.keys(this.$data).filter((key) => !kept.includes(key))
  },
  computed: {
    ...mapGetters('ulmic', ['offline']),
    ...mapGetters('meterreadnew', ['tenantFlag']),
    params(): ListParams {
      return this.$route.params as ListParams
    },
    item(): Customer | undefined {
      return this.reading?.item
    },
    firstMeter(): MeterRecord | undefined {
      return this.item?.recordList[0]
    },
    isCanDoTask(): number {
      return isCanDoTask(this.item)
    },
    isEditable(): boolean {
      return this.isCanDoTask === Access.edit
    },
    isAllDone(): boolean {
      return !!this.item && isAllDone(this.item)
    },
    isMultiMeter(): boolean {
      return (this.item?.recordList.length ?? 0) > 1
    },
    /** The server names the neighbours of each customer. */
    withinTaskOrder(): boolean {
      return this.params.type === 'withinTaskOrder'
    },
    /** The mode of the customer's fields. */
    editFlag(): number {
      return modeOf(this.firstMeter)
    },
    /** Both the customer and his utility take payments here. */
    canPay(): boolean {
      const { payTypeList } = this.tenantFlag
      return (
        !!this.item?.payFlag && this.isOn('payFlag') && Array.isArray(payTypeList) && payTypeList.length > 0
      )
    },
    /** While a figure is typed that may raise a question, taps elsewhere wait for it. */
    isUnFocus(): boolean {
      const isAsked =
        this.isOn('checkGasQuantityAbnormalOfflineFlag') ||
        hasStandard(this.tenantFlag) ||
        !!this.item?.recordList.some(({ meterModelId }) => String(meterModelId) === WATCHED_MODEL)
      return this.isEditable && this.inputFocus && isAsked
    },
  },
  methods: {
    isOn(name: string): boolean {
      return flagOn(this.tenantFlag as TenantFlagMap, name)
    },
    openPopup(name: PopupName) {
      if (!this.isUnFocus) this.showPopup(name)
    },
    showPopup(name: PopupName) {
      this.popups = [...this.popups, name]
    },
    closePopup(name: PopupName) {
      this.popups = this.popups.filter((open) => open !== name)
    },
  },
})
