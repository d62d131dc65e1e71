import { toast, ULMStorage } from '#framework'

/** Keeps values for the next screen; answers whether they were written, and tells the user when not. */
export const putLaunchValues = (values: Record<string, unknown>) =>
  new Promise<boolean>((resolve) =>
    ULMStorage.putSessionValue(Object.keys(values), Object.values(values), (isWritten, problem) => {
      if (!isWritten) toast.fail(problem)
      resolve(isWritten)
    }),
  )

export const launchValue = <T>(key: string) =>
  new Promise<T | ''>((resolve) => ULMStorage.getSessionValue(key, resolve))
