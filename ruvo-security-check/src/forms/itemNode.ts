import type { QuestionNode } from '#shared'
import type { TemplateField, TemplateOption, TenantFlagMap } from '#ui'
import type { Id } from '../record/types'
import type { WorkingRecord } from '../record/workingRecord'

export interface NodeOption {
  subId: Id
  subName: string
  /** 1 of a danger, 2 of a device. */
  _subType?: number
}

/** An item of either kind, or of both, before it gets its fields. */
export interface ItemNode extends QuestionNode {
  /** 1 a danger, 2 a device, 3 both. */
  _templateType: number
  subList?: NodeOption[]
  multiFlag?: boolean
  /** Options that a repetition of the group offers as well. */
  multiIdList?: Id[]
  hiddenDangerLevel?: Id
  changedWay?: string
  changeWay?: string
  changeMeasure?: string
  _problemPhotoNum?: number
  _collectionPhotoNum?: number
}

/** What the fields of all items of a record share. */
export interface ItemAround {
  tenantFlag: TenantFlagMap
  commonTenantFlag?: TenantFlagMap
  changeWayList: { dictId: Id; dictName: string }[]
  hiddenDangerLevelList: TemplateOption[]
  photoCountsObj: Record<string, number>
  /** Goes along with photos. */
  otherData?: Record<string, any>
  beforeAction?: TemplateField['beforeAction']
  /** Some state has the dangers looked for one by one: photo and remark are always asked for then. */
  hasSecurityCheck: boolean
  record: WorkingRecord
}
