/*
 * Loads one customer and lets the reader work only once everything is in place. loadData asks for
 * the reading, takeReading puts it on the component and prepares its fields, and begin opens the
 * form after the signature and the facts have been taken. A running load compares its number with
 * the shared counter loads after its waits, to learn whether a newer load or the unmounting has
 * overtaken it.
 */
import { REQUEST_DROPPED, tellFailure, toast } from '#framework'
import { findField } from '#ui'
import { defineComponent } from 'vue'
import type { CustomerEntry } from '../../record/types'
import { loadAside, showNature } from './customerData'
import { SECURITY_CHECK, takeFacts, takeLeftSignature } from './handOff'
import { loadReading } from './load'
import { callOff, refuseBackwards, show, type Reading } from './reading'
import { dataSwitch, readingState } from './state'
import { neighboursOf } from './steps'
import { shownTags } from './tags'
import { locate, metersFault, warnOfExpiry } from './visit'

/** Brings a customer onto the form. */
export const readingLoad = defineComponent({
  mixins: [readingState],
  watch: {
    'cycle.value'(spanMutiCyc: number) {
      // The watcher fires only when the value changes: a new load that finds the switch at 0
      // already leaves spanMutiCyc as it was loaded.
      for (const meter of this.item?.recordList ?? []) meter.spanMutiCyc = spanMutiCyc
    },
    isAllDone: 'checkPayPrintShow',
  },
  beforeUnmount() {
    this.loads++
    if (this.reading) callOff(this.reading)
  },
  methods: {
    /** How the server is asked for the customer. */
    recordAsked(): object {
      const { productCode, userNo } = this.params
      if (productCode === SECURITY_CHECK) return { userNo, innerUserNo: userNo, isCurrentPeriod: true }
      const entry: CustomerEntry = this.taskRecordIdList[this.currentIndex]
      const { taskId, innerUserNo, taskRecordIds } = entry
      return { taskId, userNo: entry.userNo, innerUserNo, taskRecordIds }
    },
    askReading(): Promise<Reading> {
      return loadReading(this.recordAsked(), this.params.sourceType)
    },
    /** What comes while the reader is already at work. */
    askAside(reading: Reading) {
      loadAside(reading)
    },
    async loadData() {
      // If a second load starts while the first still waits, loads is 2, the first one's
      // isCurrent() compares 1 with 2, and its late answer is dropped.
      const number = ++this.loads
      const isCurrent = () => number === this.loads
      if (this.reading) callOff(this.reading)
      this.isReady = false
      this.problem = ''
      const endLoading = toast.loading()
      try {
        const loaded = await this.askReading()
        // A failed request for the neighbours must not cost the reader the customer: the previous
        // neighbours then stay.
        const neighbours = this.withinTaskOrder
          ? await neighboursOf(loaded.item, this.params).catch(() => undefined)
          : undefined
        if (!isCurrent()) return
        this.upperAndLowerInfo = neighbours ?? this.upperAndLowerInfo
        this.takeReading(loaded)
        endLoading()
        // Read back through the component, since Vue sees changes made through its reactive proxy
        // but not those made on the raw loaded object.
        const reading = this.reading!
        await takeLeftSignature(reading)
        await takeFacts(reading)
        if (isCurrent()) this.begin()
      } catch (failure) {
        if (!isCurrent()) return
        endLoading()
        // The failure may come after takeReading, so the reading is removed again and no
        // half-prepared form stays behind the message.
        Object.assign(this, { reading: undefined, popups: [] })
        this.problem = failure === REQUEST_DROPPED ? '加载失败' : (failure as Error).message
        tellFailure(failure)
      }
    },
    takeReading(loaded: Reading) {
      Object.assign(this, {
        reading: loaded,
        shownLoad: this.loads,
        checkFlag: Number(!!loaded.draft),
        cycle: { ...dataSwitch[0] },
      })
      const reading = this.reading!
      if (this.isOn('userTagsFlag')) Object.assign(reading, { tags: shownTags(reading, this.offline) })
      showNature(reading)
      this.checkMultiValidate(reading)
      this.checkPayPrintShow()
    },
    /** Has the fields for readings object to what can't be sent. */
    checkMultiValidate(reading: Reading) {
      refuseBackwards(reading)
      const list = findField(reading.sections[1].templetDetailList, 'meterRecordList')
      if (list) list.checkFuncList = [() => metersFault(reading)]
    },
    checkPayPrintShow() {
      const { reading } = this
      if (reading)
        show(
          findField(reading.sections.at(-1)!.templetDetailList, 'toPayPage'),
          this.canPay && this.isAllDone,
        )
    },
    /** The customer is there; the reader can work. */
    begin() {
      const reading = this.reading!
      this.isReady = true
      this.isTiming = this.isEditable
      locate(reading)
      // Not awaited: the form is already open, and these answers may arrive later.
      this.askAside(reading)
      warnOfExpiry(reading)
    },
  },
})
