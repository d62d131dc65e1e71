import { ULMDataModel } from '#framework'

/** A project item as its crew has left it, not sent yet. */
export class NodeModel extends ULMDataModel {
  declare id: string | number
  declare isCache?: boolean
  /** The last time that the audit had sent the item back when its crew began; empty before the first. */
  declare rejectedAt?: string

  static override getStoreName() {
    return 'NodeModel'
  }
}

/** The same of one household of a project. */
export class ProcessUserModel extends ULMDataModel {
  declare id: string | number
  declare isCache?: boolean

  static override getStoreName() {
    return 'ProcessUserModel'
  }
}
