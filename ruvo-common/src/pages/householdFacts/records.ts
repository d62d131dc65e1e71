import { ULMBase } from '#framework'
import {
  joinKey,
  mainAnswer,
  PHOTOS,
  type CollectionRecord,
  type ItemEntry,
  type RecordItemModel,
} from '#shared'
import { Utils, type TemplateValue } from '#ui'
import { keyOf } from './form'

interface Handing {
  /** The records that the form was built from. */
  earlier: CollectionRecord[]
  /** Send the times of photos too. */
  isSaveTime?: boolean
  /** For this screen itself: photos without an address stay in the list, to be uploaded later. */
  isDraft?: boolean
}

function photosOf({ dataSource }: ItemEntry, answer: TemplateValue, { isSaveTime, isDraft }: Handing) {
  const photos = Utils.getTemplatesData(dataSource, answer, { isSaveTime })[PHOTOS]
  if (!photos?.length) return {}
  return { photoList: isDraft ? answer[PHOTOS] : photos }
}

/**
 * What the form hands back: every answer, with the one that the server had before; and of those that are gone by now
 * a record without a value, or they would stay there for good.
 */
export function collectedRecords(model: RecordItemModel, handing: Handing): CollectionRecord[] {
  const left = new Map(handing.earlier.map((record) => [keyOf(record), record]))
  const given = model.parentGroupList.flatMap(({ sortNo, dataSourceObjs }) =>
    dataSourceObjs.flatMap((entry): CollectionRecord[] => {
      const key = joinKey(entry.key, sortNo)
      const answer = mainAnswer(entry, model.value[key])
      if (ULMBase.isEmpty(answer)) return []
      const collectionValue = String(answer)
      const before = left.get(key)
      left.delete(key)
      const { collectionRecordId, parentOutId, editFlag, oldCollectionValue } = before ?? {}
      const isEdited = !ULMBase.isEmpty(oldCollectionValue) && oldCollectionValue !== collectionValue
      return [
        {
          collectionId: String(entry.key),
          sortNo: String(sortNo),
          collectionValue,
          collectionRecordId: collectionRecordId ?? '',
          parentOutId: parentOutId ?? '',
          editFlag: isEdited || (editFlag ?? false),
          ...photosOf(entry, model.value[key], handing),
          oldCollectionValue: oldCollectionValue ?? '',
        },
      ]
    }),
  )
  const removed = [...left.values()]
    .filter(
      ({ collectionId, oldCollectionValue }) =>
        model.templatesMap[collectionId] && !ULMBase.isEmpty(oldCollectionValue),
    )
    .map(({ collectionId, sortNo, collectionRecordId, oldCollectionValue }) => ({
      collectionId,
      sortNo: String(Number(sortNo) || 0),
      collectionValue: '',
      collectionRecordId: collectionRecordId ?? '',
      oldCollectionValue,
    }))
  return [...given, ...removed]
}
