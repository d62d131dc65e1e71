import { asModel, ULMBase, type ModelClass } from '#framework'

/** A copy of what was entered into some fields of a record: of lists of questions the answers alone. */
export function entriesOf(Model: ModelClass, record: object, fields: string[]) {
  const entered = Object.entries(ULMBase.pick(record, ...fields))
    .filter(([, value]) => !Array.isArray(value) || value.length)
    .map(([name, value]) => [name, value?.templatesMap ? { value: value.value } : value])
  return asModel(Model, Object.fromEntries(entered))
}
