import { tellFailure, toast } from '#framework'

/** Runs what the reader waits for. A failure is told, and answers nothing. */
export async function busy<T>(run: () => Promise<T>) {
  const endLoading = toast.loading()
  try {
    return await run()
  } catch (failure) {
    tellFailure(failure)
    return undefined
  } finally {
    endLoading()
  }
}
