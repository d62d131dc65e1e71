import { billedMeters } from '../meterread/safecheck.ts'
import { page } from '../pages.ts'
import type { SimAnswer } from '../types.ts'
import type { SimWorld } from '../world.ts'
import { earlierInspections } from './customers.ts'
import { lastInspection } from './finished.ts'
import { visitsOf, type Inspection } from './inspections.ts'

/**
 * Lists hand out whole records, with what an inspector who works without a network can't look up: his device keeps
 * them as they come.
 */
export function listedOf(world: SimWorld) {
  const visits = visitsOf(world)
  const whole = (visit: Inspection) => {
    const customer = visits.customerOf(visit)
    return {
      ...visits.record(visit),
      safeMeterBalanceQuantityList: billedMeters(customer.meters.filter(({ kind }) => kind < 5)),
      lastSafeCheckTableFormatDtoList: earlierInspections(world, customer.userNo),
      lastEfecticeSafePlanTaskRecord: customer.userNo ? lastInspection(visits.all, customer.userId) : null,
    }
  }
  return (found: { taskRecordId: string }[], params: Record<string, any>): SimAnswer => {
    const cut = page(found, params)
    const rows = cut.envelope.result as typeof found
    cut.envelope.result = rows.map((row) => ({ ...row, ...whole(visits.find(row.taskRecordId)!) }))
    return cut
  }
}
