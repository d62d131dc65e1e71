import { openStore, type RequestFailure } from '#framework'
import { PlanDownloadModel, PlanModel } from '../../models'
import { clearPlan, forgetPlan } from '../../service/download/stored'
import { call } from '../../service/server'

/** The server knows the plan no more, or no longer as this inspector's. */
const GONE = ['101006', '101007']

async function isOver({ planId }: PlanModel) {
  try {
    const { result } = await call<{ finished?: number } | null>('task/detail', { planId }, { force: true })
    return !!result && Number(result.finished) !== 0
  } catch (failure) {
    const { response } = failure as RequestFailure
    return GONE.includes(String(response?.responseCode))
  }
}

/**
 * Plans that are over on the server leave the device; one about which nobody answers stays. Those that came as done
 * stay in the list of the done ones, without the households that were taken along before.
 */
export async function forgetEndedPlans() {
  const store = openStore()
  const [plans, marks] = await Promise.all([
    store.find<PlanModel>(PlanModel),
    store.find<PlanDownloadModel>(PlanDownloadModel),
  ])
  const held = new Set(marks.map(({ planId }) => String(planId)))
  await Promise.all(
    plans.map(async (plan) => {
      if (!Number(plan.finished)) return (await isOver(plan)) && forgetPlan(plan)
      if (held.has(String(plan.planId))) return clearPlan(plan)
    }),
  )
}
