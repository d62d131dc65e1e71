import { ULMBase } from '#framework'
import { flagOn, type TemplateOption, type TenantFlagMap } from '#ui'

/** What a visit may end with. */
export interface VisitResult extends TemplateOption {
  content: string
  /** "1": the customer pays. */
  isCharge?: string
  /** "1": photos prove it. */
  requirePhoto?: string
}

/** The results that a tenant lists; without any, every visit is one for a payment. */
export function visitResults(flags: TenantFlagMap): VisitResult[] {
  const name = 'appCollSubmitExtendConfigFlag'
  const extra = flagOn(flags, name) ? flags[name].extra : undefined
  const results = typeof extra === 'string' ? ULMBase.tryGetJson(extra) : extra
  return Array.isArray(results)
    ? results.map((result) => ({ ...result, label: result.content, value: result.content }))
    : []
}
