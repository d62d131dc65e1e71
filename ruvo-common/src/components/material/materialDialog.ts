import { toast } from '#framework'
import { sendOnce } from '#ui'
import { defineComponent, type PropType } from 'vue'
import { askMaterial, type MaterialRecord, type Visit } from './material'

/** What is changed for a customer under the code of a material, as a mixin. The dialog has a method `close`. */
export const materialDialog = defineComponent({
  mixins: [sendOnce],
  props: {
    show: { type: Boolean, default: false },
    /** The customer's materials now. */
    list: { type: Array as PropType<MaterialRecord[]>, default: () => [] },
    visit: { type: Object as PropType<Visit>, default: () => ({}) },
  },
  emits: ['refresh'],
  data: () => ({ code: '' }),
  methods: {
    change(call: string, params: Record<string, unknown>, done: string) {
      return this.sendOnce(async () => {
        await askMaterial(call, params, this.visit)
        toast.success(done)
        ;(this as unknown as { close(): void }).close()
        this.$emit('refresh')
      })
    },
  },
})
