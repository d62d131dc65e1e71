import { ULMNet, type CancelHandle, type RequestOptions, type ResponseEnvelope } from '#framework'
import { defineComponent } from 'vue'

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

/** The request that each list waits for; answers to any other come too late. */
const awaited = new WeakMap<object, { cancel?: CancelHandle }>()

/**
 * The state and the moves of a list that loads page by page, as a mixin. The screen has a method
 * `loadPage(page: PageAsked): PageRequest<T>`, binds `isLoadingRefresh` to its pull-to-refresh, `isLoadingMore`
 * and `isFinishedMore` to its list, and calls `startOver` whenever what it asks for has changed.
 */
export const pagedList = <T>(pageSize = 10) =>
  defineComponent({
    data: () => ({
      list: [] as T[],
      /** -1 until the first page has come. */
      total: NOT_KNOWN,
      pageNum: 1,
      isLoadingMore: false,
      isFinishedMore: true,
      isLoadingRefresh: false,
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
        this.isLoadingRefresh = true
        this.askPages(Math.ceil(rows / pageSize) || 1, true)
      },
      /** For another question, such as a changed filter: the old rows would not answer it. */
      startOver() {
        this.list = []
        this.total = NOT_KNOWN
        this.onLoadRefresh()
      },
      onLoadMore() {
        this.askPages(1)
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
              this.isLoadingMore = false
              this.isLoadingRefresh = false
              this.isFinishedMore = true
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
