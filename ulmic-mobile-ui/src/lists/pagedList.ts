import { ULMBase, type CancelHandle } from '#framework'
import { defineComponent, type InjectionKey } from 'vue'
import {
  readPage,
  requestPage,
  type PageAsked,
  type PageReader,
  type PageRequest,
  type ReadPage,
} from './pageSource'

const NOT_KNOWN = -1

/** What `pagedView` needs of the screen around it. */
interface PagedScreen {
  list: unknown[]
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

/**
 * What the search panel of a list does when the user pulls: it answers whether it asks anew, without the conditions
 * of a search that was cancelled.
 */
export const askedWithout = new WeakMap<object, () => boolean>()

/** The request that each list waits for; answers to any other come too late. */
const awaited = new WeakMap<object, { cancel?: CancelHandle }>()

/** What the rows of each list answer: further pages ask the same, whatever has been typed since. */
const questions = new WeakMap<object, PageRequest<any> | PageReader<any>>()

/**
 * The state and the moves of a list that loads page by page, as a mixin. The screen has a method `loadPage()` that
 * answers a `PageRequest<T>`, or a `PageReader<T>` for rows that no server is asked for. It draws its rows inside
 * `<paged-view>`, calls `onLoadRefresh(count)` whenever it is shown, and `startOver` when what it asks for has
 * changed. A screen with heavy rows names `list` in its `ulmIgnore`.
 */
export const pagedList = <T>(pageSize = 10) =>
  defineComponent({
    provide(): Record<symbol, PagedScreen> {
      return { [PAGED as symbol]: this as unknown as PagedScreen }
    },
    data: () => ({
      list: [] as T[],
      /** Rows shown, also after a return that has yet to load them. */
      count: 0,
      /** -1 until the first page has come. */
      total: NOT_KNOWN,
      /** Where the next page starts. Rows may have left the places before it: `list.length` doesn't tell. */
      startNum: 0,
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
      /** Rows are still to come, also when the last page asked for has failed. */
      hasMore(): boolean {
        return this.count < this.total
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
        questions.delete(this)
        this.startNum = 0
        this.isFinishedMore = true
        this.isLoadingMore = false
        this.isFailed = false
        // Rows that are shown don't move down for a reload; the user's own pull has set this already.
        this.isLoadingRefresh ||= !this.list.length
        return this.askRows(rows)
      },
      /** For another question, such as a changed filter: the old rows would not answer it. */
      startOver() {
        this.list = []
        this.count = 0
        this.total = NOT_KNOWN
        this.scrollTop = 0
        return this.onLoadRefresh()
      },
      onLoadMore() {
        // After a reload that failed, the rows shown are still the old ones.
        return this.askRows(this.startNum ? 0 : this.count)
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
      question() {
        const screen = this as unknown as { loadPage(): PageRequest<T> | PageReader<T> }
        let question = questions.get(this)
        if (!question) {
          question = screen.loadPage()
          if (typeof question === 'object')
            question = { ...question, params: ULMBase.deepCopy(question.params ?? {}) }
          questions.set(this, question)
        }
        return question
      },
      /** Resolves once the answer is in the list: whether it came. */
      async askRows(rows: number): Promise<boolean> {
        const request: { cancel?: CancelHandle } = {}
        awaited.set(this, request)
        const question = this.question()
        const ask = (page: PageAsked) =>
          typeof question === 'function'
            ? question(page)
            : requestPage(question, page, (handle) => (request.cancel = handle))
        const isFirst = this.startNum === 0
        const size = (Math.ceil(rows / pageSize) || 1) * pageSize
        const held = isFirst ? 0 : this.list.length
        const page = await readPage(ask, this.startNum, size, held, pageSize).catch(console.error)
        if (awaited.get(this) !== request) return false
        this.endLoading(!page)
        if (page) this.addRows(page, isFirst)
        return !!page
      },
      addRows({ rows, total, startNum }: ReadPage<T>, isFirst: boolean) {
        if (isFirst) this.list = []
        this.list.push(...(rows as any[]))
        this.startNum = startNum
        this.count = this.list.length
        // Rows may vanish while the user reads: an empty page is the last one, whatever the total said.
        this.total = rows.length ? Number(total ?? Math.max(this.total, this.count)) : this.count
        this.isFinishedMore = !this.hasMore
      },
    },
  })
