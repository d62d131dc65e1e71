import { askServer, toast } from '#framework'
import { flagOn, pagedList, sendOnce, sortable } from '#ui'
import { defineComponent } from 'vue'
import { mapGetters } from 'vuex'
import { sortOf, sortText } from '../../record/sorting'
import type { ConditionCount, Customer } from '../../record/types'

const MOST_DECIMALS = 2
const BY_SYSTEM = 2
const BY_PLACE = 1

/** The order of a plan's customers, which some tenants let their readers arrange: by numbers, or by dragging. */
export const ownOrder = defineComponent({
  mixins: [pagedList<Customer | ConditionCount>(10), sendOnce],
  data: () => ({
    active: 0,
    /** 0 until the tenant's own choice is known. */
    sortType: 0,
    isSort: false,
    isDragging: false,
    /** Typed and not sent yet, by address code. */
    numbers: {} as Record<string, string>,
    endSorting: undefined as (() => void) | undefined,
  }),
  computed: {
    ...mapGetters('ulmic', ['offline']),
    ...mapGetters('meterreadnew', ['tenantFlag']),
    sort(): ReturnType<typeof sortOf> {
      return sortOf(this.sortType)
    },
    customers(): Customer[] {
      return this.active ? [] : (this.list as Customer[])
    },
    /** The tenant's readers drag the customers into the order in which they walk. */
    hasOwnOrder(): boolean {
      return flagOn(this.tenantFlag, 'customSortFlag')
    },
  },
  async ulmShow() {
    const rows = this.$refs.rows as HTMLElement | undefined
    if (!this.hasOwnOrder || this.offline || !rows || this.endSorting) return
    const onDrag = (isDragging: boolean) => void (this.isDragging = isDragging)
    this.endSorting = await sortable(rows, { onMove: this.moveCustomer, onDrag })
  },
  ulmIgnore: () => ['isDragging', 'endSorting'],
  beforeUnmount() {
    this.endSorting?.()
  },
  methods: {
    firstOrder() {
      const { defaultRecordSortType } = this.tenantFlag
      return this.hasOwnOrder ? BY_SYSTEM : Number(defaultRecordSortType) || BY_PLACE
    },
    isOn(name: string): boolean {
      return flagOn(this.tenantFlag, name)
    },
    async moveCustomer(from: number, to: number) {
      const { taskId, taskRecordId } = this.customers[from]
      const params = { taskId, taskRecordId: taskRecordId ?? '', sortNo: this.customers[to].sortNo ?? 0 }
      const endLoading = toast.loading()
      await askServer({ url: '/meterread/mobile/changeSort', params }).catch(console.error)
      endLoading()
      this.onLoadRefresh(this.count)
    },
    numberOf({ outAddrCode, sortNo }: Customer) {
      return this.numbers[outAddrCode ?? ''] ?? sortText(sortNo)
    },
    typeNumber({ outAddrCode }: Customer, text: string) {
      if (!outAddrCode) return
      const [, decimals = ''] = text.split('.')
      const isNumber = text !== '' && !Number.isNaN(Number(text))
      if (text && !isNumber) toast.show('请输入正确的数值')
      const isLong = isNumber && decimals.length > MOST_DECIMALS
      if (isLong) toast.show('最多只能输入两位小数~')
      this.numbers[outAddrCode] = isLong ? Number(text).toFixed(MOST_DECIMALS) : text
    },
    sendNumbers() {
      const changed = this.customers.filter(({ outAddrCode }) => !!outAddrCode)
      if (!changed.length) return toast.show('暂无可提交数据')
      const addrSortNoList = changed.map((one) => ({ addrCode: one.outAddrCode, sortNo: this.numberOf(one) }))
      if (addrSortNoList.some(({ sortNo }) => Number.isNaN(Number(sortNo))))
        return toast.show('请输入正确的数值')
      return this.sendOnce(async () => {
        const { taskId } = this.$route.params
        const reqJson = JSON.stringify({ taskId, addrSortNoList })
        await askServer({ url: '/meterread/mobile/task/batchUpdateAddrSortNo', params: { reqJson } })
        toast.success('修改成功')
        for (const customer of changed) customer.sortNo = this.numberOf(customer)
        this.endNumbers()
      })
    },
    endNumbers() {
      Object.assign(this, { isSort: false, numbers: {} })
    },
  },
})
