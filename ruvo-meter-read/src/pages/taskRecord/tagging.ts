import { askServer, REQUEST_DROPPED, tellFailure, toast, type RequestFailure } from '#framework'
import { defineComponent } from 'vue'
import { readingFocus } from './focus'
import { PREFIX } from './reading'
import type { PopupName } from './state'
import { tagTexts } from './tags'

/** Marks the customer, also without a network. */
export const readingTags = defineComponent({
  mixins: [readingFocus],
  methods: {
    /** Tags that can't be sent now go out with the readings. */
    async keepTags(tagIds: string, texts: string[], message: string) {
      Object.assign(this.item!, { offlineTagIds: tagIds, offlineTags: texts.join() })
      this.reading!.tags = { ticked: tagIds.split(',').filter(Boolean), texts }
      await this.keepAndTell(message)
    },
    openOfCustomer(name: PopupName) {
      const isRefused = name === 'tags' && this.offline && !this.isEditable
      if (isRefused) toast.fail('离线状态不支持标记')
      else this.openPopup(name)
    },
    /** Answers whether the dialog may close. */
    async closeSignDialog(ticked: string[], answer: (mayClose: boolean) => void) {
      const { item, reading } = this
      const { tagIds, texts } = tagTexts(ticked, reading!.tagOptions)
      if (this.offline && this.isEditable) {
        answer(true)
        return this.keepTags(tagIds, texts, '标记成功')
      }
      try {
        const params = { userNo: item!.userNo, tagIds }
        await askServer({
          url: '/meterread/mobile/user/editUserTags',
          prefixName: PREFIX,
          params,
          force: true,
        })
      } catch (failure) {
        // A finished record is not kept on the device: its tags need the server.
        const isLost = !!(failure as RequestFailure).response || !this.isEditable
        answer(!isLost)
        if (isLost) return tellFailure(failure)
        return failure === REQUEST_DROPPED ? undefined : this.keepTags(tagIds, texts, '网络异常，标记已暂存')
      }
      answer(true)
      delete item!.offlineTagIds
      delete item!.offlineTags
      reading!.tags = { ticked, texts }
      // The form is loaded anew with the draft: where the device has taken none, what was typed stays as it is.
      if (await this.dealCache()) await this.loadData()
      toast.success('标记成功')
    },
  },
})
