import type { TemplateOption } from '#ui'
import type { WorkingRecord } from './workingRecord'

const idsOf = (tagIds?: string) => (tagIds ? String(tagIds).split(',') : [])

const isChosenOffline = (record: WorkingRecord) =>
  record.offlineTagIds !== undefined && record.offlineTagIds !== null

/** Settles which tags a customer has when his record is opened, and answers their ids. */
export function settleTags(record: WorkingRecord, server: WorkingRecord, isOffline: boolean) {
  const chosen = isChosenOffline(record)
  const ids = chosen ? record.offlineTagIds : isOffline ? record.tagIds || server.tagIds : server.tagIds
  if (chosen && record.offlineTagIds === (server.tagIds ?? '')) {
    delete record.offlineTagIds
    delete record.offlineTags
  }
  record.tags = isChosenOffline(record) ? record.offlineTags : (server.tags ?? '')
  return idsOf(ids)
}

/** The two texts of a choice: ids as they were ticked, names in the order of the list. */
export const tagTexts = (ids: string[], options: TemplateOption[]) => ({
  tagIds: ids.join(','),
  tags: options
    .filter(({ value }) => ids.includes(String(value)))
    .map(({ label }) => label)
    .join(','),
})
