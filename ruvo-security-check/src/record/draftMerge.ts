import { takeAnswers } from '#shared'
import type { WorkingRecord } from './workingRecord'

/** Whether a household can be worked on is the server's word, whatever its draft remembers. */
const ACCESS = ['scStatus', 'editFlag', 'operationFlag', 'auditState'] as const
/** What belongs to a draft alone. */
const MARKS = [
  'isCache',
  'cacheTime',
  'isOverdueData',
  'isValidate',
  'isInspected',
  'isConfirmed',
  'leavePageTime',
] as const

const LISTS = ['problemList', 'deviceCollectionRecordList', 'proAndCollList'] as const

/** Lays what the inspector has entered over the record as it was built from the server's. */
export function layDraft(built: WorkingRecord, draft: WorkingRecord): WorkingRecord {
  const merged: Record<string, any> = { ...built }
  for (const [key, value] of Object.entries(draft)) if (value !== undefined) merged[key] = value
  for (const key of ACCESS) merged[key] = built[key]
  for (const list of LISTS) {
    const [fresh, entered] = [built[list], draft[list]]
    if (!fresh) delete merged[list]
    else merged[list] = entered?.value ? takeAnswers(fresh, entered) : fresh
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
