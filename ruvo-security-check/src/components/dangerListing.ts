/*
 * A mixin for screens that list inspections with hidden dangers: requestOf names the request for
 * the paged list, and openDanger opens one row's page.
 */
import { ULMBase } from '#framework'
import { pagedList, type PageRequest } from '#ui'
import { defineComponent } from 'vue'
import type { HiddenDanger } from '../record/followUpTypes'

/** Inspections with hidden dangers, page by page. */
export const dangerListing = defineComponent({
  mixins: [pagedList<HiddenDanger>(10)],
  ulmIgnore: () => ['list'],
  methods: {
    requestOf(params: Record<string, any>): PageRequest<HiddenDanger> {
      return { url: '/safecheck/mobile/hiddenDanger/page', params }
    },
    openDanger(danger: HiddenDanger, activeIndex: number) {
      // Just these five values of the row travel, together with the chosen index.
      const given = ULMBase.pick(danger, 'problemList', 'finishState', 'auditState', 'taskRecordId', 'userNo')
      this.ulmOpenPage({ name: 'SCHiddenDanger', params: { ...given, activeIndex } })
    },
  },
})
