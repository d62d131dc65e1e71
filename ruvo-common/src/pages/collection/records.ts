import type { CollectionRecord } from '#shared'
import { ULMBase } from '#framework'
import { Utils } from '#ui'
import { PHOTOS } from './fields'
import { keyOf, mainValue, type FieldsOf } from './panels'
import type { Answer, Panel } from './types'

interface Handing {
  /** The records that the form was built from. */
  earlier: CollectionRecord[]
  fieldsOf: FieldsOf
  /** Send the times of photos too. */
  isSaveTime?: boolean
  /** For this screen itself: photos without an address stay in the list, to be uploaded later. */
  isDraft?: boolean
}

function photosOf({ item, value }: Answer, { fieldsOf, isSaveTime, isDraft }: Handing) {
  const photos = Utils.getTemplatesData(fieldsOf(item), value, { isSaveTime })[PHOTOS]
  if (!photos?.length) return {}
  return { photoList: isDraft ? value[PHOTOS] : photos }
}

/**
 * What the form hands back: every answer, with the one that the server had before; and of those that are gone by now
 * a record without a value, or they would stay there for good.
 */
export function collectedRecords(panels: Panel[], handing: Handing): CollectionRecord[] {
  const { earlier, fieldsOf } = handing
  const left = new Map(
    earlier.map((record) => [keyOf(record.collectionId, Number(record.sortNo) || 0), record]),
  )
  const asked = new Set<string>()
  const given = panels.flatMap(({ sortNo, answers }) =>
    answers.flatMap((answer): CollectionRecord[] => {
      const { collectionId } = answer.item
      asked.add(collectionId)
      const collectionValue = mainValue(answer, fieldsOf)
      if (!collectionValue) return []
      const key = keyOf(collectionId, sortNo)
      const before = left.get(key)
      left.delete(key)
      const { collectionRecordId, parentOutId, editFlag, oldCollectionValue } = before ?? {}
      const isEdited = !ULMBase.isEmpty(oldCollectionValue) && oldCollectionValue !== collectionValue
      return [
        {
          collectionId,
          sortNo: String(sortNo),
          collectionValue,
          collectionRecordId: collectionRecordId ?? '',
          parentOutId: parentOutId ?? '',
          editFlag: isEdited || (editFlag ?? false),
          ...photosOf(answer, handing),
          oldCollectionValue: oldCollectionValue ?? '',
        },
      ]
    }),
  )
  const removed = [...left.values()]
    .filter(
      ({ collectionId, oldCollectionValue }) =>
        asked.has(collectionId) && !ULMBase.isEmpty(oldCollectionValue),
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
