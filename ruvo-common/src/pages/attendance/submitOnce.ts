import { toast } from '#framework'

/**
 * Sends one record for one tap: the mark `isSubmit` is on from the tap to the end of every path (checks, uploads,
 * request), and taps in between do nothing.
 */
export async function submitOnce(form: { isSubmit: boolean }, send: () => Promise<unknown>) {
  if (form.isSubmit) return
  form.isSubmit = true
  try {
    await send()
  } catch (error) {
    toast.show(error instanceof Error ? error.message : error)
  } finally {
    form.isSubmit = false
  }
}
