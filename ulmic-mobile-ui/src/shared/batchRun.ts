import { DefaultToastTime, REQUEST_DROPPED, toast } from '#framework'

export interface RunCounts {
  done: number
  failed: number
}

const read = () => new Promise<void>((resolve) => setTimeout(resolve, DefaultToastTime))

/**
 * Works through a list, one row after another. Why a row has failed is told, and the next one waits until the user
 * has read it. Answers nothing when the login ended on the way: the rows that are left stay for another run.
 */
export async function runEach<Row>(
  rows: Row[],
  work: (row: Row) => Promise<unknown>,
  progress?: (done: number) => void,
): Promise<RunCounts | undefined> {
  let done = 0
  for (const row of [...rows]) {
    try {
      await work(row)
      done++
      progress?.(done)
    } catch (failure) {
      if (failure === REQUEST_DROPPED) return undefined
      toast.fail(failure instanceof Error ? failure.message : failure)
      await read()
    }
  }
  return { done, failed: rows.length - done }
}

/** Tells how a run has ended, such as "提交成功2条,失败1条"; ends when the user has read it. */
export function tellCounts({ done, failed }: RunCounts, success: string, unit: string) {
  if (failed) toast.show(`${success}${done}${unit},失败${failed}${unit}`)
  else toast.success(success)
  return read()
}
