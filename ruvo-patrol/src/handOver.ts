import { toast, ULMStorage, type PageLocation } from '#framework'
import type { ComponentPublicInstance } from 'vue'

/**
 * Writes launch values for the next screen, then opens it: a value that could not be written would leave it with
 * the record of the one before.
 */
export function handOver(
  screen: ComponentPublicInstance,
  values: Record<string, unknown>,
  page: PageLocation,
) {
  ULMStorage.putSessionValue(Object.keys(values), Object.values(values), (isWritten, problem) =>
    isWritten ? screen.ulmOpenPage(page) : toast.fail(problem),
  )
}

export const launchValue = <T>(key: string) =>
  new Promise<T | ''>((resolve) => ULMStorage.getSessionValue(key, resolve))
