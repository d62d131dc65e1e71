import type { TemplateOption } from '#ui'
import { getEventTypes, queryOneDic } from '../../dictionaries'
import { asOptions, staffOptions } from '../../options'
import { listOf } from '../../questions'
import type { EventLists } from './fields'

const dictionary = async (name: string) => asOptions(await queryOneDic(name), 'dicValue', 'id')

export const sources: Record<keyof EventLists, () => Promise<TemplateOption[]>> = {
  priorities: () => dictionary('eventPriority'),
  departments: () => dictionary('department'),
  types: async () => asOptions(await getEventTypes(), 'eventType', 'id'),
  staff: staffOptions,
  groups: async () => asOptions(await listOf('/app/groupList'), 'groupName', 'id'),
}
