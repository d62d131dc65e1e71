import { ULMBase, type PageLocation } from '#framework'
import type { PageRequest } from '#ui'
import type { HiddenDanger } from '../record/followUpTypes'

/** Inspections with hidden dangers, page by page. */
export const dangerList = (params: Record<string, any>): PageRequest<HiddenDanger> => ({
  url: '/safecheck/mobile/hiddenDanger/page',
  params,
})

/** The dangers of one of them, opened from the tab `activeIndex`. */
export const dangerPage = (danger: HiddenDanger, activeIndex: number): PageLocation => ({
  name: 'SCHiddenDanger',
  params: {
    ...ULMBase.pick(danger, 'problemList', 'finishState', 'auditState', 'taskRecordId', 'userNo'),
    activeIndex,
  },
})
