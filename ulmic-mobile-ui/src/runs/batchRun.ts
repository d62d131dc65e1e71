import { DefaultToastTime, REQUEST_DROPPED, RequestFailure, toast } from '#framework'
import { ask } from '../popups/ask'

export interface RunCounts {
  done: number
  failed: number
}

const read = () => new Promise<void>((resolve) => setTimeout(resolve, DefaultToastTime))

const isUnanswered = (failure: unknown) => failure instanceof RequestFailure && !failure.response

/**
 * Works through a list, one row after another. Why a row has failed is told, and the next one waits until the user
 * has read it. In a network that hangs each row takes long to fail: after the first one without an answer the user
 * decides whether to go on. Answers nothing when the login ended on the way: the rows that are left stay for another run.
 */
export async function runEach<Row>(
  rows: Row[],
  work: (row: Row) => Promise<unknown>,
  progress?: (done: number) => void,
  question = '网络异常，是否继续',
): Promise<RunCounts | undefined> {
  let done = 0
  let failed = 0
  let isAsked = false
  for (const row of [...rows]) {
    try {
      await work(row)
      done++
      progress?.(done)
    } catch (failure) {
      if (failure === REQUEST_DROPPED) return undefined
      failed++
      toast.fail(failure instanceof Error ? failure.message : failure)
      await read()
      if (isAsked || done + failed === rows.length || !isUnanswered(failure)) continue
      isAsked = true
      if (!(await ask({ message: question }))) break
    }
  }
  return { done, failed }
}

/** Tells how a run has ended, such as "提交成功2条,失败1条"; ends when the user has read it. */
export function tellCounts({ done, failed }: RunCounts, success: string, unit: string) {
  if (failed) toast.show(`${success}${done}${unit},失败${failed}${unit}`)
  else toast.success(success)
  return read()
}
