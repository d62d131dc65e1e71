import { plainModel } from './draftOf'
import type { WorkingRepair } from './workingRepair'

/** Whether a household can be worked on is the server's word, whatever its draft remembers. */
const ACCESS = ['handleState', 'auditState', 'historyList'] as const

/** A rectification as its draft keeps it. */
export function repairDraftOf(record: WorkingRepair): WorkingRepair {
  const { problemList } = record
  return { ...record, ...(problemList?.templatesMap && { problemList: plainModel(problemList) }) }
}

/** Lays what was entered over the record as it was built; the fields of its dangers are those of today. */
export function layRepairDraft(built: WorkingRepair, draft: WorkingRepair): WorkingRepair {
  const given = Object.entries(draft).filter(([, value]) => value !== undefined)
  const merged: Record<string, any> = { ...built, ...Object.fromEntries(given) }
  for (const key of ACCESS) merged[key] = built[key]
  const { problemList } = built
  const known = Object.entries(draft.problemList?.value ?? {}).filter(([key]) => key in problemList!.value)
  merged.problemList = { ...problemList, value: { ...problemList!.value, ...Object.fromEntries(known) } }
  if (!draft.meterList?.every(({ data }) => data)) merged.meterList = built.meterList
  return merged
}
