/*
 * Checks when metersFault holds a form back, reducing its message to yes or no for various meters
 * and tenant settings.
 */
import { ulmic } from '#framework'
import { expect, test } from 'vitest'
import type { Reading } from './reading'
import { metersFault } from './readingFaults'

const READ = { taskRecordId: 1, editFlag: true, thisMeterNum: '12', lastMeterNum: '10' }
const UNREAD = { ...READ, thisMeterNum: '' }
/**
 * Has no reading either, but can no longer be edited, so it is left out of the count.
 */
const DONE = { ...UNREAD, editFlag: false }

test.each([
  ['one meter tells in its own fields what it lacks', 0, [UNREAD], true],
  ['of several each is read', 0, [READ, UNREAD], false],
  ['single ones may go without a reading where the tenant lets them', 1, [READ, UNREAD], true],
  ['a meter that is done lacks nothing', 0, [READ, DONE], true],
  ['a customer who is only looked at lacks nothing', 0, [DONE, DONE], true],
])('%s', (_, meterreadSubmitWay, recordList, isEnough) => {
  // Empty field lists leave no field that could object, so the readings alone decide.
  ulmic.store = { state: { meterreadnew: { tenantFlag: { meterreadSubmitWay } } } } as never
  const reading = { item: { recordList }, meterFields: [[], []], sections: [] } as unknown as Reading
  expect(!metersFault(reading)).toBe(isEnough)
})
