import type { ULMImageModel } from '#framework'
import type { TemplateField, TemplateValue } from '#ui'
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

/** What is written down about a household's devices. */
export interface CollectionItem {
  collectionId: Id
  collectionName: string
  parentId: Id
  editType: number
  subList?: { subId: Id; subName: string }[]
  sort?: number
  required?: boolean
  /** By an answer of this item: ids of the items that it hides, joined by ",". */
  hiddenRelatedCollectIds?: Record<string, string>
  editRules?: string
  defaultVal?: string
  spreadFlag?: boolean
  searchFlag?: boolean
  readOnly?: boolean
  photoFlag?: boolean
  photoNum?: number
}

export interface CollectionGroup {
  collectionId: Id
  collectionName: string
  /** 1: the whole group is one form. */
  collectionType?: number
  multiFlag?: boolean
  sort?: number
  childNodeList: CollectionItem[]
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

/** An item of a record's form: its fields, the first of which holds the answer itself. */
export interface ItemEntry {
  key: Id
  title: string
  dataSource: TemplateField[]
  defaultCollapse?: boolean
  /** By an answer of this item: ids of the items that it hides, joined by ",". */
  hiddenRelatedCollectIds?: Record<string, string>
  /** Of a list that holds both kinds: 1 a danger, 2 a device, 3 both. */
  _templateType?: number
  multiFlag?: boolean
  /** The whole group is one form: each field is an item of its own. */
  isWrap?: boolean
  /** Ids of the stored rows of such a form, by answer key of the field. */
  collectionRecordIdObjs?: Record<string, Id>
}

/** One of a group's repetitions, as the editors draw it. */
export interface GroupInstance {
  title: string
  key: Id
  sortNo: number
  multiFlag?: boolean
  isWrap?: boolean
  /** 0 can be edited, 2 is only shown. */
  editFlag?: number
  dataSourceObjs: ItemEntry[]
}

/** The answers of a record while it is worked on, by answer key: an item's id, "-" and the number of the repetition. */
export interface RecordItemModel {
  value: Record<string, TemplateValue>
  templatesMap: Record<string, ItemEntry>
  parentGroupList: GroupInstance[]
  /** What the server holds, by answer key. A submit only reads it: a second try must send the same. */
  original?: Record<string, string>
}
