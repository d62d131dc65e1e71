import { asModel, askServer, openStore, toast, ulmic } from '#framework'
import { productSettings } from '#shared'
import { ask, flagExtra } from '#ui'
import { defineComponent } from 'vue'
import { raw } from '../../components/household/list'
import { TaskRecordCacheModel, TaskRecordModel } from '../../models'
import { wrapMeter } from '../../record/fromServer'
import type { Meter } from '../../record/types'
import { recordLeaving } from './leaving'

const PREFIX = 'safechecknew'

/** What is done at the server for the customer of a record. */
export const customerActions = defineComponent({
  mixins: [recordLeaving],
  computed: {
    /** The page on which the customer signs on his own phone. */
    signingLink(): string {
      const { accountNo = '', accountType = '' } = this.$store.state.tolvar.userInfo
      const { tenantId = '' } = this.$store.state.tolvar.tenantInfo
      const base =
        flagExtra(this.tenantFlag, 'qrUserSignBaseConfig').domainName || productSettings.signingPage
      const query = new URLSearchParams({
        id: String(this.item.taskRecordId ?? ''),
        n: accountNo,
        type: accountType,
        v: String(ulmic.const.version ?? ''),
        t: tenantId,
      })
      return `${base}/#/sign?${query}`
    },
  },
  methods: {
    async refreshMeterList() {
      const { item } = this
      const { userNo, addressId } = item
      await this.sendOnce(async () => {
        const url = '/safecheck/mobile/syncUser/syncSingleUser'
        const params = { dataType: 0, startPage: 0, userNo, addressId }
        const { result } = await askServer<Meter[] | null>({ url, params, prefixName: PREFIX })
        await this.takeMeters(result ?? [])
        toast.success('更新成功')
        const { balance } = this.$refs as { balance?: { refreshFn: () => void } }
        return this.isEditable && balance ? () => balance.refreshFn() : undefined
      })
    },
    /** Corrections that are still to be sent outlast the server's list; the rest is no change of the record. */
    async takeMeters(meters: Meter[]) {
      const corrected = new Map(
        (this.item.meterList ?? [])
          .filter(({ data }) => data.isUpdateInfo)
          .map((entry) => [String(entry.meterId), entry]),
      )
      this.item.meterList = meters.map((meter) => corrected.get(String(meter.meterId)) ?? wrapMeter(meter))
      const origin = { ...this.origin, meterList: meters.map(wrapMeter) }
      this.origin = raw(asModel(TaskRecordCacheModel, origin))
      const store = openStore()
      const downloaded = await store.get(asModel(TaskRecordModel, { taskRecordId: this.item.taskRecordId }))
      if (downloaded) await store.put(asModel(TaskRecordModel, { ...downloaded, meterList: meters }))
    },
    async revokableFn() {
      if (!(await ask({ message: '确认撤回已执行安检单？' }))) return
      await this.sendOnce(async () => {
        const url = '/safecheck/mobile/recordRevoke'
        const { taskRecordId } = this.item
        await askServer({ url, params: { taskRecordId }, prefixName: PREFIX })
        toast.success('撤回成功')
        return () => this.ulmBackPage()
      })
    },
  },
})
