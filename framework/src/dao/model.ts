import { toPlain, ULMBase } from '../base'
import type { CompareTree, ComputedKeyPart, IndexSpec, KeyPart, ModelDescription } from '../types'
import { keepKeyFunction, type Row } from './keys'

/** A part of a key as its model declares it. */
export type DeclaredKeyPart = string | (ComputedKeyPart & { function: (row: Record<string, any>) => unknown })
export type DeclaredKeyPath = DeclaredKeyPart | DeclaredKeyPart[]

const isEmptyTree = (tree: unknown) => !tree || ULMBase.isEmptyObject(tree)

function equals(a: any, b: any, tree?: CompareTree | ''): boolean {
  if (Array.isArray(a) && Array.isArray(b)) {
    return a.length === b.length && a.every((element, index) => equals(element, b[index], tree))
  }
  if (ULMBase.isObject(a) && ULMBase.isObject(b)) {
    const fields = tree && !isEmptyTree(tree) ? tree : undefined
    return Object.keys(fields ?? a).every((key) => equals(a[key], b[key], fields?.[key]))
  }
  return (ULMBase.isEmpty(a) && ULMBase.isEmpty(b)) || a === b
}

/** Whether two records are alike in the fields named. A list is compared entry by entry, each by the same names. */
export const sameFields = (a: unknown, b: unknown, fields: CompareTree) => equals(a, b, fields)

/**
 * A kind of record in the on-device database; its class describes the store. Subclasses name their fields with
 * `declare`, since a plain declaration would wipe what the constructor has copied.
 */
export class ULMDataModel {
  [field: string]: any

  constructor(fields?: object) {
    if (ULMBase.isObject(fields)) Object.assign(this, fields)
  }

  /** A literal text: build tools rename classes. */
  static getStoreName() {
    return 'DataModel'
  }
  static getKeyPath(): DeclaredKeyPath {
    return 'id'
  }
  static getIndexs(): IndexSpec[] {
    return []
  }
  static getDirection(): ModelDescription['_direction'] {
    return 'next'
  }
  /** Fields that hold a row's place in the server's lists. */
  static getOrderBy(): string[] {
    return []
  }
  /** The fields that tell an edited record from the server's. */
  static getCompareKeys(): CompareTree {
    return {}
  }

  static compare(a: unknown, b: unknown) {
    return sameFields(a, b, this.getCompareKeys())
  }

  static serializeDescription(): ModelDescription {
    const _storeName = this.getStoreName()
    const describe = (part: DeclaredKeyPart): KeyPart => {
      if (typeof part === 'string') return part
      keepKeyFunction(_storeName, part, part.function)
      return { name: part.name }
    }
    const keyPath = this.getKeyPath()
    return {
      _storeName,
      _keyPath: Array.isArray(keyPath) ? keyPath.map(describe) : describe(keyPath),
      _indexs: this.getIndexs(),
      _direction: this.getDirection(),
      _compareKeys: this.getCompareKeys(),
      _orderBy: this.getOrderBy(),
    }
  }

  serialize(): Row {
    return { ...toPlain({ ...this }), ...(this.constructor as ModelClass).serializeDescription() }
  }
}

export type ModelClass = typeof ULMDataModel

export const describeModel = (model: ModelClass | ModelDescription) =>
  typeof model === 'function' ? model.serializeDescription() : model

/** The record as it goes into the database, whatever screen it comes from. */
export const toRow = (record: object): Row =>
  record instanceof ULMDataModel ? record.serialize() : (toPlain(record) as Row)
