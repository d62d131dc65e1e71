import type { ULMImageModel } from '#framework'
import type { Id, Meter, TaskRecord } from './types'

/** A danger that is to be put right. */
export interface RepairProblem {
  objectId: Id
  parentId: Id
  problemId: Id
  /** What the inspection found. */
  objectSubVal: string
  descString: string
  editType: number
  /** 1 open, 2 put right. */
  finishState: Id
  appFinishPhotos?: ULMImageModel[]
  changedWay?: string
  changeWay?: string
  nextRectDate?: string
  recordPhotoList?: ULMImageModel[]
  remark?: string
  handleRemark?: string
}

export interface RepairGroup {
  objectId: Id
  objectName: string
  childNodeList: RepairProblem[]
}

/** A household whose dangers are followed up. Lists hold it whole, so that it opens without a network. */
export interface Repair {
  taskRecordId: Id
  itemType: 2
  processId?: Id
  /** 1 and 3 open, 2 done. */
  handleState: number
  auditState?: number
  userNo: string
  userName: string
  mobile?: string
  contactTel?: string
  telephone?: string
  time: string
  addressDesc: string
  addressId: Id
  areasId: Id
  housingEstateId: Id
  userTypeId: Id
  gasType?: Id
  majorFlag?: boolean
  lastLatitude?: number
  lastLongitude?: number
  meterList: Meter[]
  execPhotoList?: ULMImageModel[]
  maxHiddenDangerLevelKey?: string
  maxHandleLevelVal?: string

  problemList: RepairGroup[]
  historyList?: Partial<Repair>[]
  /** 1 put right, 2 not as demanded, 3 nobody let in, 4 refused. */
  processState?: string
  nextRectDate?: string
  photoList?: ULMImageModel[]
  remark?: string
  signature?: ULMImageModel | 'false'
  signatureType?: number
  costTime?: number
  execTime?: string

  inspectStatus?: string
  problemRectificationWay?: string
  problemRectificationProcessResult?: string
}

export interface DangerProblem {
  problemId: Id
  objectId: Id
  taskRecordId: Id
  /** 1 to 4. */
  handleLevel: number
  handleLevelVal: string
  objectName: string
  objectSubName: string
  sortNo: number
  editType: number
  /** It has become part of a work order. */
  turnFlag: boolean
  finishState: number
  finishStateDesc?: string
  finishUserName?: string
  finishTime?: string
  photoList: { photoKey: string; photoUrl: string }[]
}

/** The hidden dangers of one inspection. */
export interface HiddenDanger {
  taskRecordId: Id
  userName: string
  userNo: string
  address: string
  maxHandleLevel: number
  maxHandleLevelVal: string
  turnState: number
  /** 0 open, 1 done. */
  finishState: number
  auditState: number
  problemList: DangerProblem[]
}

export interface SamplingTask {
  id: Id
  taskName: string
  taskCycle: string
  startTime: string
  statusDesc: string
  totalCount: number
  execCount: number
}

/** A finished inspection that is looked at once more. */
export interface SamplingRecord {
  ssctrId: Id
  /** 1 open, 2 to be confirmed, 3 objected to, 4 confirmed, 99 void. */
  ssctrStatus: number
  evaluateCode?: string
  taskRecordId: Id
  userNo: string
  userName: string
  safecheckStateDesc: string
  addressDesc: string
  sysUserName: string
  execTime: string
}

export interface SamplingDetail extends SamplingRecord {
  /** Photos are JSON text. */
  safePhotos?: string
  photos?: string
  resultsCodeDesc?: string
  remark?: string
  operator?: string
  checkTime?: string
  evaluateCodeDesc?: string
  evaluateRemark?: string
  evaluateOperator?: string
  evaluateTime?: string
  appealOpinionCodeDesc?: string
  appealRemark?: string
  appealOperator?: string
  appealTime?: string
  taskRecordInfo?: Partial<TaskRecord>
  /** May this user enter the result, or confirm it? */
  isCheckFlag?: boolean
  isVerifyFlag?: boolean
}

/** A customer outside any plan. */
export interface CasualUser {
  userNo: string
  userName: string
  addressDesc: string
  /** Inspected in this round already. */
  alreadyFlag?: boolean
  areasId: Id
  housingEstateId: Id
  addressId: Id
  userTypeId: Id
  meterList: Meter[]
}
