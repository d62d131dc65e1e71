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
export interface ItemNode {
  id: Id
  title: string
  /** 1 a danger, 2 a device, 3 both. */
  _templateType: number
  editType: number
  subList?: NodeOption[]
  sort?: number
  multiFlag?: boolean
  /** Options that a repetition of the group offers as well. */
  multiIdList?: Id[]
  spreadFlag?: boolean
  searchFlag?: boolean
  readOnly?: boolean
  required?: boolean | number
  defaultVal?: string
  editRules?: string
  hiddenRelatedCollectIds?: Record<string, string>
  hiddenDangerLevel?: Id
  changedWay?: string
  changeWay?: string
  changeMeasure?: string
  photoFlag?: boolean
  photoNum?: number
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
