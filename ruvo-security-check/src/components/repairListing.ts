import { tellFailure } from '#framework'
import { flagOn, pagedList, type PageRequest, type TenantFlagMap, type TitleAction } from '#ui'
import { defineComponent } from 'vue'
import { mapGetters } from 'vuex'
import { RepairCacheModel } from '../models'
import type { ListedRepair } from '../record/repairTags'
import { withDrafts } from '../service/drafts'
import { loadInspectors, type Inspector } from '../service/inspectors'
import { selecting } from './selecting'

const PATH = '/safecheck/mobile/problem/page'

/** Households with dangers in a list: told when somebody comes, handed over, or opened. */
export const repairListing = defineComponent({
  mixins: [pagedList<ListedRepair>(10), selecting],
  data: () => ({ isHandingOver: false, people: [] as Inspector[] }),
  ulmIgnore: () => ['list', 'isHandingOver'],
  computed: {
    ...mapGetters('ulmic', ['offline']),
    tenantFlag(): TenantFlagMap {
      return this.$store.state.safechecknew.tenantFlag ?? {}
    },
    inspectors(): Map<string, Inspector> {
      return new Map(this.people.map((person) => [String(person.sysUserId), person]))
    },
    /** For households whose dangers are still open. */
    modeActions(): TitleAction[] {
      const { tenantFlag, offline, people, list } = this
      const isTransfer = this.selecting === 'transfer'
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
    this.people = [...(inspectors?.values() ?? [])]
  },
  methods: {
    requestOf(params: Record<string, any>, notRenew = false): PageRequest<ListedRepair> {
      return {
        url: PATH,
        params,
        notRenew,
        read: async ({ result, args }) => ({
          rows: await withDrafts<ListedRepair>(result ?? [], RepairCacheModel),
          total: args?.totalCount,
        }),
      }
    },
    openRepair({ taskRecordId }: ListedRepair, type: string, more: Record<string, any> = {}) {
      const taskRecordIdList = this.list.map((row) => row.taskRecordId)
      const { total, startNum } = this
      const currentIndex = taskRecordIdList.indexOf(taskRecordId)
      const params = { currentIndex, taskRecordIdList, loadMore: true, type, total, startNum, ...more }
      this.ulmOpenPage({ name: 'SCRepair', params })
    },
    handOver() {
      if (this.tickedRows.length) this.isHandingOver = true
      else this.ULMBaseUI.toast.fail('请选择任务')
    },
    endHandOver() {
      this.isHandingOver = false
      this.endSelecting()
    },
  },
})
