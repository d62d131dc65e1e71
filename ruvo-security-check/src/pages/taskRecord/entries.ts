import { sameDraft, ULMBase } from '#framework'
import { markRaw } from 'vue'
import { TaskRecordCacheModel } from '../../models'
import { entriesOf as enteredIn } from '../../service/entries'
import type { WorkingRecord } from '../../record/workingRecord'
import type { Inspection } from './visit'

/**
 * What an inspection is entered in. All else that a draft holds can be done at the door without inspecting anything:
 * correct or mark the customer, look at his meters.
 */
const ENTERED = [
  'safecheckState',
  'nextRectDate',
  'gasSceneIds',
  'notifyList',
  'problemList',
  'deviceCollectionRecordList',
  'proAndCollList',
  'photoList',
  'responsiblePhotoList',
  'taskrecordNumber',
  'problemReactNumber',
  'remark',
  'stuffOrder',
  'coordinatIds',
  'signature',
  'signature__evaluate',
  'signature__rate',
  'signature__replace',
]

const entriesOf = (record: object) => enteredIn(TaskRecordCacheModel, record, ENTERED)

const isSame = (a: object, b: object) => sameDraft(TaskRecordCacheModel, entriesOf(a), entriesOf(b))

/**
 * The form as a draft brings it that holds no inspection. Days may lie between: what differs from the server's by now
 * is no entry either. Drafts of a former version don't tell, and are compared with the server's.
 */
export const untouchedBy = (draft: WorkingRecord | undefined, item: WorkingRecord) =>
  draft?.isInspected === false ? markRaw(entriesOf(item)) : undefined

/**
 * Something has come into the record by itself: the inspector has not entered it. What takes the place of an entry of
 * his is one: a customer who has signed here may sign once more for his reading.
 */
export function bring(visit: Inspection, values: object) {
  const known = visit.untouched ?? visit.origin!
  const names = Object.keys(values)
  const isEntered = !isSame(ULMBase.pick(visit.item, ...names), ULMBase.pick(known, ...names))
  Object.assign(visit.item, values)
  if (!isEntered) visit.untouched = markRaw(entriesOf({ ...known, ...values }))
}

/**
 * Whether anything tells that the household was inspected: an entry in the form, a meter that was read, or the
 * inspector's word. A record of which nobody knows must not be reported as one without dangers.
 */
export function isInspected({ item, origin, untouched }: Inspection) {
  if (item.isConfirmed || item.isPrinted || item.securityCheckDone) return true
  if (item.isMeterRead || item.offlineFlowMeter) return true
  return [origin, untouched].every((known) => !known || !isSame(item, known))
}
