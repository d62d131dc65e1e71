import { runEach } from './batchRun'

/** How much of a plan is on the device, and the class of the text that tells it. */
export function downloadState(stored: unknown, total: unknown) {
  const [held, expected] = [Number(stored) || 0, Number(total) || 0]
  if (!held) return { text: '未下载', class: 'red-text' }
  if (held === expected) return { text: '已下载', class: 'tz-muted' }
  return { text: held > expected ? '数据溢出' : '数据不全', class: 'red-text' }
}

export interface DownloadSteps<Plan> {
  /** Asks the server for the plan: without an answer it keeps what the device has of it. */
  find: (plan: Plan) => Promise<unknown>
  /** Deletes what the device has. */
  clear: (plan: Plan) => Promise<unknown>
  /** `arrived` is to be called whenever rows have come. */
  fetch: (plan: Plan, arrived: () => void) => Promise<unknown>
  /** How many rows the device has. */
  count: (plan: Plan) => Promise<number>
  /** How many the plan has. */
  total: (plan: Plan) => unknown
  /** Keeps that number, `plan.download`, for the lists. */
  mark: (plan: Plan) => Promise<unknown>
}

/** Takes plans to the device, one after another; a plan that fails is marked with what did arrive. */
export function runDownloads<Plan extends { download?: number }>(
  plans: Plan[],
  { find, clear, fetch, count, total, mark }: DownloadSteps<Plan>,
  progress?: (done: number) => void,
) {
  const download = async (plan: Plan) => {
    await find(plan)
    await clear(plan)
    plan.download = 0
    let isOver = false
    const recount = async () => {
      const held = await count(plan)
      if (!isOver) plan.download = held
    }
    const end = async (atMost: number) => {
      isOver = true
      const held = await count(plan).catch(console.error)
      if (held === undefined) return
      plan.download = Math.min(held, atMost)
      await mark(plan)
    }
    try {
      await fetch(plan, () => void recount().catch(console.error))
    } catch (failure) {
      // All rows may have come, and an order or a list that the work needs has not: it must not look whole.
      await end(Math.max(0, Number(total(plan)) - 1))
      throw failure
    }
    await end(Infinity)
  }
  return runEach(plans, download, progress)
}
