/*
 * Sends a visit through JSON and back to check what survives being stored.
 */
import { expect, test } from 'vitest'
import { newInspection } from './visit'

test('what a screen stores of a visit is enough to go on with it, and leaves out what can be had again', () => {
  const typed = {
    item: { taskRecordId: 1, remark: '家中无人' },
    isUnsaved: true,
    isBarred: true,
    cancellation: { isLost: true },
  }
  const visit = newInspection({}, typed)
  Object.assign(visit, { origin: { taskRecordId: 1 }, form: { templatesObjs: [] }, isReady: true })
  const stored = JSON.parse(JSON.stringify(visit))
  for (const name of ['origin', 'form']) expect(stored).not.toHaveProperty(name)
  // isReady was true before storing, yet comes back false: a restored visit has to be loaded again
  // before it counts as ready.
  expect(newInspection({}, stored)).toMatchObject({ ...typed, isReady: false })
})
