import type { CancelHandle } from '#framework'

/**
 * Running requests by slot, to be called off when what shows their answers closes. For `setup`:
 * the handles stay out of a component's data.
 */
export function requestSlots() {
  const requestCancelFn: (CancelHandle | undefined)[] = []
  return {
    /** The `cancel` option of the request in this slot. */
    keepCancel: (slot: number) => {
      let own: CancelHandle | undefined
      return (cancel?: CancelHandle) => {
        // The end of a request leaves the handle of the next one alone.
        if (cancel || requestCancelFn[slot] === own) requestCancelFn[slot] = cancel
        own = cancel
      }
    },
    cancelRequests() {
      for (const cancel of requestCancelFn.splice(0)) cancel?.()
    },
  }
}
