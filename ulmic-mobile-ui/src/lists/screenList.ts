import { defineComponent, type InjectionKey } from 'vue'
import { pagedList } from './pagedList'

type Search = Record<string, any>

/** For a search that has to name something. */
export const conditionMissing = (search: Search) =>
  Object.values(search).some((text) => String(text ?? '').trim()) ? '' : '请输入任一搜索条件'

type Rows = InstanceType<ReturnType<typeof pagedList>>

const listOfScreen = ({ searchFirst = false } = {}) =>
  defineComponent({
    provide(): Record<symbol, unknown> {
      return { [SCREEN as symbol]: this }
    },
    data: () => ({
      active: 0,
      /** The conditions in force. */
      search: {} as Search,
      /** Something was searched for; a list that needs no search doesn't tell. */
      isAsked: searchFirst ? false : undefined,
    }),
    watch: { active: 'startOver' },
    ulmShow() {
      this.showRows()
    },
    methods: {
      /** At every display; a screen that does more then has its own. */
      async showRows() {
        const rows = this as unknown as Rows
        if (this.isAsked !== false) await rows.onLoadRefresh(rows.count)
      },
      /** Resolves once the first rows have come; a screen that does more with them has its own. */
      async startSearch(search: Search) {
        this.search = search
        if (searchFirst) this.isAsked = true
        await (this as unknown as Rows).startOver()
      },
    },
  })

/**
 * The mixins of a screen that is a list: a `pagedList` that is loaded at every display. What `loadPage` asks for hangs on
 * the tab `active` and the conditions `search`; `ListScreen` draws both. With `searchFirst` nothing is listed before a
 * search.
 */
export const screenList = <T>(
  pageSize = 10,
  options?: { searchFirst?: boolean },
): [ReturnType<typeof pagedList<T>>, ReturnType<typeof listOfScreen>] => [
  pagedList<T>(pageSize),
  listOfScreen(options),
]

export const SCREEN: InjectionKey<InstanceType<ReturnType<typeof listOfScreen>>> = Symbol('screen')
