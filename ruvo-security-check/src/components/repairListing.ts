/*
 * Adds to a paged, tickable list of households what working on their dangers needs: the page
 * request, the actions above the list, the hand-over and the way into one household. Rows pass
 * through `withDrafts` before the list gets them. The mode and the ticks live in the `selecting`
 * mixin, while `isHandingOver` lives here, so `endHandOver` has to reset both. `modes` bundles
 * this state with its event handlers.
 */
import { tellFailure } from '#framework'
import { flagOn, screenList, type PageRequest, type TenantFlagMap, type TitleAction } from '#ui'
import { defineComponent } from 'vue'
import { mapGetters } from 'vuex'
import { RepairCacheModel } from '../models'
import type { ListedRepair } from '../record/repairTags'
import { withDrafts } from '../service/drafts'
import { loadInspectors, type Inspector } from '../service/inspectors'
import { tenantFlags } from '../state'
import { selecting } from './selecting'

const PATH = '/safecheck/mobile/problem/page'

type Rows = [...ReturnType<typeof screenList<ListedRepair>>, typeof selecting]

/**
 * The mixins of a screen with households that have dangers: told when somebody comes, handed over, or opened.
 * `repairModes` draws the first two.
 */
export const repairListing = (options?: { searchFirst: boolean }): [...Rows, typeof repairsOfScreen] => [
  ...screenList<ListedRepair>(10, options),
  selecting,
  repairsOfScreen,
]

const repairsOfScreen = defineComponent({
  // They stand beside this one; here are their types.
  mixins: [] as unknown as Rows,
  data: () => ({ isHandingOver: false, people: [] as Inspector[] }),
  ulmIgnore: () => ['list', 'isHandingOver'],
  computed: {
    ...mapGetters('ulmic', ['offline']),
    tenantFlag: (): TenantFlagMap => tenantFlags(),
    inspectors(): Map<string, Inspector> {
      // Keys are strings, so a lookup needs `String(id)`; of two people with the same id the later
      // one stays.
      return new Map(this.people.map((person) => [String(person.sysUserId), person]))
    },
    modes() {
      const { selecting: mode, tickedRows: rows, inspectors, isHandingOver } = this
      const events = {
        onEnd: this.endHandOver,
        onHandOver: this.handOver,
        onDone: () => this.onLoadRefresh(),
      }
      return { mode, rows: rows as unknown as ListedRepair[], inspectors, isHandingOver, ...events }
    },
    /** For households whose dangers are still open. */
    modeActions(): TitleAction[] {
      const { tenantFlag, offline, people, list } = this
      const isTransfer = this.selecting === 'transfer'
      // The action of the running mode stays visible while the other one goes, because a second
      // tap on it is what ends the mode in `switchSelecting`.
      const canTell = flagOn(tenantFlag, 'smsFlag') && !isTransfer
      const canHandOver =
        list.length > 0 &&
        people.length > 0 &&
        flagOn(tenantFlag, 'problemProcessTurnUserConfig') &&
        this.selecting !== 'sms' &&
        !offline
      return [
        ...(canTell ? [{ text: '短信', icon: 'comment-o', click: () => this.switchSelecting('sms') }] : []),
        ...(canHandOver
          ? [{ text: '转单', icon: 'exchange', click: () => this.switchSelecting('transfer') }]
          : []),
      ]
    },
  },
  async ulmReady() {
    // Without them nothing can be handed over; the list doesn't wait for that.
    const inspectors = await loadInspectors().catch(tellFailure)
    // Should loading fail and `tellFailure` return nothing, this leaves an empty array, and
    // `canHandOver` stays false.
    this.people = [...(inspectors?.values() ?? [])]
  },
  ulmBack(answer) {
    // Read before `endSelecting` clears the mode; read afterwards it would be false and the answer
    // would let the page go.
    const isTelling = this.selecting === 'sms'
    if (isTelling) this.endSelecting()
    answer(!isTelling)
  },
  methods: {
    requestOf(params: Record<string, any>, notRenew = false): PageRequest<ListedRepair> {
      return {
        url: PATH,
        params,
        notRenew,
        // A missing `result` counts as an empty page; `total` is undefined when `args` is missing.
        read: async ({ result, args }) => ({
          rows: await withDrafts<ListedRepair>(result ?? [], RepairCacheModel),
          total: args?.totalCount,
        }),
      }
    },
    openRepair({ taskRecordId }: ListedRepair, type: string, more: Record<string, any> = {}) {
      const taskRecordIdList = this.list.map((row) => row.taskRecordId)
      const { total, startNum } = this
      // The place among the rows loaded so far: with ids 7, 9 and 12, opening 9 gives 1. Entries
      // of `more` override the params of the same name.
      const currentIndex = taskRecordIdList.indexOf(taskRecordId)
      const params = { currentIndex, taskRecordIdList, loadMore: true, type, total, startNum, ...more }
      this.ulmOpenPage({ name: 'SCRepair', params })
    },
    handOver() {
      // `tickedRows` is filtered from `list`, so an id that was ticked but whose row is no longer
      // loaded doesn't count.
      if (this.tickedRows.length) this.isHandingOver = true
      else this.ULMBaseUI.toast.fail('请选择任务')
    },
    endHandOver() {
      this.isHandingOver = false
      this.endSelecting()
    },
  },
})
