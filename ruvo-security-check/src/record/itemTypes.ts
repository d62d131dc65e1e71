import type { ULMImageModel } from '#framework'
import type { Id } from './types'

/** What is looked for in a household, as the server describes it. Ids hold no "-". */
export interface ObjectItem {
  objectId: Id
  objectName: string
  editType: number
  subList?: { subId: Id; subName: string }[]
  sort?: number
  spreadFlag?: boolean
  searchFlag?: boolean
  readOnly?: boolean
  photoFlag?: boolean
  photoNum?: number
  hiddenDangerLevel?: Id
  hiddenDangerLevelVal?: string
  /** Ids of the ways to put it right, joined by ",". Both spellings arrive. */
  changedWay?: string
  changeWay?: string
  changeMeasure?: string
}

export interface ObjectGroup {
  objectId: Id
  objectName: string
  /** The group can be repeated: a second heater. */
  multiFlag?: boolean
  sort?: number
  childNodeList: ObjectItem[]
}

/** Templates by gas type or customer type; "0" serves those without their own. */
export type ByKind<T> = Record<string, T[]>

/** An answer to an item of a group; `sortNo` counts the group's repetitions from 0. */
export interface ProblemRecord {
  objectId: Id
  sortNo: number
  /** An option's id, several joined by "|", or a text. */
  objectValue: string
  problemId?: Id
  /** 1 open, 2 put right. */
  finishState?: Id
  nextRectDate?: string
  hiddenDangerLevel?: Id
  recordPhotoList?: ULMImageModel[]
  remark?: string
}

export interface CollectionRecord {
  collectionId: Id
  sortNo: number
  collectionValue: string
  collectionRecordId?: Id
  parentOutId?: Id
  editFlag?: boolean
  photoList?: ULMImageModel[]
  oldCollectionValue?: string
}
