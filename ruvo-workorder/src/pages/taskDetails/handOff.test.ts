/*
 * Checks when answers collected earlier have to be looked at again, with a visit reduced to a few
 * parts.
 */
import { startRuntime } from '#testing/runtime'
import { expect, test } from 'vitest'
import { workorderPackage } from '../../../index'
import { changedSinceCollection } from './handOff'
import type { Visit } from './visit'

test('what was collected for another type of the order is looked at again before it is sent', () => {
  const { store } = startRuntime()
  // The commit below addresses this module, so it has to be registered first.
  store.registerModule('cloudworkorder', workorderPackage.store!)
  const flags = { infoCollectionFlag: true, deviceCollectionRequiredFlag: { onOff: true, extra: '1' } }
  store.commit('cloudworkorder/TENANT_FLAG', flags)
  const collected = (collectionInfo: object[], collectedFor?: object) => {
    const form = { typeId: 3, collectionInfo, collectionRequiredFlag: collectedFor }
    const visit = { params: {}, order: {}, templates: [], form } as unknown as Visit
    return changedSinceCollection(visit)
  }
  expect(collected([])).toBe('')
  // The form's type is the number 3 and the former one the text '3'; they are compared as text.
  expect(collected([{}], { typeId: '3' })).toBe('')
  expect(collected([{}], { typeId: '4' })).toBe('建单工单类型')
  // Answers without a record of their type count as changed.
  expect(collected([{}])).toBe('建单工单类型')
})
