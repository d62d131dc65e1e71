import { tellFailure } from '#framework'
import { putLaunchValues } from './handOver'
import { resultOf } from './questions'

type Right =
  'hideAlbumSelection' | 'showCreatTask' | 'showCreatEvent' | 'showTips' | 'hideCareDetail' | 'hideCareForm'

/** What the user may do and see; handed on as the launch value `jurisdiction`. */
export type Rights = Partial<Record<Right, boolean>>

export const jurisdiction = () => resultOf<Rights>('/app/getJurisdiction')

/** Asks what the user may do. Without an answer the last one holds: a lost request must not lift a ban. */
export async function renewRights() {
  const rights = await jurisdiction().catch(tellFailure)
  if (rights) await putLaunchValues({ jurisdiction: rights })
}

/** A launch value that was never written reads as the empty text. */
export const jurisdictionFlag = (rights: Rights | '' | undefined, right: Right) =>
  !!rights && rights[right] === true
