import { openStore, ulmic } from '#framework'
import { startApp, until } from '#testing'
import { App, ULMUIPlugin } from '#ui'
import { expect, test } from 'vitest'
import { securityCheckPackage } from '../../..'
import { TaskRecordModel } from '../../models'
import { ORDINARY } from '../../models/fields'
import search from './index.vue'

/**
 * The three flags match what a search of type 'meterread' demands: unfinished, in a plan that is
 * not over. With others the record would not be found.
 */
const record = (taskRecordId: number, userNo: string) => ({
  taskRecordId,
  userNo,
  unFinished: 1,
  finished: 0,
  finishFlag: 0,
  [ORDINARY]: taskRecordId,
})

test('without a network the visit of the very customer opens, however many numbers contain his', async () => {
  const opened: any[] = []
  const SCTaskRecord = {
    render: () => null,
    ulmReady(this: any) {
      opened.push(this.$route.params.taskRecordIdList)
    },
  }
  await startApp({
    root: App,
    screens: { Home: { render: () => null }, SCSearch: search, SCTaskRecord },
    start: '/Home',
    config: securityCheckPackage.config,
    use: (app) => app.use(ULMUIPlugin),
  })
  ulmic.store.registerModule('safechecknew', securityCheckPackage.store!)
  ulmic.store.dispatch('safechecknew/setTenantFlag', { known: true })
  // Gives the numbers 510 to 5114, all of which contain 51. The exact match has id 15 and comes
  // last, so taking the first hit would fail the test.
  const others = Array.from({ length: 15 }, (_, at) => record(at, `51${at}`))
  await openStore().putAll(TaskRecordModel, [...others, record(15, '51')])
  ulmic.store.commit('ulmic/ULMIC_OFFLINE', true)

  const params = { type: 'meterread', userNo: '51' }
  ;(ulmic.rootView as any).ulmOpenPage({ name: 'SCSearch', params })
  await until(() => opened.length)
  // One opening, with a single id: neither a list of all hits nor a second hand-off.
  expect(opened).toEqual([[15]])
})
