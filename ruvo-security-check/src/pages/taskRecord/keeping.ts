import { draftKeeper, sameDraft } from '#framework'
import { flagOn, formFault } from '#ui'
import { TaskRecordCacheModel } from '../../models'
import { findFault, lacksBalance } from '../../record/completeness'
import { draftOf } from '../../record/draftOf'
import { tenantFlags } from '../../state'
import { doTaskRecordSubmit } from '../../service/submit/record'
import type { VisitRules } from '../../service/visit'
import { leaveSignature } from './handOff'
import { isEditable, isSafetyChecked, modeOf, stateOf, type Inspection } from './visit'

const drafts = draftKeeper<Inspection>({
  model: () => TaskRecordCacheModel,
  record: ({ item }) => item,
  isOpen: (visit) => isEditable(visit) && !visit.isBarred,
  read({ item, origin }) {
    const draft = draftOf(item)
    // Who has only looked something up has inspected nothing: such a draft must not go out.
    const entered = { ...draft, leavePageTime: undefined }
    if (item.leavePageTime && origin && sameDraft(TaskRecordCacheModel, entered, origin))
      delete draft.isValidate
    return draft
  },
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

export function stopClock(visit: Inspection) {
  visit.isTiming = false
  visit.item.costTime = visit.clock.seconds
}

export function keep(visit: Inspection, isTimed = false) {
  dropOpenCheck(visit)
  // What stands there is of a way to a screen that did not come.
  delete visit.item.leavePageTime
  if (isTimed && isEditable(visit)) visit.item.leavePageTime = Date.now()
  return drafts.keep(visit)
}

export function keepUnasked(visit: Inspection) {
  dropOpenCheck(visit)
  return drafts.keepUnasked(visit)
}

/** What the server has, or nobody wants, is no draft any more. */
export const { forget } = drafts

export const inspections: VisitRules<Inspection> = {
  drafts,
  model: () => TaskRecordCacheModel,
  isEditable,
  faultOf(visit) {
    const { item, form } = visit
    const [flags, state] = [tenantFlags(), stateOf(visit)]
    visit.checkFlag = 1
    const groups = (form?.templatesObjs ?? []).map(({ templetDetailList }) => templetDetailList)
    const isFormValid = !formFault(groups, item, modeOf(visit))
    item.isValidate = isFormValid && !lacksBalance(flags, item, state)
    return findFault(flags, item, state, isFormValid)
  },
  stopClock,
  keep,
  send(visit) {
    const { item } = visit
    dropOpenCheck(visit)
    return drafts.send(visit, async (keepStep) => {
      await doTaskRecordSubmit(tenantFlags(), item, keepStep)
      Object.assign(item, { scStatus: 1, editFlag: false })
    })
  },
  handOn: (visit) => leaveSignature(visit),
}
