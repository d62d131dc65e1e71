import {
  answerField,
  anyAnswer,
  PHOTOS,
  photosField,
  questionNode,
  showWhile,
  type CollectionItem,
} from '#shared'
import type { TemplateField } from '#ui'

/** What a visit asks of the questions beyond their template. */
export interface VisitRules {
  requiredIds: string[]
  /** Where photos may come from. */
  origin: string[]
  /** Goes with each photo: the mark on it. */
  photoData?: Record<string, any>
}

/** The question itself and, where it wants them, its photos, which show once there is an answer. */
export function itemFields(item: CollectionItem, { requiredIds, origin, photoData }: VisitRules) {
  const node = questionNode(item)
  const main: TemplateField = {
    ...answerField(node),
    defaultValue: item.defaultVal ?? '',
    required: Number(item.required || requiredIds.includes(String(item.collectionId))),
  }
  if (!item.photoFlag) return [main]
  main.relationList = [showWhile(anyAnswer(node), [PHOTOS])]
  return [main, photosField(node, { fieldLength: 3, origin, save: false, otherData: photoData })]
}
