import { askServer, deliver, RequestFailure, tellFailure, toast, type Attempt } from '#framework'
import { flagExtra, flagOn, type TemplateOption } from '#ui'
import { defineComponent } from 'vue'
import { formFields } from '../../record/formRules'
import { valuesSoFar } from '../../record/orderForm'
import type { Order } from '../../record/types'
import { askOrder, confirmReceived, depart, now, Update, updateOrder } from '../../service/order'
import { orderFields } from './orderFields'

interface Tag {
  dictId: number | string
  dictName: string
}

/** What is recorded of an order before it ends, as a mixin: receipt, departure, start, and the customer's tags. */
export const orderStart = defineComponent({
  mixins: [orderFields],
  data: () => ({
    tagOptions: [] as TemplateOption[],
    /** A copy: what is ticked and then cancelled counts for nothing. */
    tickedTags: [] as string[],
    isTagging: false,
    startAttempt: {} as Attempt,
  }),
  ulmIgnore: () => ['isTagging'],
  computed: {
    awaitsStart(): boolean {
      const isTimed = flagOn(this.tenantFlag, 'woStartTimingFlag')
      return !!this.order && this.isExecuting && isTimed && !this.order.startTime
    },
    /** Pending ones stand before those that the server has. */
    userTags(): string[] {
      const tags: string = this.form.offlineTags ?? this.form.tags ?? ''
      return tags.split(',').filter((tag) => !!tag)
    },
  },
  methods: {
    /** An order that is carried out straight after its creation counts as received and set out for. */
    async receive() {
      const { order, tenantFlag } = this
      if (!order || String(this.$route.params.confirmReceivedFlag) !== 'true') return
      const asked: Promise<unknown>[] = []
      if (flagOn(tenantFlag, 'confirmReceivedFlag') && order.receiving !== 1)
        asked.push(confirmReceived(order.id))
      if (flagOn(tenantFlag, 'woRecordDepartureTimeFlag') && !order.departureTime)
        asked.push(depart(order.id))
      if (!asked.length) return
      try {
        await Promise.all(asked)
        await this.load(true)
      } catch (failure) {
        tellFailure(failure)
      }
    },
    async start(scenePhotos?: unknown[]) {
      const { form, fields, order, latitude, longitude, tenantFlag } = this
      form.startTime = now()
      const hasPlace = flagExtra(tenantFlag, 'confirmSceneDetails').sceneXYCoordinates
      const values = {
        ...valuesSoFar(fields, form),
        id: order!.id,
        ...(scenePhotos && { scenePhotos }),
        ...(hasPlace && { sceneLatitude: latitude, sceneLongitude: longitude }),
      }
      await deliver<unknown>({
        attempt: this.startAttempt,
        // A second start would make the worker late.
        find: async () => (await askOrder<Order>('selectDetail', order!.id)).result.startTime,
        send: () => updateOrder(values, Update.start),
      })
      await this.load(true)
      this.showTime()
    },
    /** Sends what is known of the customer before the order is done. For `sendOnce`. */
    async savePart() {
      const fields = formFields(this.groups.slice(0, 2))
      await updateOrder({ ...valuesSoFar(fields, this.form), id: this.order!.id }, Update.part)
      toast.success('保存成功')
    },
    /** Asked for in advance: at the customer's door there may be no network. */
    async loadTags() {
      if (this.tagOptions.length || !flagOn(this.tenantFlag, 'openUserLabelFlag')) return
      const url = '/workorder/mobile/order/queryUserTagDict'
      const params = { pageNum: 1, pageSize: 999 }
      const { result } = await askServer<{ list?: Tag[] } | null>({ url, params })
      const tags = result?.list ?? []
      this.tagOptions = tags.map(({ dictId, dictName }) => ({ label: dictName, value: String(dictId) }))
    },
    openTags() {
      const { offlineTagIds, tagIds } = this.form
      this.tickedTags = String(offlineTagIds ?? tagIds ?? '')
        .split(',')
        .filter((id) => !!id)
      this.isTagging = true
      this.loadTags().catch(tellFailure)
    },
    /** Without a network the tags wait in the draft; the submit sends them. */
    async closeTags(action: string) {
      if (action !== 'confirm') return true
      const tagIds = this.tickedTags.join(',')
      const ticked = this.tagOptions.filter(({ value }) => this.tickedTags.includes(String(value)))
      const endLoading = toast.loading()
      try {
        const params = { woId: this.order!.id, tagIds }
        await askServer({ url: '/workorder/mobile/order/updateUserTag', params })
        delete this.form.offlineTagIds
        delete this.form.offlineTags
        await this.keep()
        await this.load()
        toast.success('标记成功')
        return true
      } catch (failure) {
        endLoading()
        if (!(failure instanceof RequestFailure) || failure.response) {
          tellFailure(failure)
          return false
        }
        this.form.offlineTagIds = tagIds
        this.form.offlineTags = ticked.map(({ label }) => label).join(',')
        const isKept = await this.keep()
        if (isKept) toast.show('网络异常，标记已暂存')
        else toast.fail('暂存失败')
        return isKept
      } finally {
        endLoading()
      }
    },
  },
})
