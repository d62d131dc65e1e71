import { pagedList } from '#ui'
import { defineComponent } from 'vue'

/** A list whose head has tabs, a search or both, as a mixin: what is asked for hangs on `active` and `search`. */
export const searchedList = <T>(pageSize = 10) =>
  defineComponent({
    mixins: [pagedList<T>(pageSize)],
    data: () => ({ active: 0, search: {} as Record<string, any> }),
    watch: {
      active: 'startOver',
      search: 'startOver',
    },
    ulmShow() {
      this.onLoadRefresh(this.count)
    },
  })
