import { renewed } from './repetitions'
import type { RecordItemModel } from './itemTypes'
import type { WorkingRecord } from './workingRecord'

/** Whether a household can be worked on is the server's word, whatever its draft remembers. */
const ACCESS = ['scStatus', 'editFlag', 'operationFlag', 'auditState'] as const
/** What belongs to a draft alone. */
const MARKS = ['isCache', 'cacheTime', 'isOverdueData', 'isValidate', 'leavePageTime'] as const

const LISTS = ['problemList', 'deviceCollectionRecordList', 'proAndCollList'] as const

/**
 * The answers of a draft in the model that was just built: its fields, checks and photo data are those of today. An
 * item that the templates no longer have keeps the draft's entry.
 */
export function takeDraft(built: RecordItemModel, draft: RecordItemModel): RecordItemModel {
  const repetitions = draft.parentGroupList.map((instance) => renewed(built, instance, draft))
  const known = new Set(draft.parentGroupList.map(({ key }) => String(key)))
  const added = built.parentGroupList.filter(({ key }) => !known.has(String(key)))
  return {
    value: { ...built.value, ...draft.value },
    templatesMap: { ...draft.templatesMap, ...built.templatesMap },
    parentGroupList: [...repetitions, ...added],
    ...(built.original && { original: built.original }),
  }
}

/** Lays what the inspector has entered over the record as it was built from the server's. */
export function layDraft(built: WorkingRecord, draft: WorkingRecord): WorkingRecord {
  const merged: Record<string, any> = { ...built }
  for (const [key, value] of Object.entries(draft)) if (value !== undefined) merged[key] = value
  for (const key of ACCESS) merged[key] = built[key]
  for (const list of LISTS) {
    const [fresh, entered] = [built[list], draft[list]]
    if (!fresh) delete merged[list]
    else merged[list] = entered?.value ? takeDraft(fresh, entered) : fresh
  }
  // A draft begun from a downloaded row has the meters as the server lists them.
  if (!draft.meterList?.every(({ data }) => data)) merged.meterList = built.meterList
  if (built.stuffOrder) merged.stuffOrder = built.stuffOrder
  return merged
}

/** What the screen knew of a record beside its draft, for when it is shown again. */
export function withoutMarks(record: WorkingRecord): WorkingRecord {
  const rest = { ...record }
  for (const mark of MARKS) delete rest[mark]
  return rest
}
