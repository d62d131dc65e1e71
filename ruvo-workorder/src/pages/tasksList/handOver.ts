/*
 * Lets a list of orders be ticked and passed to one colleague in a single request. Ticking
 * collects ids, asking for the receiver turns them into a dialog description for the host
 * component, and sending it posts the ids and ends the selection. The host has to bring the tab,
 * the type, the flags, the counter and the dialog that are used here.
 */
import { askServer, toast } from '#framework'
import { flagOn, TemplateFieldType as Type, type TemplateValue, type TenantFlagMap } from '#ui'
import { defineComponent } from 'vue'
import { field, remark, workerFields } from '../../lists/actionFields'
import type { RowDialog } from '../../lists/rowDialogs'
import type { ListedOrder } from '../../record/orderCard'
import type { Id } from '../../record/types'
import { waitsForReceiver } from './rowActions'

interface TasksList {
  tenantFlag: TenantFlagMap
  count: number
  dialog?: RowDialog
}

/**
 * A function, so that each reset gets its own photo array instead of a shared one.
 */
const noValues = (): TemplateValue => ({ transferPhoto: [] })

/** Several orders go to another worker at once, as a mixin. */
export const handOver = defineComponent({
  data: () => ({
    isChoosing: false,
    chosen: [] as Id[],
    /** Stays for the next orders, until the user cancels. */
    transfer: noValues(),
  }),
  watch: { active: 'endChoosing', typeId: 'endChoosing' },
  methods: {
    switchChoosing() {
      if (this.isChoosing) this.endChoosing()
      else this.isChoosing = true
    },
    // Also run by the watchers, so ids ticked under one tab or type are not sent from another.
    endChoosing() {
      this.isChoosing = false
      this.chosen = []
    },
    choose(order: ListedOrder) {
      const { chosen } = this
      const { id } = order
      if (waitsForReceiver(order, (this as unknown as TasksList).tenantFlag)) return
      // A second tap takes the id out again: from [4, 7], tapping 4 leaves [7] and tapping 9 gives
      // [4, 7, 9].
      this.chosen = chosen.includes(id) ? chosen.filter((other) => other !== id) : [...chosen, id]
    },
    askForReceiver() {
      if (!this.chosen.length) return toast.show('请选择转派工单！')
      const list = this as unknown as TasksList
      const hasGroup = flagOn(list.tenantFlag, 'tranferRightsFlag')
      list.dialog = {
        title: `转派数量${this.chosen.length}条`,
        actionName: '转派',
        fields: [
          ...workerFields(5, ['转派组', '转派人'], hasGroup),
          field('拍照', 'transferPhoto', Type.photoField, { fieldLength: 3, save: false }),
          remark,
        ],
        value: this.transfer,
        missing: '请选择转派人',
        send: async ({ acceptPersonId, transferPhoto, remark: said }) => {
          await askServer({
            url: '/workorder/mobile/order/batchRedeploy',
            params: {
              ...{ type: 1, workorderIds: this.chosen.join(','), acceptPersonId },
              ...{ transferPhoto: JSON.stringify(transferPhoto), remark: said },
            },
          })
          // Reached only when the request has succeeded; after a failure the ticked ids stay for
          // another try.
          this.endChoosing()
          list.count = 0
        },
        done: '转派成功',
        isKept: true,
        drop: () => void (this.transfer = noValues()),
      }
    },
  },
})
