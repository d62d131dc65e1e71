import type { SearchPanel } from '#ui'
import { defineComponent } from 'vue'

export type Search = Record<string, any>

interface ListScreen {
  onLoadRefresh(rows: number): void
  startOver(): void
  count: number
  total: number
}

/** Mixin of a `pagedList` screen that lists nothing until something was searched for. Its panel has the ref `panel`. */
export const searching = defineComponent({
  data: () => ({
    isSearched: false,
    search: {} as Search,
  }),
  ulmIgnore: () => ['list'],
  ulmShow() {
    const screen = this as unknown as ListScreen
    if (this.isSearched) return screen.onLoadRefresh(screen.count)
    ;(this.$refs.panel as InstanceType<typeof SearchPanel>).openFirst()
  },
  methods: {
    problemOf: (search: Search) =>
      Object.values(search).some((text) => !!String(text ?? '').trim()) ? '' : '请输入任一搜索条件',
    startSearch(search: Search) {
      this.search = search
      this.isSearched = true
      ;(this as unknown as ListScreen).startOver()
    },
  },
})
