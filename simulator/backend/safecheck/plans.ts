/*
 * Serves inspection plans and the estates, buildings and units below them, with counts of finished
 * visits. Nothing is stored as a total: rowsOf picks the visits of a place, counts adds them up,
 * and places or listed attach the result, so progress follows the visits at each request. Visits
 * that were given up count nowhere. Handing a plan over changes the shared plan itself.
 */
import type { Building, HousingEstate, Plan, Unit } from '../../../ruvo-security-check/src/record/types.ts'
import { page } from '../pages.ts'
import { day } from '../time.ts'
import type { SimServer } from '../types.ts'
import { OLD_PLAN, OLDEST_PLAN, PLAN, visitsOf } from './inspections.ts'

/**
 * A plan without a planType counts as not sampled. task/page gives out sampling plans only when
 * planType 20 is asked for, and the others only when it isn't.
 */
const SAMPLING = 20
/**
 * As dataRange this keeps plans begun in the last 365 days: OLD_PLAN, begun 130 days ago, stays,
 * and OLDEST_PLAN, begun 500 days ago, drops out.
 */
const LAST_YEAR = '1'
/**
 * Must name the plans below whose planType is SAMPLING. The search in lists.ts relies on it,
 * because a visit carries only its planId.
 */
export const SAMPLING_PLANS = ['PL3']

interface PlanOf extends Pick<
  Plan,
  'planName' | 'execBeginDate' | 'taskExpirationTime' | 'housingEstateFlag'
> {
  planId: string
  planType?: number
  sysUserId: string
}

const plans = (): PlanOf[] => [
  {
    planId: PLAN,
    planName: '明湖苑年度安检',
    execBeginDate: day(-12),
    taskExpirationTime: day(18),
    sysUserId: '8001,8006',
  },
  {
    planId: 'PL2',
    planName: '东篱小区平房安检',
    execBeginDate: day(-5),
    housingEstateFlag: true,
    sysUserId: '8001',
  },
  {
    planId: 'PL3',
    planName: '工商户抽样安检',
    planType: SAMPLING,
    execBeginDate: day(-2),
    taskExpirationTime: day(28),
    sysUserId: '8001,8003',
  },
  {
    planId: OLD_PLAN,
    planName: '东篱小区灶具专项检查',
    execBeginDate: day(-130),
    taskExpirationTime: day(-100),
    sysUserId: '8001',
  },
  {
    planId: OLDEST_PLAN,
    planName: '东篱小区上年度安检',
    execBeginDate: day(-500),
    taskExpirationTime: day(-470),
    sysUserId: '8001',
  },
]

/** Plans with their places, and how much of each is done. */
export const server: SimServer = (world) => {
  const visits = visitsOf(world)
  const all = world.share(plans)

  // Only an undefined param is left out of the comparison. An empty string is a value to be
  // matched, unlike in the filter of lists.ts.
  const rowsOf = (params: Record<string, any>) =>
    visits.all
      .filter(({ isAbandoned }) => !isAbandoned)
      .map(visits.row)
      .filter((row) =>
        (['planId', 'housingEstateId', 'buildingNo'] as const).every(
          (key) => params[key] === undefined || String(row[key]) === params[key],
        ),
      )
  const counts = (rows: { finished: number }[]) => ({
    executedCount: rows.filter(({ finished }) => finished).length,
    recordTotal: rows.length,
  })

  // Groups the rows by one level of the address, in the order in which the names first appear. The
  // caller picks the row type with T, which is only asserted and not checked.
  function places<T>(params: Record<string, any>, key: 'housingEstateId' | 'buildingNo' | 'unitNo') {
    const rows = rowsOf(params)
    return [...new Set(rows.map((row) => row[key]))].map((name) => {
      const own = rows.filter((row) => row[key] === name)
      // Levels below the grouped one come from the first visit: an estate's entry carries the
      // building and unit of that visit.
      const { planId, housingEstateId, buildingNo, unitNo } = own[0]
      const place = {
        planId,
        housingEstateId,
        buildingNo,
        unitNo,
        execBeginDate: all.find((plan) => plan.planId === planId)?.execBeginDate,
        ...counts(own),
      }
      // Tells whether there is a level below to open: an estate is divided once one of its visits
      // has a building, a building once one has a unit.
      const isDivided =
        key === 'housingEstateId' ? own.some((row) => row.buildingNo) : own.some((row) => row.unitNo)
      return {
        ...place,
        ...(key === 'housingEstateId' ? { buildingFlag: isDivided } : { unitFlag: isDivided }),
      } as T
    })
  }

  const listed = () =>
    all.map((plan) => {
      // A plan is finished when all its visits are: 12 of 12 gives 1, 11 of 12 gives 0. One
      // without visits stays at 0, since 0 of 0 would otherwise count as complete.
      const { executedCount, recordTotal } = counts(rowsOf({ planId: plan.planId }))
      return {
        ...plan,
        executedCount,
        recordTotal,
        finished: Number(recordTotal > 0 && executedCount === recordTotal),
      }
    })

  return {
    '/safecheck/mobile/task/page': ({ params }) =>
      page(
        listed().filter(
          ({ finished, planType, planName, execBeginDate, taskExpirationTime = '' }) =>
            String(finished) === params.finished &&
            (params.dataRange !== LAST_YEAR || execBeginDate >= day(-365)) &&
            (planType === SAMPLING) === (Number(params.planType) === SAMPLING) &&
            planName.includes(params.planName ?? '') &&
            (!params.taskExpirationStartTime ||
              (taskExpirationTime >= params.taskExpirationStartTime &&
                taskExpirationTime <= params.taskExpirationEndTime)),
        ),
        params,
      ),
    '/safecheck/mobile/task/detail': ({ params }) =>
      listed().find(({ planId }) => planId === params.planId) ?? '',
    '/safecheck/mobile/plan/turnSysUser': ({ params }) => {
      for (const planId of params.planIds.split(',')) {
        const plan = all.find((one) => one.planId === planId)
        // Replaces all inspectors of the plan at once; ids that belong to no plan are skipped.
        if (plan) plan.sysUserId = params.turnSysUserId
      }
      return null
    },

    '/safecheck/mobile/getPlanHousingEstateList': ({
      params: { planId, housingEstateName = '', ...params },
    }) => {
      // Rows of visits lack the estate's name and area, so both are taken from the customer of the
      // first visit found there, whichever plan it belongs to. The name filter has to come after
      // that.
      const rows = places<HousingEstate>({ planId }, 'housingEstateId').map((row) => {
        const { housingEstateName: name, areasId } = visits.customerOf(
          visits.all.find((visit) => visits.row(visit).housingEstateId === row.housingEstateId)!,
        )
        return { ...row, housingEstateName: name, areasId }
      })
      return page(
        rows.filter(({ housingEstateName: name }) => name.includes(housingEstateName)),
        params,
      )
    },
    '/safecheck/mobile/getPlanHousingEstateBuildingList': ({
      params: { planId, housingEstateId, ...params },
    }) => page(places<Building>({ planId, housingEstateId }, 'buildingNo'), params),
    '/safecheck/mobile/getPlanHousingEstateUnitList': ({
      params: { planId, housingEstateId, buildingNo, ...params },
    }) => page(places<Unit>({ planId, housingEstateId, buildingNo }, 'unitNo'), params),
  }
}
