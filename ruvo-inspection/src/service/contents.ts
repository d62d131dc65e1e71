/*
 * Reads and writes the records of audit items on the server. loadGroups fetches the field groups
 * of a form, and contents uses it next to its own requests for listing, saving, updating and
 * deleting.
 */
import { askServer } from '#framework'
import type { SubRecordSource, SubRecordType, TemplateGroup, TemplateValue } from '#ui'
import type { Id } from '../types'

/** One thing that is audited at a household, with the form of its records. */
interface AuditItem extends SubRecordType {
  recordId: Id
  templetType: Id
}

export async function loadGroups(templetType: Id) {
  const { result } = await askServer<TemplateGroup[] | null>({
    url: '/inspect/mobile/templet/show',
    params: { templetType },
  })
  return result ?? []
}

const send = (action: 'saveContent' | 'updateContent', record: TemplateValue) =>
  askServer({ url: `/inspect/mobile/content/${action}`, params: { reqJson: JSON.stringify(record) } })

/** The records of an audit item, each sent at once. */
export const contents: SubRecordSource<AuditItem> = {
  loadTemplate: ({ templetType }) => loadGroups(templetType),
  async loadList({ recordId, typeId }) {
    const params = { recordId, typeId }
    const { result } = await askServer<TemplateValue[] | null>({
      url: '/inspect/mobile/content/queryContentList',
      params,
    })
    return result ?? []
  },
  // A new record is tied to its household and audit item by these two ids, which win over equal
  // names in the record.
  save: ({ recordId, typeId }, record) => send('saveContent', { ...record, recordId, typeId }),
  // An existing record is addressed by its id, so the audit item isn't needed.
  update: (_item, record, { id }) => send('updateContent', { ...record, id }),
  remove: (_item, { id }) => askServer({ url: '/inspect/mobile/content/deleteContent', params: { id } }),
}
