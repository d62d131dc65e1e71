/*
 * A mixin that keeps, by task id, how much of each plan is on the device. Until readDownloads has
 * finished, each plan counts as absent.
 */
import { downloadState } from '#ui'
import { defineComponent } from 'vue'
import type { Id, Plan } from '../record/types'
import { downloadsOf } from '../service/deviceCopy'

/** How much of each listed plan is on the device. */
export const devicePlans = defineComponent({
  data: () => ({ downloads: {} as Record<Id, number> }),
  ulmIgnore: () => ['downloads'],
  methods: {
    async readDownloads() {
      this.downloads = await downloadsOf()
    },
    isOnDevice({ taskId }: Plan) {
      // A count of 0 is treated like a missing entry.
      return !!this.downloads[taskId]
    },
    stateOf({ taskId, userTotal }: Plan) {
      return downloadState(this.downloads[taskId], userTotal)
    },
  },
})
