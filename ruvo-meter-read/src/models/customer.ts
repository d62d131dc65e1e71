import { ULMDataModel, type DeclaredKeyPath } from '#framework'
import { taskRecordIds } from '../record/key'

/** A customer of a plan, downloaded or as a reader has left him: both have the same key. */
export class CustomerModel extends ULMDataModel {
  declare taskId: string | number
  declare innerUserNo: string
  declare taskRecordIds?: string

  static override getKeyPath(): DeclaredKeyPath {
    return ['taskId', 'innerUserNo', { name: 'taskRecordIds', function: taskRecordIds }]
  }
}
