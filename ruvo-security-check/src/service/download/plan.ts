/*
 * Brings a plan's households to the device by walking down from estates to buildings to units, as
 * deep as the flags of each level say, and then fetches the reference data. The same `Round` goes
 * down unchanged, while the `Place` gains a field at each level until `downloadHouseholds` asks
 * for the rows. `part` wraps the levels: a failure is logged where it happens and thrown on with
 * the text of the level around it, so the outermost text is what reaches the caller.
 */
import { DownloadFailure, downloadPages, openStore } from '#framework'
import { flagOn, type TenantFlagMap } from '#ui'
import { TaskRecordModel } from '../../models'
import { positionOf } from '../../models/fields'
import type { Building, HousingEstate, Plan, StateCount, Unit } from '../../record/types'
import { planKind, sortOf } from '../planKind'
import { call } from '../server'
import { part } from './levels'
import { downloadReference } from './reference'

const URL = '/safecheck/mobile'
const RECORD_TIME_OUT = 50_000

/**
 * How far down the walk has come: a level that was not reached is left out here and sent as empty
 * text. The estate's name is used in failure texts only, not in requests.
 */
interface Place {
  housingEstateId?: unknown
  housingEstateName?: string
  buildingNo?: string
  unitNo?: string
}

interface Round {
  plan: Plan
  size: number
  sortType: string
  onPage: () => void
}

/** Households done before the download are searched for in the plan's own order, too. */
async function placeDone({ planType }: Plan, rows: { taskRecordId: unknown }[]) {
  // The position field depends on the plan's type. A stored row that lacks it takes over its
  // `doneIndex`: with a `doneIndex` of 7, its position becomes 7.
  const position = positionOf(planType)
  const store = openStore()
  const stored = await Promise.all(
    rows.map(({ taskRecordId }) => store.get<Record<string, any>>(new TaskRecordModel({ taskRecordId }))),
  )
  // Rows the store does not have are dropped, and those that already have a position keep it, so a
  // second run changes nothing for them.
  const unplaced = stored.filter((row) => row && row[position] === undefined)
  await store.putAll(
    TaskRecordModel,
    unplaced.map((row) => ({ ...row, [position]: row!.doneIndex })),
  )
}

/** The households of one place: those to be done in the order that was chosen, then the others by their state. */
async function downloadHouseholds({ plan, size, sortType, onPage }: Round, place: Place) {
  const { planId, planName, planType } = plan
  const { housingEstateId = '', housingEstateName, buildingNo = '', unitNo = '' } = place
  const where = [planName, planId, housingEstateName, housingEstateId, buildingNo, unitNo]
  const asked = { planId, housingEstateId, buildingNo, unitNo }
  const pages = { size, onPage, timeout: RECORD_TIME_OUT }

  // Only the households still to be done follow `sortType`; the chosen order plays no part in the
  // requests for the finished ones below.
  await part(where, '未执行', () =>
    downloadPages({
      ...pages,
      url: `${URL}/record/page`,
      params: { ...asked, unFinished: 1, ...planKind(planType), ...sortOf(sortType) },
    }),
  )
  await part(where, '已执行分类', async () => {
    const path = 'record/getSafecheckStateExecCount'
    const { result } = await call<StateCount[] | null>(path, asked, { force: true, mustKeep: true })
    // Each state is paged on its own, one after the other, with its name and code in the failure
    // text. No answer, or an empty one, means that nothing is fetched here.
    for (const { safecheckState, safecheckStateName } of result ?? []) {
      await part([...where, safecheckStateName, safecheckState], '已执行', () =>
        downloadPages({
          ...pages,
          url: `${URL}/record/pageBySafecheckState`,
          params: { ...asked, safecheckState, finished: 1 },
          // `placeDone` reads the rows back from the store and skips what it does not find, so it
          // counts on the page being stored by the time this runs.
          onRows: (rows) => placeDone(plan, rows),
        }),
      )
    }
  })
}

/** Places come one at a time, each with all that lies in it. */
const downloadPlaces = <T>(path: string, params: object, enter: (place: T) => Promise<unknown>) =>
  downloadPages<T>({ url: `${URL}/${path}`, params, size: 1, onRows: ([place]) => place && enter(place) })

async function downloadBuilding(round: Round, place: Place, { unitFlag, buildingNo }: Building) {
  // Without units the households are asked for by estate and building, with `unitNo` empty.
  if (!unitFlag) return downloadHouseholds(round, { ...place, buildingNo })
  const { planId, planName } = round.plan
  const { housingEstateId, housingEstateName } = place
  return part([planName, planId, housingEstateName, housingEstateId, buildingNo], '单元', () =>
    downloadPlaces<Unit>(
      'getPlanHousingEstateUnitList',
      { planId, housingEstateId, buildingNo },
      ({ unitNo }) => downloadHouseholds(round, { ...place, buildingNo, unitNo }),
    ),
  )
}

async function downloadEstate(
  round: Round,
  { buildingFlag, housingEstateId, housingEstateName }: HousingEstate,
) {
  const place = { housingEstateId, housingEstateName }
  // Without buildings the walk ends here, and one request covers the households of the whole
  // estate.
  if (!buildingFlag) return downloadHouseholds(round, place)
  const { planId, planName } = round.plan
  return part([planName, planId, housingEstateName, housingEstateId], '楼栋', () =>
    downloadPlaces<Building>('getPlanHousingEstateBuildingList', { planId, housingEstateId }, (building) =>
      downloadBuilding(round, place, building),
    ),
  )
}

/** Where not even the estates could be counted, the user reads whether the server has said no. */
const estatesFailed = (failure: unknown) =>
  failure instanceof DownloadFailure && failure.step === 'count'
    ? `小区下载失败（获取总数）（${failure.response ? '网络' : '无网'}）`
    : '小区下载失败(下载队列)（总）'

/** Takes a plan to the device with all that its forms need. `onPage` runs before each page of households. */
export async function downloadPlan(flags: TenantFlagMap, plan: Plan, sortType: string, onPage: () => void) {
  // The size holds for pages of households only; `downloadPlaces` always asks for one place per
  // page.
  const round = { plan, size: flagOn(flags, 'getDataFromPre') ? 20 : 100, sortType, onPage }
  const { planId, planName } = plan
  // A plan without estates starts with an empty place, so its households are asked for by `planId`
  // alone, the other three fields being empty.
  if (plan.housingEstateFlag) {
    const failed = () => '下载失败(非居下载队列)（总）'
    await part([planName, planId], '', () => downloadHouseholds(round, {}), failed)
  } else {
    const url = 'getPlanHousingEstateList'
    const enter = (estate: HousingEstate) => downloadEstate(round, estate)
    await part([planName, planId], '小区', () => downloadPlaces(url, { planId }, enter), estatesFailed)
  }
  // Reached only when all households have arrived. It runs outside `part`, so its failures keep
  // their own texts.
  await downloadReference(flags)
}
