import type { PageTarget } from '#framework'
import type { Way } from './ways'

/** What can open over the record; back closes the last one that was opened. */
export type PopupName =
  | 'problem'
  | 'collection'
  | 'proAndColl'
  | 'previews'
  | 'history'
  | 'lastInfo'
  | 'lastInfo2'
  | 'userInfo'
  | 'meterCalculator'
  | 'stuffList'
  | 'stuffDetail'
  | 'turnHDanger'
  | 'uploadOther'
  | 'signingCode'
  | 'tags'
  | 'pullBlack'

/** What actions for a household ask of the screen that shows it. */
export interface RecordScreen {
  openPopup(name: PopupName): void
  /** Keeps the draft first; the record comes back as it was left. */
  leaveFor(way: Way | undefined): Promise<unknown>
  sendOnce(run: () => Promise<(() => void) | void>): Promise<void>
  ulmOpenPage(page: PageTarget): void
  ulmBackPage(): void
  /** Loads the household anew, as if nobody had worked for it. */
  turnTo(): void
  /** Whether the record could go out; shows what it lacks. */
  isComplete(): boolean
  /** Looks at the meters' balances again; nothing while nobody has opened them. */
  balanceRefresh(): (() => void) | undefined
}
