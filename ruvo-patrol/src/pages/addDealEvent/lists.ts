import { askServer } from '#framework'
import type { TemplateOption } from '#ui'
import { asOptions } from '../../options'
import type { EventLists } from './fields'

const ask = async (url: string) => (await askServer({ url, method: 'get' })).result

const dictionary = async (name: string) => asOptions((await ask('/app/queryAllDic'))[name], 'dicValue', 'id')

export const sources: Record<keyof EventLists, () => Promise<TemplateOption[]>> = {
  priorities: () => dictionary('eventPriority'),
  departments: () => dictionary('department'),
  types: async () => asOptions(await ask('/app/event/getEventType'), 'eventType', 'id'),
  staff: async () => asOptions(await ask('/app/staffList'), 'staffName', 'staffId'),
  groups: async () => asOptions(await ask('/app/groupList'), 'groupName', 'id'),
}
