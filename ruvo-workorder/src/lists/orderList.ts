import { askServer, needFlags } from '#framework'
import { flagOn, type TenantFlagMap } from '#ui'
import { defineComponent } from 'vue'
import { mapGetters } from 'vuex'
import type { ListedOrder } from '../record/orderCard'
import type { Id } from '../record/types'
import { readSort, saveSort, sortParams, type SortKey } from './sort'

/** The parameter in which the list is asked for one type of orders; none without the bar of types. */
function quickKey(flags: TenantFlagMap): string {
  const entry = flags.mobileQuickQueryFlag
  return flagOn(flags, 'mobileQuickQueryFlag') && typeof entry?.extra === 'string' ? entry.extra : ''
}

const loadMarks = async () => {
  const { result } = await askServer<{ label: string; value: Id }[] | null>({ url: '/datasource/markList' })
  return result ?? []
}

/** Each list prepares itself once. */
const preparations = new WeakMap<object, Promise<void>>()

/**
 * What the lists of orders share, as a mixin beside `pagedList`: the tenant's switches, the bar of types, the sort
 * setting under `sortKey`, and the names of marks. `prepared()` resolves when the first page can be asked for.
 */
export const orderList = (sortKey: string) =>
  defineComponent({
    data: () => ({
      typeId: '' as Id,
      sort: [] as SortKey[],
      marks: [] as { label: string; value: Id }[],
    }),
    computed: {
      ...mapGetters('cloudworkorder', ['tenantFlag']),
      quickQueryTypeKey(): string {
        return quickKey(this.tenantFlag)
      },
      isSortable(): boolean {
        return flagOn(this.tenantFlag, 'addressSortFlag')
      },
    },
    methods: {
      prepared() {
        const ready = preparations.get(this) ?? this.prepare()
        preparations.set(this, ready)
        return ready
      },
      async prepare() {
        await needFlags('cloudworkorder')
        const [sort, marks] = await Promise.all([readSort(sortKey), loadMarks().catch(() => [])])
        if (!this.sort.length) this.sort = sort
        this.marks = marks
      },
      /** What every question of the list carries. */
      listParams(): Record<string, unknown> {
        const { quickQueryTypeKey: key, typeId, sort, isSortable } = this
        return {
          ...(key && { [key]: typeId }),
          ...(isSortable && sort.length && { customSortList: sortParams(sort) }),
        }
      },
      withMarks(rows: ListedOrder[]): ListedOrder[] {
        const nameOf = (code: string) => this.marks.find(({ value }) => String(value) === code)?.label ?? ''
        return rows.map((row) => ({
          ...row,
          isCache: false,
          markNames: row.markCodes ? row.markCodes.split('|').map(nameOf) : [],
        }))
      },
      setSort(sort: SortKey[]) {
        this.sort = sort
        saveSort(sortKey, sort)
        ;(this as unknown as { startOver(): void }).startOver()
      },
    },
  })

/** Codes come as a list or joined in one text, where "7" must not be found in "17". */
export function mayDo({ operations = [] }: Pick<ListedOrder, 'operations'>, code: string) {
  const codes = Array.isArray(operations) ? operations : String(operations).split(/\D+/)
  return codes.map(String).includes(code)
}
