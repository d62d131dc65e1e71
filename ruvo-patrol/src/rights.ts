import { ask } from './ask'

type Right =
  'hideAlbumSelection' | 'showCreatTask' | 'showCreatEvent' | 'showTips' | 'hideCareDetail' | 'hideCareForm'

/** What the user may do and see; handed on as the launch value `jurisdiction`. */
export type Rights = Partial<Record<Right, boolean>>

export const jurisdiction = () => ask<Rights>('/app/getJurisdiction', {}, {})

/** A launch value that was never written reads as the empty text. */
export const jurisdictionFlag = (rights: Rights | '' | undefined, right: Right) =>
  !!rights && rights[right] === true
