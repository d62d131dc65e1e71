/*
 * Turns the answers of a visit into flat rows, each under a collection id and a sort number.
 * `collectionRows` reads the combined list if the record has one, otherwise the device list, and
 * hands each answer to the builder that fits its entry. The builders compare with `original`, the
 * values the server gave, found under id and sort number joined. Keys of `original` that no row
 * has used then follow as rows with an empty value.
 */
import { ULMBase } from '#framework'
import { joinKey, splitKey } from '#shared'
import type { WorkingRecord } from '../../record/workingRecord'
import { answersOf, splitChoice, type Answer } from './answers'

/**
 * In the combined list an entry that is no wrapped form needs one of these two types, as a number,
 * to yield a row here.
 */
const DEVICE = 2
const BOTH = 3
/**
 * A field's position stands beside it in the same values, under the field's name plus this ending.
 */
const POSITION = '_lnglat'

type Row = Record<string, any>
type Original = Record<string, string>

/**
 * `editFlag` is true only if the server held a value under this key and its text differs: '5'
 * against 5 is no edit, and a key that is new there gives false with an empty old value.
 */
function rowOf({ key, id, sortNo, rest, held }: Answer, collectionValue: any, original: Original): Row {
  // The photos go out as `photoList`, so they are taken from the rest first and don't travel under
  // both names.
  const { recordPhotoList, ...others } = rest
  return {
    ...others,
    collectionId: id,
    sortNo,
    collectionValue,
    collectionRecordId: held.collectionRecordId ?? '',
    parentOutId: held.parentOutId ?? '',
    editFlag: key in original && String(original[key] ?? '') !== String(collectionValue),
    photoList: recordPhotoList,
    oldCollectionValue: original[key] ?? '',
  }
}

/** A group that is one form: each of its fields is a collection of its own. */
function wrappedRows({ entry, sortNo, main, id, rest }: Answer, original: Original): Row[] {
  // The main answer joins the other fields under its own id; an empty one is left out, so no blank
  // field arises.
  const values: Row = main === '' ? rest : { ...rest, [id]: main }
  // Positions make no rows of their own, as they are appended to their field's value below. A
  // field without an answer makes none either, so `collectionRows` clears it if the server holds
  // one.
  const answered = Object.entries(values).filter(
    ([name, value]) => !name.includes(POSITION) && !ULMBase.isEmpty(value),
  )
  return answered.map(([name, value]) => {
    const key = joinKey(name, sortNo)
    // A value 'A' with the position '120,30' goes out as 'A;120,30'; without a position it stays
    // as it is.
    const position = values[`${name}${POSITION}`]
    return {
      collectionId: name,
      sortNo,
      collectionValue: position ? `${value};${position}` : value,
      collectionRecordId: entry.collectionRecordIdObjs?.[key] ?? '',
      parentOutId: '',
      editFlag: false,
      oldCollectionValue: original[key] ?? '',
    }
  })
}

/**
 * An entry for devices alone sends its whole answer. One for both sends only the device part of
 * the choice, and nothing if the choice has no such part.
 */
function combinedRow(answer: Answer, original: Original): Row[] {
  const { _templateType } = answer.entry
  if (_templateType === DEVICE) return [rowOf(answer, answer.main, original)]
  const { danger, device } = splitChoice(answer)
  if (_templateType !== BOTH || !device) return []
  const row = rowOf(answer, device, original)
  // The photos of a choice that is a danger too go out with the danger.
  if (danger) delete row.photoList
  return [row]
}

/** What was written down about the devices; what the server holds and nobody answers any more is cleared there. */
export function collectionRows(record: WorkingRecord): Row[] {
  const model = record.proAndCollList ?? record.deviceCollectionRecordList
  const original = model?.original ?? {}
  // Wrapped forms come before the test for an empty main answer, since their other fields may be
  // filled while it is empty.
  const rows = answersOf(model).flatMap((answer) => {
    if (answer.entry.isWrap) return wrappedRows(answer, original)
    if (answer.main === '') return []
    return record.proAndCollList ? combinedRow(answer, original) : [rowOf(answer, answer.main, original)]
  })
  // The keys come from the rows and not from the answers: an answer that yielded no row counts as
  // unanswered, and its old value is cleared.
  const sent = new Set(rows.map(({ collectionId, sortNo }) => joinKey(collectionId, sortNo)))
  const cleared = Object.entries(original).filter(([key]) => !sent.has(key))
  return [
    ...rows,
    ...cleared.map(([key, oldCollectionValue]) => {
      const { id, sortNo } = splitKey(key)
      return { collectionId: id, sortNo, collectionValue: '', oldCollectionValue }
    }),
  ]
}
