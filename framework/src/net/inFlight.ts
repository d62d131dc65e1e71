/** Handles of the requests in flight by request id. */
export const cancelMap = new Map<string, () => void>()

/** Photos on their way into a list of the screen shown. */
export const arriving = new Set<Promise<unknown>>()

export function cancelRequests() {
  for (const cancel of cancelMap.values()) cancel()
  cancelMap.clear()
  arriving.clear()
}

/** Who goes back now would leave them behind. */
export const isArriving = () => arriving.size > 0

/** Resolves once all that are on their way now have come or been called off; nothing while there are none. */
export const underWay = () => (arriving.size ? Promise.allSettled(arriving) : undefined)

/** Whoever sends a record waits for its photos first: they join their list when the last one is there. */
export async function allArrived() {
  while (arriving.size) await underWay()
}
