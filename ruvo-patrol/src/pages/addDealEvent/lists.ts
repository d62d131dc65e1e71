/*
 * Tells for each option list of the event form how it is fetched; rows that aren't options yet go
 * through `asOptions`.
 */
import type { TemplateOption } from '#ui'
import { asOptions } from '../../forms/options'
import { getEventTypes, dictionary, staffOptions } from '../../service/options'
import { listOf } from '../../service/server'
import type { EventLists } from './fields'

/**
 * The key type demands a source for each list in `EventLists`. They are functions, so nothing is
 * asked until one is called.
 */
export const sources: Record<keyof EventLists, () => Promise<TemplateOption[]>> = {
  priorities: () => dictionary('eventPriority'),
  departments: () => dictionary('department'),
  types: async () => asOptions(await getEventTypes(), 'eventType', 'id'),
  staff: staffOptions,
  groups: async () => asOptions(await listOf('/app/groupList'), 'groupName', 'id'),
}
