import { ULMBase } from '../base'
import type { ComputedKeyPart, KeyPart, ModelDescription } from '../types'

/** A stored or storable record: its fields and the description of its model. */
export type Row = Record<string, any> & ModelDescription

type Compute = (row: Record<string, any>) => unknown

/** What models compute for their keys, by store and part name. Rows carry the names only, never code. */
const computed = new Map<string, Compute>()

const idOf = (storeName: string, part: ComputedKeyPart) => `${storeName}.${part.name}`

export function keepKeyFunction(storeName: string, part: ComputedKeyPart, compute: Compute) {
  computed.set(idOf(storeName, part), compute)
}

const nameOf = (part: KeyPart) => (typeof part === 'string' ? part : part.name)

function computedValue(row: Row, part: ComputedKeyPart) {
  if (row[part.name]) return row[part.name]
  const compute = computed.get(idOf(row._storeName, part))
  if (!compute) throw new Error(`主键无法计算：${idOf(row._storeName, part)}`)
  return compute(row)
}

function partValue(row: Row, part: KeyPart) {
  const value = typeof part === 'string' ? row[part] : computedValue(row, part)
  return ULMBase.isEmpty(value) ? '' : value
}

/** The field that holds a row's key; a list of parts has a field of its own for the joined key. */
export function getDataModelKey({ _keyPath }: Pick<ModelDescription, '_keyPath'>) {
  return ([] as KeyPart[]).concat(_keyPath).map(nameOf).join('')
}

export function getDataModelKeyValue(row: Row): any {
  const { _keyPath } = row
  if (typeof _keyPath === 'string') return row[_keyPath]
  if (!Array.isArray(_keyPath)) return computedValue(row, _keyPath)
  return _keyPath.reduce<string>((key, part) => `${key ? `${key}||` : ''}${partValue(row, part)}`, '')
}

/** Whether the row names exactly one record. */
export function hasDataModelKeyValue(row: Row) {
  const { _keyPath } = row
  const isGiven = (part: KeyPart) => typeof part !== 'string' || row[part] !== undefined
  return !ULMBase.isEmpty(getDataModelKeyValue(row)) && (!Array.isArray(_keyPath) || _keyPath.every(isGiven))
}

/** Whether there is anything to keep the row under. One that its model can't read costs no other. */
export function hasKey(row: Row) {
  try {
    return !ULMBase.isEmpty(getDataModelKeyValue(row))
  } catch (error) {
    console.error(error)
    return false
  }
}

/** Writes the key into its field, as the database wants it, and answers it. */
export function setKey(row: Row) {
  const key = getDataModelKeyValue(row)
  row[getDataModelKey(row)] = key
  return key
}

/** Whether `field` was made for the key alone: the row would not miss it. */
export function isMadeForKey({ _keyPath }: Row, field: string) {
  return Array.isArray(_keyPath) && !_keyPath.map(nameOf).includes(field)
}
