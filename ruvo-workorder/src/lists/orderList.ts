import { askServer, tellFailure } from '#framework'
import {
  flagOn,
  screenList,
  type PageRequest,
  type TemplateField,
  type TemplateValue,
  type TenantFlagMap,
  Utils,
} from '#ui'
import { defineComponent, type InjectionKey } from 'vue'
import { mapGetters } from 'vuex'
import type { ListedOrder } from '../record/orderCard'
import type { Id } from '../record/types'
import type { RowDialog } from './rowDialogs'
import { loadSearchFields, withPairs } from './searchFields'
import { readSort, saveSort, sortParams, type SortKey } from './sort'

/** What `orderScreen` needs of the screen around it. */
interface OrderScreen {
  list: ListedOrder[]
  active: number
  isLoading: boolean
  searchFields: SearchFields
  isSingle: boolean
  quickQueryTypeKey: string
  typeId: Id
  isSortable: boolean
  sort: SortKey[]
  dialog?: RowDialog
  setSort(sort: SortKey[]): void
  startOver(): void
  closeDialog(isDropped: boolean): void
  dialogDone(): void
}

export const ORDERS: InjectionKey<OrderScreen> = Symbol('orders')

type SearchFields = TemplateField[] | ((form: () => TemplateValue) => TemplateField[])

interface Setup {
  /** Under which the list keeps its sort setting on the device. */
  sortKey?: string
  /** The server's search form, by its `templetType`. */
  template?: number
  /** The search form of a list that the server has none for. */
  searchFields?: SearchFields
  /** The list has the bar of types, where the tenant wants it. */
  hasTypes?: boolean
}

/** What a list asks the server; the conditions in force are added. */
export interface OrderQuestion {
  url: string
  params?: Record<string, unknown>
  read?: PageRequest<ListedOrder>['read']
}

/** The parameter in which the list is asked for one type of orders; none without the bar of types. */
function quickKey(flags: TenantFlagMap): string {
  const entry = flags.mobileQuickQueryFlag
  return flagOn(flags, 'mobileQuickQueryFlag') && typeof entry?.extra === 'string' ? entry.extra : ''
}

const loadMarks = async () => {
  const { result } = await askServer<{ label: string; value: Id }[] | null>({ url: '/datasource/markList' })
  return result ?? []
}

/** How long rows wait for the search form and the names of marks, which they can do without, in ms. */
const PATIENCE = 1000

const pause = (time: number) => new Promise((resolve) => setTimeout(resolve, time))

type Rows = ReturnType<typeof screenList<ListedOrder>>

/**
 * The mixins of a screen with a list of orders; `orderScreen` draws it. The screen's method `orderQuestion()` answers what
 * the server is asked. It is asked at every display, after the saved sort.
 */
export const orderList = (setup?: Setup): [...Rows, ReturnType<typeof ordersOfScreen>] => [
  ...screenList<ListedOrder>(5),
  ordersOfScreen(setup),
]

const ordersOfScreen = ({ sortKey = '', template, searchFields, hasTypes = true }: Setup = {}) =>
  defineComponent({
    // They stand beside this one; here are their types.
    mixins: [] as unknown as Rows,
    provide(): Record<symbol, OrderScreen> {
      return { [ORDERS as symbol]: this as unknown as OrderScreen }
    },
    data: () => ({
      fields: [] as TemplateField[],
      typeId: '' as Id,
      sort: [] as SortKey[],
      marks: [] as { label: string; value: Id }[],
      dialog: undefined as RowDialog | undefined,
      /** What was typed in each dialog and neither sent nor given up, with what stood there `first`. */
      typed: {} as Record<string, { first: string; value: TemplateValue }>,
    }),
    ulmIgnore: () => ['dialog'],
    computed: {
      ...mapGetters('cloudworkorder', ['tenantFlag']),
      isLoading(): boolean {
        return this.isLoadingRefresh || this.isLoadingMore
      },
      /** One order that was asked for by its id: there is nothing to search or to sort. */
      isSingle(): boolean {
        return false
      },
      searchFields(): SearchFields {
        return searchFields ?? withPairs(this.fields)
      },
      quickQueryTypeKey(): string {
        return hasTypes && !this.isSingle ? quickKey(this.tenantFlag) : ''
      },
      isSortable(): boolean {
        return !!sortKey && !this.isSingle && flagOn(this.tenantFlag, 'addressSortFlag')
      },
    },
    methods: {
      async showRows() {
        this.isLoadingRefresh ||= !this.list.length
        const helpful = Promise.all([this.needFields(), this.needMarks()])
        await Promise.all([this.needSort(), Promise.race([helpful, pause(PATIENCE)])])
        await this.showOrders()
      },
      /** A screen that keeps its rows over a return has its own. */
      showOrders() {
        return this.onLoadRefresh(this.count)
      },
      async needFields() {
        if (!template || this.isSingle || this.fields.length) return
        await loadSearchFields(template).then((fields) => (this.fields = fields), tellFailure)
      },
      async needSort() {
        if (sortKey && !this.sort.length) this.sort = await readSort(sortKey)
      },
      async needMarks() {
        if (this.marks.length) return
        this.marks = await loadMarks().catch(() => [])
        for (const row of this.list) row.markNames = this.markNames(row)
      },
      loadPage(): PageRequest<ListedOrder> {
        const { url, params, read } = (this as unknown as { orderQuestion(): OrderQuestion }).orderQuestion()
        const { searchFields: fields } = this
        // The server is told each condition, also one that asks for nothing.
        const open = Utils.getTemplatesData(typeof fields === 'function' ? fields(() => ({})) : fields, {})
        return {
          url,
          params: { ...open, ...params, ...this.search, ...this.listParams() },
          paging: ({ pageNum, pageSize }) => ({ pageNum, pageSize }),
          read:
            read ?? (({ result }) => ({ rows: this.withMarks(result?.list ?? []), total: result?.total })),
        }
      },
      /** What every question of the list carries. The bar of types goes before the search while it names one. */
      listParams(): Record<string, unknown> {
        const { quickQueryTypeKey: key, typeId, search, sort, isSortable } = this
        return {
          ...(key && { [key]: typeId || (search[key] ?? '') }),
          ...(isSortable && sort.length && { customSortList: sortParams(sort) }),
        }
      },
      markNames({ markCodes }: ListedOrder): string[] {
        const nameOf = (code: string) => this.marks.find(({ value }) => String(value) === code)?.label ?? ''
        return markCodes ? markCodes.split('|').map(nameOf) : []
      },
      withMarks(rows: ListedOrder[]): ListedOrder[] {
        return rows.map((row) => ({ ...row, isCache: false, markNames: this.markNames(row) }))
      },
      setSort(sort: SortKey[]) {
        this.sort = sort
        saveSort(sortKey, sort)
        this.startOver()
      },
      /** Asks what is to be done with an order. */
      openDialog({ id }: ListedOrder, dialog: RowDialog) {
        const about = `${dialog.actionName} ${id}`
        const first = JSON.stringify(dialog.value)
        if (this.typed[about]?.first !== first) this.typed[about] = { first, value: dialog.value }
        this.dialog = { ...dialog, about, value: this.typed[about].value }
      },
      /** A dialog that was left by a tap beside it comes back as it was. */
      closeDialog(isDropped: boolean) {
        if (isDropped) delete this.typed[this.dialog?.about ?? '']
        this.dialog = undefined
      },
      dialogDone() {
        this.onLoadRefresh()
      },
    },
  })

/** Codes come as a list or joined in one text, where "7" must not be found in "17". */
export function mayDo({ operations = [] }: Pick<ListedOrder, 'operations'>, code: string) {
  const codes = Array.isArray(operations) ? operations : String(operations).split(/\D+/)
  return codes.map(String).includes(code)
}
