import { toast, ULMStorage, type PageLocation } from '#framework'
import type { ComponentPublicInstance } from 'vue'

/** Keeps values for the next screen; answers whether they were written, and tells the user when not. */
export const putLaunchValues = (values: Record<string, unknown>) =>
  new Promise<boolean>((resolve) =>
    ULMStorage.putSessionValue(Object.keys(values), Object.values(values), (isWritten, problem) => {
      if (!isWritten) toast.fail(problem)
      resolve(isWritten)
    }),
  )

/**
 * Writes launch values for the next screen, then opens it: a value that could not be written would leave it with
 * the record of the one before.
 */
export async function handOver(
  screen: ComponentPublicInstance,
  values: Record<string, unknown>,
  page: PageLocation,
) {
  if (await putLaunchValues(values)) screen.ulmOpenPage(page)
}

export const launchValue = <T>(key: string) =>
  new Promise<T | ''>((resolve) => ULMStorage.getSessionValue(key, resolve))
