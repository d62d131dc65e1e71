import { askServer, REQUEST_DROPPED, tellFailure, toast, type RequestFailure } from '#framework'
import { blacklist } from '#shared'
import { ask, flagOn, type TemplateOption } from '#ui'
import { defineComponent } from 'vue'
import { isOffline } from '../../components/household/list'
import { tagTexts } from '../../record/tags'
import { recordSteps } from './steps'

/** Marks the customer, or puts him on the blacklist. */
export const customerTags = defineComponent({
  mixins: [recordSteps],
  data: () => ({ tickedTags: [] as string[] }),
  computed: {
    signList(): TemplateOption[] {
      return this.reference?.lists[34] ?? []
    },
    blackReasons(): TemplateOption[] {
      return this.reference?.lists[46] ?? []
    },
  },
  methods: {
    changeTagsFn() {
      this.tickedTags = [...this.signCheckList]
      this.openPopup('tags')
    },
    /** Tags belong to the customer; those that can't be sent now travel in the record's draft. */
    async keepTags(message: string) {
      const { tagIds, tags } = tagTexts(this.tickedTags, this.signList)
      Object.assign(this.item, { offlineTagIds: tagIds, offlineTags: tags, tags })
      this.signCheckList = [...this.tickedTags]
      if (await this.keep()) toast.success(message)
      else toast.fail('暂存失败')
    },
    async closeSignDialog(action: string) {
      if (action !== 'confirm') return true
      if (isOffline()) {
        await this.keepTags('标记成功')
        return true
      }
      try {
        const { userId } = this.item
        await askServer({
          url: '/safecheck/mobile/editUserTags',
          params: { userId, tagIds: this.tickedTags.join(',') },
          prefixName: 'safechecknew',
        })
      } catch (failure) {
        if (failure === REQUEST_DROPPED) return true
        if ((failure as RequestFailure).response) {
          tellFailure(failure)
          return false
        }
        await this.keepTags('网络异常，标记已暂存')
        return true
      }
      delete this.item.offlineTagIds
      delete this.item.offlineTags
      this.endKeepTime()
      await this.keep()
      toast.success('标记成功')
      this.loadData()
      return true
    },
    async pullBlackShow() {
      if (flagOn(this.tenantFlag, 'syncBlackListToPreFlag')) return this.openPopup('pullBlack')
      if (!(await ask({ message: '确定拉黑吗？' }))) return
      await this.sendOnce(async () => {
        await blacklist({ userNo: this.item.userNo ?? '' })
        toast.success('拉黑成功！')
      })
    },
  },
})
