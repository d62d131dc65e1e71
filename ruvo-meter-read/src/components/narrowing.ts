import { defineComponent } from 'vue'
import type { Search } from './searching'

/** Mixin of a `pagedList` screen whose rows can be narrowed by a search panel. */
export const narrowing = defineComponent({
  data: () => ({ search: {} as Search }),
  methods: {
    searchWith(search: Search) {
      this.search = search
      ;(this as unknown as { startOver(): void }).startOver()
    },
  },
})
