/*
 * Checks that `getLocalData` collects offline rows for each user listed on the device, against
 * real browser storage.
 */
import { openStore, ulmic, ULMDataModel, ULMStorage } from '#framework'
import { startApp } from '#testing'
import { expect, test } from 'vitest'
import { getLocalData, setDataModels } from './localData'

class UnitModel extends ULMDataModel {
  static override getStoreName() {
    return 'UnitModel'
  }
}

const save = (sysUserId: string, id: number) =>
  openStore('safechecknew', sysUserId).put(new UnitModel({ id }))

test('the offline rows of everyone who worked on the device are found', async () => {
  await startApp({ screens: { Home: { render: () => null } } })
  setDataModels({ safechecknew: { UnitModel } })
  localStorage.removeItem('sysUserIdList')
  // Without the list of users it fails instead of answering with no data.
  await expect(getLocalData()).rejects.toThrow('未获取到sysUserIdList')

  // The first row is saved without naming a user and is found under this one.
  ulmic.store.commit('ulmic/ULMIC_SYS_USERID', 'u1')
  await save('', 1)
  await save('u2', 2)
  ULMStorage.putSavedValue('sysUserIdList', ['u1', 'u2'], undefined, { isPersonal: false })
  // Only `UnitModel` was handed over, so the other store names are skipped.
  const data = await getLocalData()
  const ids = Object.values(data).map(({ safechecknew }) => safechecknew.UnitModel!.map((row: any) => row.id))
  expect([Object.keys(data), ids]).toEqual([
    ['u1', 'u2'],
    [[1], [2]],
  ])
})
