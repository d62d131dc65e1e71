import { defineComponent, type InjectionKey } from 'vue'
import { pagedList } from './pagedList'

type Search = Record<string, any>

/** For a search that has to name something. */
export const conditionMissing = (search: Search) =>
  Object.values(search).some((text) => String(text ?? '').trim()) ? '' : '请输入任一搜索条件'

/**
 * The list of a screen, as a mixin: a `pagedList` that is loaded at every display. What `loadPage` asks for hangs on the
 * tab `active` and the conditions `search`; `ListScreen` draws both. With `searchFirst` nothing is listed before a search.
 */
export const screenList = <T>(pageSize = 10, { searchFirst = false } = {}) =>
  defineComponent({
    mixins: [pagedList<T>(pageSize)],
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
        if (this.isAsked !== false) await this.onLoadRefresh(this.count)
      },
      /** Resolves once the first rows have come; a screen that does more with them has its own. */
      async startSearch(search: Search) {
        this.search = search
        if (searchFirst) this.isAsked = true
        await this.startOver()
      },
    },
  })

export const SCREEN: InjectionKey<InstanceType<ReturnType<typeof screenList>>> = Symbol('screen')
