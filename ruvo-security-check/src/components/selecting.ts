import { defineComponent } from 'vue'
import type { ListedRecord } from '../record/rowTags'
import type { Id } from '../record/types'

type Tickable = Pick<ListedRecord, 'taskRecordId' | 'mobile'>

export type Selecting = '' | 'sms' | 'appointment' | 'transfer'

/**
 * Rows of a list that are ticked, as a mixin: to be told something, for which the customer must have a number, or to
 * be handed over.
 */
export const selecting = defineComponent({
  data: () => ({ selecting: '' as Selecting, ticked: [] as Id[] }),
  ulmIgnore: () => ['selecting', 'ticked'],
  computed: {
    tickedRows(): ListedRecord[] {
      const { list } = this as unknown as { list: ListedRecord[] }
      return list.filter(({ taskRecordId }) => this.ticked.includes(taskRecordId))
    },
  },
  ulmBack(answer) {
    const isSelecting = !!this.selecting
    this.endSelecting()
    answer(!isSelecting)
  },
  methods: {
    /** Either control ends whatever is on. */
    switchSelecting(mode: Selecting) {
      this.selecting = this.selecting ? '' : mode
      this.ticked = []
    },
    endSelecting() {
      Object.assign(this, { selecting: '', ticked: [] })
    },
    /** Nothing while no rows are being ticked. */
    isTicked({ taskRecordId }: Tickable) {
      return this.selecting ? this.ticked.includes(taskRecordId) : undefined
    },
    tick({ taskRecordId: id, mobile }: Tickable) {
      if (!mobile && this.selecting !== 'transfer') return
      const { ticked } = this
      this.ticked = ticked.includes(id) ? ticked.filter((other) => other !== id) : [...ticked, id]
    },
  },
})
