import { draftKeeper, sameDraft } from '#framework'
import { flagOn, formFault } from '#ui'
import type { FormGroup } from '../../forms/recordForm'
import { InspectCacheModel, RepairCacheModel } from '../../models'
import { repairDraftOf } from '../../record/repairDraft'
import { applyInspectRules, applyRepairRules } from '../../record/repairRules'
import type { WorkingRepair } from '../../record/workingRepair'
import { tenantFlags } from '../../state'
import { entriesOf } from '../../service/entries'
import { doRepairSubmit } from '../../service/submit/repair'
import { newVisit, type Visit, type VisitRules } from '../../service/visit'

const OPEN = [1, 3]

/** What a visit is entered in. Who has only corrected the customer or his meters has put nothing right. */
const ENTERED = [
  'processState',
  'nextRectDate',
  'inspectStatus',
  'problemRectificationWay',
  'problemRectificationProcessResult',
  'problemList',
  'photoList',
  'remark',
  'signature',
  'signature__replace',
]

/** A household's dangers, from the load that brings them to the moment when the server knows what has become of them. */
export interface Rectification extends Visit {
  item: WorkingRepair
  /** A supervisor looks at how it went. */
  isInspect: boolean
  /** Its form; none before it was loaded. */
  groups: FormGroup[]
  /** Goes along with photos. */
  photoData: Record<string, any>
  /** The next date as the server has it. */
  loadedDate: string
  locating: number
}

export const newRectification = (isInspect: boolean, before?: object) =>
  newVisit<Rectification>({ isInspect, groups: [], photoData: {}, loadedDate: '', locating: 0 }, before)

export const isEditable = ({ groups, item }: Rectification) =>
  groups.length > 0 && OPEN.includes(Number(item.handleState))

export const canSave = ({ isInspect }: Rectification) =>
  isInspect || flagOn(tenantFlags(), 'dataTemporaryFlag')

export const modelOf = ({ isInspect }: Rectification) => (isInspect ? InspectCacheModel : RepairCacheModel)

/** Fits the form to what was answered; while it is open the next date follows as well. */
export function followAnswers(visit: Rectification) {
  const { groups, item, loadedDate } = visit
  if (!groups.length) return
  const fields = groups.slice(1).flatMap(({ templetDetailList }) => templetDetailList)
  const record = () => visit.item
  if (visit.isInspect) return applyInspectRules({ fields, record })
  const date = applyRepairRules({ fields, record, tenantFlag: tenantFlags(), loadedDate })
  if (isEditable(visit)) item.nextRectDate = date
}

const drafts = draftKeeper<Rectification>({
  model: modelOf,
  record: ({ item }) => item,
  isOpen: (visit) => isEditable(visit) && canSave(visit),
  read: ({ item }) => repairDraftOf(item),
  time: { field: 'execTime' },
})

function noteTime(visit: Rectification) {
  if (isEditable(visit) && !visit.isInspect) visit.item.costTime = visit.clock.seconds
}

/** Something was entered, or the inspector has said so himself. */
function isVisited(visit: Rectification) {
  const Model = modelOf(visit)
  const [entered, known] = [visit.item, visit.origin ?? {}].map((record) => entriesOf(Model, record, ENTERED))
  return !!visit.item.isConfirmed || !sameDraft(Model, entered, known)
}

/** Answers what the record lacks, and notes whether it may go out with all others. */
function judge(visit: Rectification) {
  const { item, groups } = visit
  followAnswers(visit)
  const fields = groups.map(({ templetDetailList }) => templetDetailList)
  const fault = formFault(fields, item, isEditable(visit) ? 0 : 2)
  item.isValidate = !fault && isVisited(visit)
  return fault ? '请检查必填信息' : ''
}

export function keepUnasked(visit: Rectification) {
  noteTime(visit)
  if (isEditable(visit)) judge(visit)
  return drafts.keepUnasked(visit)
}

export const rectifications: VisitRules<Rectification> = {
  drafts,
  model: modelOf,
  isEditable,
  faultOf(visit) {
    visit.checkFlag = 1
    return judge(visit)
  },
  confirm(visit) {
    visit.item.isConfirmed = true
    judge(visit)
  },
  stopClock(visit) {
    visit.isTiming = false
    noteTime(visit)
  },
  keep(visit) {
    noteTime(visit)
    return drafts.keep(visit)
  },
  send(visit) {
    const { item: repair, isInspect } = visit
    return drafts.send(visit, async (keep) => {
      await doRepairSubmit({ tenantFlag: tenantFlags(), repair, isInspect, keep })
      repair.handleState = 2
    })
  },
}
