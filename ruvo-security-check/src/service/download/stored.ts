import { openStore } from '#framework'
import {
  BuildingModel,
  HousingEstateModel,
  PlanDownloadModel,
  PlanModel,
  RepairModel,
  SafecheckStateExecCountModel,
  TaskRecordModel,
  UnitModel,
} from '../../models'
import { ORDINARY, positionOf, SAMPLING } from '../../models/fields'
import type { Id, Plan } from '../../record/types'

type Row = Record<string, any>

const PLAN_POSITIONS = [ORDINARY, SAMPLING, 'doneIndex']
const AUDIT_POSITION = ['auditRejectIndex']

/**
 * Takes households out of a list that is about to be loaded again. One row serves all lists: it goes only when it has
 * a place in no other.
 */
async function leaveList(query: Row, positions: string[]) {
  const others = [...PLAN_POSITIONS, ...AUDIT_POSITION].filter((position) => !positions.includes(position))
  const store = openStore()
  const rows = await store.find<Row>(TaskRecordModel, query)
  for (const row of rows) {
    await store.delete(row)
    const isKept = others.some((position) => row[position] !== undefined && row[position] !== '')
    if (isKept) {
      const entries = Object.entries(row).filter(([key]) => !positions.includes(key))
      await store.put(Object.fromEntries(entries))
    }
  }
}

/** The households of a plan that are on the device; those kept for the audit's list alone don't count. */
export const countPlan = ({ planId, planType }: Plan) =>
  openStore().count(TaskRecordModel, {
    planId,
    housingEstateId: '',
    buildingNo: '',
    unFinished: '',
    [positionOf(planType)]: '',
  })

export async function clearPlan({ planId }: { planId: Id }) {
  const store = openStore()
  await leaveList({ planId }, PLAN_POSITIONS)
  for (const Model of [HousingEstateModel, BuildingModel, UnitModel, SafecheckStateExecCountModel])
    await store.deleteFound(Model, { planId })
  await store.delete(new PlanDownloadModel({ planId }))
}

/** For a plan that is over. */
export async function forgetPlan(plan: { planId: Id }) {
  await clearPlan(plan)
  await openStore().delete(new PlanModel({ planId: plan.planId }))
}

export async function markPlan({ planId, download }: { planId: Id; download?: number }) {
  const mark = new PlanDownloadModel({ planId, download })
  await (download ? openStore().put(mark) : openStore().delete(mark))
}

/**
 * Lists that are taken along as a whole have a mark, too: rows of theirs also come when somebody looks at them, but not
 * what their forms need without a network.
 */
const listMark = (list: WholeList) => new PlanDownloadModel({ planId: list, download: 1 })

export type WholeList = 'problems' | 'rejected'
export const markList = (list: WholeList) => openStore().put(listMark(list))

const REJECTED = { auditState: 3, auditRejectIndex: '' }
const WAITING = { handleState: 1, index: '' }

export const countRejected = () => openStore().count(TaskRecordModel, REJECTED)
export const countProblems = () => openStore().count(RepairModel, WAITING)

export async function clearList(list: WholeList) {
  await openStore().delete(listMark(list))
  if (list === 'rejected') await leaveList(REJECTED, AUDIT_POSITION)
  else await openStore().deleteFound(RepairModel, WAITING)
}

/** How much of `total` can be worked on without a network. */
export async function countList(list: WholeList, total: number) {
  const held = await (list === 'rejected' ? countRejected() : countProblems())
  return (await openStore().get(listMark(list))) ? held : Math.min(held, Math.max(0, total - 1))
}
