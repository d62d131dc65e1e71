import { afterToast } from '#framework'
import type { SearchPanel } from '#ui'
import { defineComponent } from 'vue'

const PANEL_OPENS_AFTER = 300

export type Search = Record<string, any>

const conditions = (search: Search) => Object.values(search).filter((text) => !!String(text ?? '').trim())

/** Mixin of a `pagedList` screen that shows nothing until something was searched for. Its panel has the ref `panel`. */
export const searching = defineComponent({
  data: () => ({ search: {} as Search }),
  computed: {
    hasCondition(): boolean {
      return conditions(this.search).length > 0
    },
  },
  ulmIgnore: () => ['list'],
  ulmShow() {
    const screen = this as unknown as { onLoadRefresh(rows: number): void; count: number }
    if (this.hasCondition) return screen.onLoadRefresh(screen.count)
    const open = () => (this.$refs.panel as InstanceType<typeof SearchPanel>).open()
    setTimeout(afterToast(this, open), PANEL_OPENS_AFTER)
  },
  methods: {
    problemOf: (search: Search) => (conditions(search).length ? '' : '请输入任一搜索条件'),
    startSearch(search: Search) {
      const screen = this as unknown as { startOver(): void; cancelPage(): void; list: unknown[] }
      this.search = search
      if (this.hasCondition) return screen.startOver()
      screen.cancelPage()
      screen.list = []
    },
  },
})
