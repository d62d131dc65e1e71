import type { TemplateValue } from '#ui'

/** A group of questions, as the server describes it. */
export interface CollectionGroup {
  collectionId: string
  collectionName: string
  /** It can be answered several times, for example once a device. */
  multiFlag?: boolean
  childNodeList: CollectionItem[]
}

export interface CollectionItem {
  collectionId: string
  collectionName: string
  /** The kind of input: `fields.ts` knows them. */
  editType: number
  /** The choices are shown in place. */
  spreadFlag?: boolean
  searchFlag?: boolean
  defaultVal?: string
  subList?: { subName: string; subId: string }[]
  readOnly?: boolean
  required?: boolean
  photoFlag?: boolean
  /** The least number of photos. */
  photoNum?: number
  /** Answer to the questions of the group, joined by ",", that it takes away; the empty key stands for none. */
  hiddenRelatedCollectIds?: Record<string, string> | null
}

/** One question in one panel. */
export interface Answer {
  item: CollectionItem
  value: TemplateValue
  /** Another answer has taken the question away. */
  isHidden: boolean
}

/** A group, or one more copy of it. */
export interface Panel {
  name: string
  groupId: string
  title: string
  sortNo: number
  isRepeatable: boolean
  answers: Answer[]
}
