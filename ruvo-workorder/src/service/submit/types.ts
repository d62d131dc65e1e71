import type { TemplateField, TemplateValue, TenantFlagMap } from '#ui'
import type { Id, Order } from '../../record/types'

/** An order on its way: what the steps of its submit work on, and leave fit for another try. */
export interface Submission {
  id: Id
  /** The server's record, as it was before the submit. */
  loaded: Order
  flags: TenantFlagMap
  fields: TemplateField[]
  form: TemplateValue
  /** Seconds of work. */
  costTime: number
  /** The latest photo of the visit, in ms, where the tenant checks it. */
  maxPhotoTime?: number
  /** Writes the draft. */
  keep: () => Promise<unknown>
  /** Shows the order as others have changed it meanwhile. */
  reload: () => Promise<unknown>
  /** What the form submits; all that is sent at the end. */
  values: Record<string, any>
  isSuspended?: boolean
}

/** Answers false when the user has stopped at a question. */
export type Step = (order: Submission) => Promise<boolean | void>
