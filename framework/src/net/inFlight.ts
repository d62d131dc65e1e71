/** Handles of the requests in flight by request id. */
export const cancelMap = new Map<string, () => void>()

export function cancelRequests() {
  for (const cancel of cancelMap.values()) cancel()
  cancelMap.clear()
}
