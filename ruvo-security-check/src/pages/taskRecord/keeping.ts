import { draftKeeper, sameDraft } from '#framework'
import { flagOn, formFault } from '#ui'
import { TaskRecordCacheModel } from '../../models'
import { findFault } from '../../record/completeness'
import { draftOf } from '../../record/draftOf'
import { tenantFlags } from '../../state'
import { doTaskRecordSubmit } from '../../service/submit/record'
import type { VisitRules } from '../../service/visit'
import { isInspected } from './entries'
import { leaveSignature } from './handOff'
import { isEditable, isSafetyChecked, modeOf, stateOf, type Inspection } from './visit'

const drafts = draftKeeper<Inspection>({
  model: () => TaskRecordCacheModel,
  record: ({ item }) => item,
  isOpen: (visit) => isEditable(visit) && !visit.isBarred,
  read: ({ item }) => draftOf(item),
  /** One without findings looks like one that nobody has visited, but for the try to send it that got no answer. */
  isUntouched: ({ item, origin }) =>
    !item.attempt?.since && sameDraft(TaskRecordCacheModel, draftOf(item), origin!),
  stamp(draft, { clock }) {
    draft.cacheTime = Date.now()
    draft.costTime = clock.seconds
    const silentMeter = draft.longtimeNoCommunicationOperationRecord
    if (silentMeter) silentMeter.operationType = 0
  },
  time: {
    field: 'execTime',
    /** The time of this visit stays once the customer has signed. That of a former one tells nothing about it. */
    isFixed({ execTime }, { origin }) {
      const isFormer = execTime === origin?.execTime
      return !!execTime && !isFormer && flagOn(tenantFlags(), 'signTimeIsETimeFlag')
    },
  },
})

/** A safety check that was not done, or isn't asked for any more, is no answer. */
function dropOpenCheck(visit: Inspection) {
  if (!isEditable(visit)) return
  if (!isSafetyChecked(visit) || visit.item.securityCheckDone === false) delete visit.item.securityCheckDone
}

/** Answers what the record lacks, and notes whether it may go out with all others. */
function judge(visit: Inspection) {
  const { item, form } = visit
  const [flags, state] = [tenantFlags(), stateOf(visit)]
  const groups = (form?.templatesObjs ?? []).map(({ templetDetailList }) => templetDetailList)
  const fault = findFault(flags, item, state, !formFault(groups, item, modeOf(visit)))
  item.isInspected = isInspected(visit)
  item.isValidate = item.isInspected && !fault
  return fault
}

function settle(visit: Inspection) {
  if (!isEditable(visit)) return
  dropOpenCheck(visit)
  judge(visit)
}

export function stopClock(visit: Inspection) {
  visit.isTiming = false
  visit.item.costTime = visit.clock.seconds
}

export function keep(visit: Inspection, isTimed = false) {
  settle(visit)
  // What stands there is of a way to a screen that did not come.
  delete visit.item.leavePageTime
  if (isTimed && isEditable(visit)) visit.item.leavePageTime = Date.now()
  // The same entries are another draft once the inspector has confirmed them.
  return drafts.keep(visit, !!visit.item.isConfirmed && !visit.draft?.isConfirmed)
}

export function keepUnasked(visit: Inspection) {
  settle(visit)
  return drafts.keepUnasked(visit)
}

/** What the server has, or nobody wants, is no draft any more. */
export const { forget } = drafts

export const inspections: VisitRules<Inspection> = {
  drafts,
  model: () => TaskRecordCacheModel,
  isEditable,
  faultOf(visit) {
    visit.checkFlag = 1
    return judge(visit)
  },
  stopClock,
  keep,
  confirm(visit) {
    visit.item.isConfirmed = true
  },
  send(visit) {
    const { item } = visit
    settle(visit)
    return drafts.send(visit, async (keepStep) => {
      await doTaskRecordSubmit(tenantFlags(), item, keepStep)
      Object.assign(item, { scStatus: 1, editFlag: false })
    })
  },
  handOn: (visit) => leaveSignature(visit),
}
