/*
 * Covers the choice of a receipt printer and what `getUserInfo` does to the store and the saved
 * values. The server is replaced by a spy that calls one of the callbacks at once, so each test
 * decides between a reply and a lost connection. Both of those tests clear `localStorage` at the
 * end, since they write to it.
 */
import { ulmic, ULMNet, ULMStorage, type ResponseEnvelope } from '#framework'
import { startApp } from '#testing'
import { expect, test, vi } from 'vitest'
import { getUserInfo, printerOf } from './userInfo'

test('a department finds its own receipt printer, the others the default one', () => {
  const map = '{"default":"A","D2":"B"}'
  expect([printerOf(map, 'D2'), printerOf(map, 'D1'), printerOf('C', 'D2')]).toEqual(['B', 'A', 'C'])
})

test('a tab whose user is another one by now leaves what is saved alone', async () => {
  await startApp({ screens: { Home: { render: () => null } } })
  vi.spyOn(ULMNet, 'doRequest').mockImplementation((_options, success) =>
    success?.({ result: { userInfo: { sysUserId: 'u1', passwordOverdueFlag: '1' } } } as ResponseEnvelope),
  )
  const saved = () => ['opId', 'sysUserId'].map((key) => JSON.parse(localStorage.getItem(key)!))
  ulmic.store.state.ulmic.opId = '8001'
  // The saved `opId` equals the one in the store, so `save` may write.
  ULMStorage.putSavedValue(['opId', 'sysUserId'], ['8001', ''])
  expect(await getUserInfo(false)).toBe(true)
  expect(saved()).toEqual(['8001', 'u1'])

  // Now another login is saved while the store still has 8001: `save` stops, yet the store takes
  // the reply.
  ULMStorage.putSavedValue(['opId', 'sysUserId'], ['8002', 'u2'])
  await getUserInfo(false)
  expect(saved()).toEqual(['8002', 'u2'])
  expect(ulmic.store.state.ulmic.sysUserId).toBe('u1')
  vi.restoreAllMocks()
  localStorage.clear()
})

test('without a network who was logged in still is, and nobody else', async () => {
  await startApp({ screens: { Home: { render: () => null } } })
  const { store } = ulmic
  vi.spyOn(ULMNet, 'doRequest').mockImplementation((_options, _success, _fail, error) => error?.())
  const saved = [{ sysUserId: 'u1', userName: '林小舟' }, { tenantId: '7' }]
  ULMStorage.putSavedValue(['userInfo', 'tenantInfo'], saved)
  // The saved user is u1, so `recallUser` refuses him for u2 and the store stays without a name.
  store.commit('ulmic/ULMIC_SYS_USERID', 'u2')
  await getUserInfo(false)
  expect(store.state.tolvar.userInfo.userName).toBeUndefined()
  store.commit('ulmic/ULMIC_SYS_USERID', 'u1')
  await getUserInfo(false)
  expect([store.state.tolvar.userInfo, store.state.tolvar.tenantInfo]).toMatchObject(saved)
  vi.restoreAllMocks()
  localStorage.clear()
})
