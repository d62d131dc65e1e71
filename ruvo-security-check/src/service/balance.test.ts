/*
 * Checks offline that `billedMeters` finds a meter's row by its former number: B1 matches
 * `formerNo` though the meter now carries B2, while the row that fits no meter drops out.
 */
import { expect, test } from 'vitest'
import type { WorkingRecord } from '../record/workingRecord'
import { billedMeters } from './balance'

test('a meter keeps its figures while the correction of its number is waiting', async () => {
  const meter = { data: { meterId: 'M1', meterNo: 'B2' }, title: 'B2', meterId: 'M1', formerNo: 'B1' }
  const record = {
    meterList: [meter],
    safeMeterBalanceQuantityList: [{ meterNo: 'B1', meterBigType: 1 }, { meterNo: 'another customer’s' }],
  } as unknown as WorkingRecord
  const { rows } = await billedMeters({}, record, { isOffline: true, isOpen: true })
  expect(rows).toMatchObject([{ meterId: 'M1', meterNo: 'B1' }])
})
