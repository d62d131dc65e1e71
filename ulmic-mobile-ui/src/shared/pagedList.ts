import { ULMNet, type CancelHandle, type RequestOptions, type ResponseEnvelope } from '#framework'
import { defineComponent, type InjectionKey } from 'vue'

/** The page to ask for, counted both ways: servers know it by its number or by its first row. */
export interface PageAsked {
  pageNum: number
  startNum: number
  pageSize: number
}

export interface PageRows<T> {
  rows: T[]
  /** Rows on all pages, where the answer tells. */
  total?: number | string
}

/** What a screen's `loadPage` answers: the request, and how to read rows from its answer. */
export interface PageRequest<T> extends RequestOptions {
  read?: (response: ResponseEnvelope) => PageRows<T> | Promise<PageRows<T>>
}

/** Both forms in use: the rows with their total in `result`, or the rows alone with the total in `args`. */
function readRows({ result, args }: ResponseEnvelope): PageRows<any> {
  if (Array.isArray(result)) return { rows: result, total: args?.totalCount }
  return { rows: result?.list ?? result?.records ?? [], total: result?.total }
}

const NOT_KNOWN = -1
const SUCCESS = '100000'

/** What `pagedView` needs of the screen around it. */
interface PagedScreen {
  isLoadingRefresh: boolean
  isLoadingMore: boolean
  isFinishedMore: boolean
  isFailed: boolean
  isNoData: boolean
  scrollTop: number
  onLoadRefresh(): void
  onLoadMore(): void
  retryPage(): void
}

export const PAGED: InjectionKey<PagedScreen> = Symbol('paged')

/** The request that each list waits for; answers to any other come too late. */
const awaited = new WeakMap<object, { cancel?: CancelHandle }>()

/**
 * The state and the moves of a list that loads page by page, as a mixin. The screen has a method
 * `loadPage(page: PageAsked): PageRequest<T>`, draws its rows inside `<paged-view>`, and calls `startOver`
 * whenever what it asks for has changed.
 */
export const pagedList = <T>(pageSize = 10) =>
  defineComponent({
    provide(): Record<symbol, PagedScreen> {
      return { [PAGED as symbol]: this as unknown as PagedScreen }
    },
    data: () => ({
      list: [] as T[],
      /** -1 until the first page has come. */
      total: NOT_KNOWN,
      pageNum: 1,
      isLoadingMore: false,
      isFinishedMore: true,
      isLoadingRefresh: false,
      /** The page last asked for has not come: the list offers to ask again, through `retryPage`. */
      isFailed: false,
      /** Where the user was, for his return. */
      scrollTop: 0,
    }),
    computed: {
      isNoData(): boolean {
        return this.total === 0 && this.list.length === 0
      },
    },
    created() {
      // A screen that is rebuilt from its data has lost the request that these were waiting for.
      this.isLoadingMore = false
      this.isLoadingRefresh = false
    },
    beforeUnmount() {
      this.cancelPage()
    },
    methods: {
      /**
       * Asks again from the first row on, for one page or for as many as held `rows` rows. What is shown stays
       * until the answer is there.
       */
      onLoadRefresh(rows = 0) {
        this.cancelPage()
        this.pageNum = 1
        this.isFinishedMore = true
        this.isLoadingMore = false
        this.isFailed = false
        // Rows that are shown don't move down for a reload; the user's own pull has set this already.
        this.isLoadingRefresh ||= !this.list.length
        this.askPages(Math.ceil(rows / pageSize) || 1, true)
      },
      /** For another question, such as a changed filter: the old rows would not answer it. */
      startOver() {
        this.list = []
        this.total = NOT_KNOWN
        this.onLoadRefresh()
      },
      onLoadMore() {
        // After a reload that failed, the rows shown are still the old ones.
        const isFirst = this.pageNum === 1
        this.askPages((isFirst && Math.ceil(this.list.length / pageSize)) || 1, isFirst)
      },
      /** The list control then asks by itself. */
      retryPage() {
        this.isFailed = false
        this.isFinishedMore = false
      },
      endLoading(isFailed: boolean) {
        this.isLoadingMore = false
        this.isLoadingRefresh = false
        this.isFinishedMore = true
        this.isFailed = isFailed
      },
      cancelPage() {
        awaited.get(this)?.cancel?.()
        awaited.delete(this)
      },
      askPages(pages: number, isFirst = false) {
        const screen = this as unknown as { loadPage(page: PageAsked): PageRequest<T> }
        const { read = readRows, ...options } = screen.loadPage({
          pageNum: this.pageNum,
          startNum: isFirst ? 0 : this.list.length,
          pageSize: pages * pageSize,
        })
        const request: { cancel?: CancelHandle } = {}
        const isAwaited = () => awaited.get(this) === request
        awaited.set(this, request)
        ULMNet.doRequest(
          {
            ...options,
            cancel: (handle) => (request.cancel = handle),
            complete: (response) => {
              if (!isAwaited()) return
              this.endLoading(response?.responseCode !== SUCCESS)
              options.complete?.(response)
            },
          },
          async (response) => {
            const { rows, total } = await read(response)
            if (!isAwaited()) return
            if (isFirst) this.list = []
            this.addRows(rows, pages, total)
          },
        )
      },
      addRows(rows: T[], pages: number, total?: number | string) {
        if (this.list.length === 0) this.total = rows.length ? Number(total ?? rows.length) : 0
        this.list.push(...(rows as any[]))
        this.pageNum += pages
        // Rows may vanish while the user reads: an empty page is the last one, whatever the total said.
        this.isFinishedMore = rows.length === 0 || this.list.length >= this.total
      },
    },
  })
