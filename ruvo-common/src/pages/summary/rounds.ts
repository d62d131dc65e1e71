import { ulmic } from '#framework'
import type { Choice } from '#ui'
import { METER_READING, SAFECHECK } from './stats'

interface RoundList {
  url: string
  params?: () => Record<string, string>
  /** The parameter that names a round when figures are asked for. */
  name: string
  read: (row: any) => Choice & { isCurrent: boolean }
}

/** Some products are worked through in rounds, and their figures are those of one round. */
export const roundLists: Record<string, RoundList> = {
  [SAFECHECK]: {
    url: '/tolvar/app/census/getSafecheckCycleList',
    name: 'cycleId',
    read: ({ cycleId, cycleName, current }) => ({ text: cycleName, value: cycleId, isCurrent: current }),
  },
  [METER_READING]: {
    url: '/tolvar/app/census/getMeterReadPeriodList',
    params: () => ({ sysUserId: ulmic.store.state.tolvar.userInfo.sysUserId }),
    name: 'period',
    read: ({ period, isDefault }) => ({ text: period, value: period, isCurrent: isDefault }),
  },
}

export interface Round {
  options: Choice[]
  selected: Choice['value']
}
