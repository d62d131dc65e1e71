import { sameDraft } from '#framework'
import { markRaw } from 'vue'
import { TaskRecordCacheModel } from '../../models'
import { entriesOf as enteredIn } from '../../service/entries'
import type { Inspection } from './visit'

/**
 * What an inspection is entered in. All else that a draft holds can be done at the door without inspecting anything:
 * correct or mark the customer, sell him something, look at his meters.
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
  'coordinatIds',
  'signature',
  'signature__evaluate',
  'signature__rate',
  'signature__replace',
]

export const entriesOf = (record: object) => enteredIn(TaskRecordCacheModel, record, ENTERED)

/** Something has come into the record by itself: the inspector has not entered it. */
export function bring(visit: Inspection, values: object) {
  Object.assign(visit.item, values)
  visit.untouched = markRaw(entriesOf({ ...(visit.untouched ?? visit.origin), ...values }))
}

/**
 * Whether anything tells that the household was inspected: an entry in the form, or the inspector's word. A record
 * of which nobody knows must not be reported as one without dangers.
 */
export function isInspected({ item, origin, untouched }: Inspection) {
  if (item.isConfirmed || item.isPrinted || item.securityCheckDone) return true
  const entered = entriesOf(item)
  const isKnown = (record?: object) => !!record && sameDraft(TaskRecordCacheModel, entered, entriesOf(record))
  return !isKnown(origin) && !isKnown(untouched)
}
