import { flagOn, type TemplateField, type TitleAction } from '#ui'
import { defineComponent } from 'vue'
import { customerTags } from './tagging'

/** What the customer search is opened for. */
const SEARCHES = { pay: '1', insure: '2' }

/** What can be done about a household beside its form. */
export const recordMenu = defineComponent({
  mixins: [customerTags],
  computed: {
    operateList(): TitleAction[] {
      const { tenantFlag, item, isEditable, fromScatteredHistory } = this
      const canBlack = flagOn(tenantFlag, 'blackUserOperateFlag') && !fromScatteredHistory
      const isSilent =
        isEditable &&
        !!item.showLongtimeNoCommunicationOperationFlag &&
        !!item.safeMeterLongtimeNoCommunicationOperationRecordDto
      const actions: (TitleAction | false)[] = [
        canBlack && { text: '拉黑', icon: 'warning-o', click: this.pullBlackShow },
        isSilent && {
          text: '远程表通讯',
          icon: 'cluster-o',
          click: () => void this.checkLongtimeNoCommunication(true),
        },
      ]
      return actions.filter((action) => !!action)
    },
  },
  methods: {
    /** Opens another screen for this customer; `isTimed`: the time there is worked for this record too. */
    async leaveFor(name: string, params: Record<string, any>, isTimed = false) {
      if (this.isEditable && !(await this.keepAndGo(isTimed))) return
      this.ulmOpenPage({ name, params })
    },
    goPageOther(kind: keyof typeof SEARCHES) {
      const { userNo } = this.item
      const params = { userNo, isHideSearch: true, isJumpDeailPage: true, type: SEARCHES[kind] }
      return this.leaveFor('COSearchUserList', params, true)
    },
    itemClick({ enName }: TemplateField) {
      if (enName === 'arrearsInfo') return this.goPageOther('pay')
      if (enName === 'lastSafecheckInfo' && flagOn(this.tenantFlag, 'showBaseRecordListConfig')) {
        this.openPopup('lastInfo2')
      }
    },
  },
})
