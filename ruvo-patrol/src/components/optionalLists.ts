import { askAgain, tellFailure } from '#framework'
import type { TemplateOption } from '#ui'
import { defineComponent } from 'vue'
import type { Choices } from '../forms/options'

/** By its name, who brings a list; nothing comes where the user has none. */
type Sources = Record<string, () => Promise<TemplateOption[] | undefined>>

/**
 * The options of pickers that a form can do without, as a mixin. The screen has a method `listSources()`, and gives its
 * fields `choices(name)`. Until a list has come it is asked for on every display, and at a tap on its picker.
 */
export const optionalLists = defineComponent({
  data: () => ({ options: {} as Record<string, TemplateOption[]> }),
  ulmShow() {
    for (const name of Object.keys(this.sources()))
      if (!this.options[name]?.length) this.loadList(name).catch(tellFailure)
  },
  methods: {
    sources() {
      return (this as unknown as { listSources(): Sources }).listSources()
    },
    choices(name: string): Choices {
      const withoutOptions = () => askAgain(() => this.loadList(name))
      return { dataSourceList: this.options[name] ?? [], withoutOptions }
    },
    async loadList(name: string) {
      const options = await this.sources()[name]()
      if (options) this.options[name] = options
    },
  },
})
