import { openStore, ULMDataDao, ULMDataModel, type Attempt } from '#framework'
import type { SubTaskCache } from '../record/types'

/** An order as a technician has left it, not sent yet: the whole form value, the order's own fields with it. */
export class WorkorderCacheModel extends ULMDataModel {
  declare id: string | number
  /** Who wrote it last: colleagues who share a phone keep theirs. */
  declare sysUserId?: string
  /** Put aside with its order, until that is listed again. */
  declare isSuspended?: boolean
  /** Its end on the server, while that has not answered. */
  declare attempt?: Attempt
  declare operateOfflineData?: SubTaskCache
  declare offlineTagIds?: string
  declare offlineTags?: string
  declare manualTimeFlag?: boolean
  declare manualStartTime?: string
  declare costTimes?: number
  declare startTime?: string
  declare collectionInfo?: unknown[]
  declare updateTime?: string

  static override getStoreName() {
    return 'WorkorderCacheModel'
  }
}

const drafts = new ULMDataDao('cloudworkorder', 'workorder')

/** The drafts of everybody who uses this device; a logout leaves them alone. */
export const draftStore = () => openStore(drafts)
