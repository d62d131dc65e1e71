import { toPlain, ULMBase } from '../base'
import type { ModelClass } from './model'
import { openStore, type Store } from './store'

/**
 * A copy of a record as one of another model, such as a downloaded row as a draft. What the database has written
 * beside the row's own fields describes its old model, and stays behind.
 */
export function asModel<M extends ModelClass>(Model: M, record: object) {
  const marks = Object.keys(Model.serializeDescription())
  return new Model(ULMBase.omit(toPlain({ ...record }), ...marks)) as InstanceType<M>
}

/** Times as numbers, since `compare` sees no difference between two of them. */
function withTimesAsNumbers(value: any): any {
  if (value instanceof Date) return value.getTime()
  if (Array.isArray(value)) return value.map(withTimesAsNumbers)
  if (!ULMBase.isObject(value) || value instanceof Blob) return value
  return Object.fromEntries(Object.entries(value).map(([key, entry]) => [key, withTimesAsNumbers(entry)]))
}

/**
 * Whether a record holds the same entries as another, by its model's compare keys: also when one of them has an
 * answer more, which `compare` alone does not see. That one of them was kept is no entry.
 */
export function sameDraft(Model: ModelClass, a: object, b: object) {
  const entriesOf = (record: object) => ULMBase.omit(withTimesAsNumbers(asModel(Model, record)), 'isCache')
  const [one, other] = [a, b].map(entriesOf)
  return Model.compare(one, other) && Model.compare(other, one)
}

/**
 * Writes a record as its draft, whatever was there, and answers it; a device that is full, for instance, makes it
 * fail. For the steps of a chain: after each of them the draft must be fit for another try.
 */
export async function writeDraft<M extends ModelClass>(Model: M, record: object, store: Store = openStore()) {
  const draft = Object.assign(asModel(Model, record), { isCache: true })
  await store.put(draft)
  return draft as InstanceType<M>
}

/** Deletes the draft of a record, if there is one. */
export const deleteDraft = (Model: ModelClass, record: object, store: Store = openStore()) =>
  store.delete(asModel(Model, record))

interface Keeping<M extends ModelClass> {
  model: M
  /** The record as it is on screen. */
  record: object
  /** The record as it came from the server, in the same shape. */
  origin: object
  /** The draft as last read or written, if there is one. */
  last?: InstanceType<M>
  /** Something is new that the model's compare keys don't count: a draft is written even when it equals the last. */
  isNew?: boolean
  /** Whether the record equals the server's, where its compare keys can't tell. */
  isUntouched?: boolean
  /** Adds what only the stored draft is to carry, such as the time of writing. */
  stamp?: (draft: InstanceType<M>) => void
  store?: Store
}

/**
 * Keeps what the user has entered: a record that equals the server's needs no draft, one that equals its draft
 * no new one. Answers the draft that is now on the device, if any, and fails when the device does not take it.
 * For records that the user may edit; the draft of any other is none of the screen's business.
 */
export async function keepDraft<M extends ModelClass>({ model, origin, last, stamp, ...given }: Keeping<M>) {
  const { store = openStore(), isNew } = given
  const draft = asModel(model, given.record)
  if (given.isUntouched ?? sameDraft(model, draft, origin)) {
    if (last) await deleteDraft(model, last, store)
    return undefined
  }
  // Lists show whether a draft is complete, and that may change by itself.
  if (!isNew && last && last.isValidate === draft.isValidate && sameDraft(model, draft, last)) return last
  stamp?.(draft)
  return writeDraft(model, draft, store)
}
