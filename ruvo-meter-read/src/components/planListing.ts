import { ask, downloadState, screenList } from '#ui'
import { defineComponent, type InjectionKey } from 'vue'
import { mapGetters } from 'vuex'
import type { Id, Plan } from '../record/types'
import { downloadsOf } from '../service/deviceCopy'

type Rows = ReturnType<typeof screenList<Plan>>

const plansOfScreen = defineComponent({
  // They stand beside this one; here are their types.
  mixins: [] as unknown as Rows,
  provide(): Record<symbol, unknown> {
    return { [PLANS as symbol]: this }
  },
  data: () => ({
    planName: '',
    /** How much of each is on the device. */
    downloads: {} as Record<Id, number>,
    isTransfer: false,
    chosen: [] as Plan[],
    transferQuestion: '请确认暂存的数据已提交后再进行转派',
  }),
  ulmIgnore: () => ['list', 'downloads'],
  computed: {
    ...mapGetters('ulmic', ['offline']),
    isFromDevice(): boolean {
      return this.offline && !this.active
    },
    shown(): Plan[] {
      return this.isFromDevice ? this.list.filter(({ taskId }) => this.downloads[taskId]) : this.list
    },
    isNoneShown(): boolean {
      return this.total > 0 && this.isFinishedMore && !this.shown.length
    },
  },
  methods: {
    async showRows() {
      this.downloads = await downloadsOf()
      if (!this.$.isUnmounted) await this.onLoadRefresh(this.count)
    },
    stateOf({ taskId, userTotal }: Plan) {
      return this.isFromDevice ? downloadState(this.downloads[taskId], userTotal) : undefined
    },
    async toggleTransfer() {
      const isOn = !this.isTransfer && (await ask({ message: this.transferQuestion }))
      Object.assign(this, { isTransfer: isOn, chosen: [] })
    },
    /** Nothing while no plans are being ticked. */
    isTicked({ taskId }: Plan) {
      return this.isTransfer && !this.active ? this.chosen.some((plan) => plan.taskId === taskId) : undefined
    },
    choose(plan: Plan) {
      this.chosen = this.isTicked(plan)
        ? this.chosen.filter(({ taskId }) => taskId !== plan.taskId)
        : [...this.chosen, plan]
    },
  },
})

export const PLANS: InjectionKey<InstanceType<typeof plansOfScreen>> = Symbol('plans')

/**
 * The mixins of a screen with plans; `planScreen` draws them. They are found by name, and ticked to be handed over to
 * another reader. Without a network, what is not on the device can't be worked on.
 */
export const planListing: [...Rows, typeof plansOfScreen] = [...screenList<Plan>(10), plansOfScreen]
