import type { TemplateField, TemplateValue } from '#ui'

/** Ids come as numbers or texts, and hold no "-". */
export type Id = string | number

/** A question, as the servers describe it. */
export interface CollectionItem {
  collectionId: Id
  collectionName: string
  parentId?: Id
  /** The kind of input: `fields.ts` knows them. */
  editType: number
  editRules?: string
  subList?: { subId: Id; subName: string }[]
  /** The choices are shown in place. */
  spreadFlag?: boolean
  searchFlag?: boolean
  defaultVal?: string
  readOnly?: boolean
  required?: boolean
  photoFlag?: boolean
  /** The least number of photos. */
  photoNum?: number
  sort?: number
  /** By an answer: ids of the questions of its group that it takes away, joined by ",". The empty key stands for none. */
  hiddenRelatedCollectIds?: Record<string, string> | null
}

export interface CollectionGroup {
  collectionId: Id
  collectionName: string
  /** 1: the whole group is one form. */
  collectionType?: number
  /** It can be answered several times, for example once a device. */
  multiFlag?: boolean
  sort?: number
  childNodeList: CollectionItem[]
}

/** A stored answer; `sortNo` counts the group's repetitions from 0, several values are joined by "|". */
export interface StoredAnswer {
  collectionId: Id
  sortNo?: Id
  collectionValue?: string
  photoList?: object[]
}

/** A question of a form: its fields, the first of which holds the answer itself. */
export interface ItemEntry {
  key: Id
  title: string
  dataSource: TemplateField[]
  defaultCollapse?: boolean
  hiddenRelatedCollectIds?: Record<string, string>
  /** Whether repetitions ask it too, where a group has questions that they don't. */
  multiFlag?: boolean
  /** The whole group is one form: each field is a question of its own. */
  isWrap?: boolean
  /** Ids of the stored rows of such a form, by answer key of the field. */
  collectionRecordIdObjs?: Record<string, Id>
  /** A product's own mark, where it asks for several kinds of things in one list. */
  _templateType?: number
}

/** One of a group's repetitions, as a section shows it. */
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

/**
 * A form of questions with its answers, by answer key: a question's id, "-" and the number of the repetition. Drafts on
 * the phones have this shape.
 */
export interface RecordItemModel {
  value: Record<string, TemplateValue>
  templatesMap: Record<string, ItemEntry>
  parentGroupList: GroupInstance[]
  /** What the server holds, by answer key. A submit only reads it: a second try must send the same. */
  original?: Record<string, string>
}
