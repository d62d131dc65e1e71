import type { ItemEntry, RecordItemModel } from '#shared'
import type { TemplateField } from '#ui'
import type { WorkingRecord } from './workingRecord'

const NOTHING_TO_BALANCE = 3
/** Made anew whenever a record is opened; the database takes no functions. */
const OF_TODAY = ['checkFuncList', 'beforeAction', 'otherData']

const plainField = (field: TemplateField) =>
  Object.fromEntries(Object.entries(field).filter(([key]) => !OF_TODAY.includes(key))) as TemplateField

const plainEntry = (entry: ItemEntry): ItemEntry => ({
  ...entry,
  dataSource: entry.dataSource.map(plainField),
})

/** The repetitions name their items; what those are like stands there once. */
export const plainModel = <T extends RecordItemModel>(model: T): T => ({
  ...model,
  templatesMap: Object.fromEntries(
    Object.entries(model.templatesMap).map(([id, entry]) => [id, plainEntry(entry)]),
  ),
  parentGroupList: model.parentGroupList.map((instance) => ({
    ...instance,
    dataSourceObjs: instance.dataSourceObjs.map(({ key, title }) => ({ key, title, dataSource: [] })),
  })),
})

/** The record as a draft keeps it. "Nothing to balance" is found out anew each time. */
export function draftOf(record: WorkingRecord): WorkingRecord {
  const draft = { ...record }
  const { safecheckState: state } = record
  // Lists show the draft in place of the server's row.
  if (Array.isArray(state) && state[0]) draft.safecheckStateName = state[0].label
  if (draft.safeMeterBalanceQuantityStatus === NOTHING_TO_BALANCE) delete draft.safeMeterBalanceQuantityStatus
  for (const list of ['problemList', 'deviceCollectionRecordList', 'proAndCollList'] as const) {
    if (draft[list]?.templatesMap) draft[list] = plainModel(draft[list])
  }
  return draft
}
