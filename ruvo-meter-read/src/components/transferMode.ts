import { ask } from '#ui'
import { defineComponent } from 'vue'
import type { Plan } from '../record/types'

/** Plans are ticked to be handed over to another reader. */
export const transferMode = defineComponent({
  data: () => ({
    isTransfer: false,
    chosen: [] as Plan[],
    transferQuestion: '请确认暂存的数据已提交后再进行转派',
  }),
  methods: {
    async toggleTransfer() {
      const isOn = !this.isTransfer && (await ask({ message: this.transferQuestion }))
      Object.assign(this, { isTransfer: isOn, chosen: [] })
    },
    isChosen({ taskId }: Plan) {
      return this.chosen.some((plan) => plan.taskId === taskId)
    },
    choose(plan: Plan) {
      this.chosen = this.isChosen(plan)
        ? this.chosen.filter(({ taskId }) => taskId !== plan.taskId)
        : [...this.chosen, plan]
    },
  },
})
