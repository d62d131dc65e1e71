import { askServer } from '#framework'
import type { TemplateOption } from '#ui'
import type { EventLists } from './fields'

const ask = async (url: string) => (await askServer({ url, method: 'get' })).result

/** Rows of an answer as the options of a picker. */
const options = (rows: any[] | null | undefined, label: string, value: string): TemplateOption[] =>
  (rows ?? []).map((row) => ({ ...row, label: row[label], value: row[value] }))

const dictionary = async (name: string) => options((await ask('/app/queryAllDic'))[name], 'dicValue', 'id')

export const sources: Record<keyof EventLists, () => Promise<TemplateOption[]>> = {
  priorities: () => dictionary('eventPriority'),
  departments: () => dictionary('department'),
  types: async () => options(await ask('/app/event/getEventType'), 'eventType', 'id'),
  staff: async () => options(await ask('/app/staffList'), 'staffName', 'staffId'),
  groups: async () => options(await ask('/app/groupList'), 'groupName', 'id'),
}
