import type { TenantFlagMap } from '#ui'
import { doTaskRecordSubmit } from './record'
import { doRepairSubmit } from './repair'

/** How each kind of draft goes to the server, by the number that the draft list gives it. */
export const submitters: Record<number, (flags: TenantFlagMap, draft: any) => Promise<unknown>> = {
  1: doTaskRecordSubmit,
  2: (tenantFlag, repair) => doRepairSubmit({ tenantFlag, repair }),
}
