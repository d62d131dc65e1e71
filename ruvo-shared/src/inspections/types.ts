import type { PreviewItem, PreviewSection } from '#ui'

type Id = string | number
type Photo = string | Record<string, any>

/** Where an answer stands: the item's group and, where a group was repeated, its number. */
interface Place {
  parentId: Id
  sortNo?: Id
  editType?: number
}

export interface FinishedProblem extends Place {
  parentProblemName: string
  objectId: Id
  objectName?: string
  descString?: string
  objectSubVal: string
  changedWayVal?: string
  nextRectDate?: string
  recordPhotoList?: Photo[]
  remark?: string
  finishStateVal?: string
}

export interface FinishedCollection extends Place {
  parentCollectionName: string
  collectionId: Id
  collectionName: string
  /** Several values are joined by "|". */
  collectionValue: string
  photoList?: Photo[]
}

/** An inspection that is over, as the server tells it: with texts in place of codes. */
export interface FinishedRecord {
  problemList?: FinishedProblem[]
  deviceCollectionRecordList?: FinishedCollection[]
  safecheckStateName?: string
  nextRectDate?: string
  gasSceneNames?: string
  coordinatorNames?: string
  photoList?: Photo[]
  remark?: string
  /** A picture's address, or "拒绝签名". */
  signature?: string
  /** 2: somebody else signed for the customer. */
  signatureType?: number
  satisfactionType?: string
  safeSatisfactionDetailReqs?: { detailMessage: string; detailLevel: Id }[]
  execTime?: string
  auditUserName?: string
  auditUserId?: Id
  auditState?: Id
  auditTime?: string
  auditRemark?: string
}

/** What a tenant wants to see, and where. */
export interface RecordView {
  /** Problems and collected answers stand together, item by item. */
  isCombined?: boolean
  /** The day until which a problem is to be put right. */
  hasRectDate?: boolean
  hasCoordinators?: boolean
  hasGasScenes?: boolean
  /** An earlier version of a record, not its last state. */
  isVersion?: boolean
}

/** Input of one `tz-preview`. */
export interface PreviewBlock {
  title: string
  icon: string
  dataSource: PreviewSection[]
}

/** A row that can be found again by the answer that it shows. */
export interface AnswerRow extends PreviewItem {
  enName?: Id
  sortNo?: Id
  editType?: number
}

export interface GroupSection extends PreviewSection {
  parentId: Id
  sortNo?: Id
  dataSource: AnswerRow[]
}
