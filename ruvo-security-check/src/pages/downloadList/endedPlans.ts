import { askServer, openStore, type RequestFailure } from '#framework'
import { PlanModel } from '../../models'
import { forgetPlan } from '../../service/download/stored'

/** The server knows the plan no more, or no longer as this inspector's. */
const GONE = ['101006', '101007']

async function isOver({ planId }: PlanModel) {
  try {
    const options = { url: '/safecheck/mobile/task/detail', params: { planId }, force: true }
    const { result } = await askServer<{ finished?: number } | null>(options)
    return !!result && Number(result.finished) !== 0
  } catch (failure) {
    const { response } = failure as RequestFailure
    return GONE.includes(String(response?.responseCode))
  }
}

/** Plans that are over on the server leave the device; one about which nobody answers stays. */
export async function forgetEndedPlans() {
  const plans = await openStore().find<PlanModel>(PlanModel)
  await Promise.all(
    plans.map(async (plan) => {
      if (await isOver(plan)) await forgetPlan(plan)
    }),
  )
}
