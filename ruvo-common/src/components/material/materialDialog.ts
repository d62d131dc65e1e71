import { toast } from '#framework'
import type { sendOnce } from '#ui'
import { defineComponent, type PropType } from 'vue'
import { askMaterial, type MaterialRecord, type Visit } from './material'

type Dialog = InstanceType<typeof sendOnce> & { close(): void }

/** What is changed for a customer under the code of a material, as a mixin beside `sendOnce`. The dialog has a method `close`. */
export const materialDialog = defineComponent({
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
      const dialog = this as unknown as Dialog
      return dialog.sendOnce(async () => {
        await askMaterial(call, params, this.visit)
        toast.success(done)
        dialog.close()
        this.$emit('refresh')
      })
    },
  },
})
