/*
 * Times how long the household list waits for a page from the local store, at the start and at the
 * end of a plan of 2,000. It fills the store, switches the app to offline and then sends the
 * list's own request, so the path measured is the one that the list takes.
 */
import { askServer, openStore, ulmic } from '#framework'
import { startApp } from '#testing'
import { securityCheckPackage } from '../../ruvo-security-check'
import { TaskRecordModel } from '../../ruvo-security-check/src/models'
import { ORDINARY } from '../../ruvo-security-check/src/models/fields'
import { openParams } from '../../ruvo-security-check/src/pages/taskRecordList/requests'
import { timeInTurns, type BenchCase } from '../figure'

const HOUSEHOLDS = 2000
const PAGE = 20
const place = { planId: 'P1', housingEstateId: 'E1', buildingNo: '3' }

/**
 * The record's id equals its place in the list, which lets openPage recognise the right page by
 * its first row.
 */
const households = Array.from({ length: HOUSEHOLDS }, (_, at) => ({
  ...place,
  taskRecordId: at,
  unFinished: 1,
  userNo: `U${at}`,
  userName: `张三${at}`,
  addressDesc: `明湖苑3栋${at}`,
  [ORDINARY]: at,
}))

/** The page of the list that begins at a household, as the list itself asks for it. */
async function openPage(startNum: number) {
  const { result } = await askServer<{ taskRecordId: number }[]>({
    url: '/safecheck/mobile/record/page',
    params: { ...openParams(place), startNum, pageSize: PAGE },
    prefixName: 'safechecknew',
  })
  // Checks both length and first row, so that a wrong page can't pass as a fast one.
  if (result.length !== PAGE || result[0].taskRecordId !== startNum) throw new Error(`no page at ${startNum}`)
}

/** Who scrolls through a downloaded plan waits for its last page no longer than for its first. */
export default (async () => {
  await startApp({ screens: { Home: { render: () => null } }, config: securityCheckPackage.config })
  await openStore().putAll(TaskRecordModel, households)
  // Comes after the rows are stored, so that the requests below find them.
  ulmic.store.commit('ulmic/ULMIC_OFFLINE', true)

  // Both sides take turns through five pages: the yardstick begins at 0, 20, 40, 60 and 80, the
  // other at 1980, 1960, 1940, 1920 and 1900.
  const [yardstick, ours] = await timeInTurns(
    100,
    (round) => openPage((round % 5) * PAGE),
    (round) => openPage(HOUSEHOLDS - ((round % 5) + 1) * PAGE),
  )
  return [
    {
      what: 'a page of 2,000 households without a network, at the end of the plan',
      unit: 'ms',
      ours,
      yardstick,
      maxRatio: 1.2,
    },
  ]
}) satisfies BenchCase
