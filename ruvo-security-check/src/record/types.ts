import type { Attempt, ULMImageModel } from '#framework'
import type { CollectionRecord, ProblemRecord } from './itemTypes'

/** Records as the server sends them, with the fields that are read. Ids come as numbers or texts. */
export type Id = string | number

export interface Plan {
  planId: Id
  planName: string
  /** 20: a sampling plan. */
  planType?: Id
  execBeginDate: string
  taskExpirationTime?: string
  executedCount: number
  recordTotal: number
  finished: number
  /** Its households are not divided into estates. */
  housingEstateFlag?: boolean
  /** Ids of its inspectors, joined by ",". */
  sysUserId: string
}

/** Where a household lies within its plan; what a place lacks is the empty text. */
export interface Place {
  planId: Id
  housingEstateId: Id
  buildingNo: string
  unitNo: string
}

interface PlaceRow extends Place {
  execBeginDate?: string
  executedCount: number
  recordTotal: number
}

export interface HousingEstate extends PlaceRow {
  housingEstateName: string
  areasId: Id
  buildingFlag?: boolean
}

export interface Building extends PlaceRow {
  unitFlag?: boolean
}

export type Unit = PlaceRow

export interface StateCount extends Place {
  safecheckState: string
  safecheckStateName: string
  execCount: number
}

/** A household in a list. */
export interface RecordRow extends Place {
  taskRecordId: Id
  itemType: 1
  userName: string
  userNo: string
  mobile?: string
  telephone?: string
  meterNo?: string
  addressDesc: string
  safecheckState: string
  safecheckStateName: string
  safecheckStateVisitNum?: number
  effectiveSafecheckStateVisitNum?: number
  /** 0 or 1, both always there: the search without a network looks into them. */
  unFinished: number
  finished: number
  finishFlag: number
  /** 1 waits for the audit, 2 passed, 3 rejected. */
  auditState?: number
  /** 0: the server bars work on it for now. */
  operationFlag?: number
  sortNo?: number
  lastExecTime?: string
  lastLatitude?: number
  lastLongitude?: number
  appointmentTime?: string
  /** A household with several venues. */
  multipleLocation?: boolean
  parentTaskRecordId?: Id
  abandonReason?: string
  /** The server's stamp of this version. */
  time?: string
}

export interface Meter {
  meterId: Id
  meterNo: string
  gasTypeId?: Id
  addressId?: Id
  meterTypeId?: Id
  state?: Id
  rfId?: string
  barCodeId?: string
  cardNo?: string
  totalBuygasQuantity?: Id
  lastMeterreadNum?: Id
  communicationTime?: string
  /** Corrected offline, still to be sent. */
  isUpdateInfo?: boolean
}

/** A meter's figures, of the billing side and as the inspector reads them. */
export interface MeterBalance {
  /** 1 card with volume, 2 card with money, 3 networked, 4 paid afterwards. */
  type: number
  meterId: Id
  meterNo: string
  totalBuygasQuantity?: Id
  totalBuygasAmt?: Id
  startMeterReading?: Id
  useQuantity?: Id
  totalUsedQty?: Id
  lastChargingMeterReading?: Id
  lastSettleDate?: string
  communicationTime?: string
  meterBalanceQuantity?: Id
  meterBalanceAmt?: Id
  wordWheelQuantity?: Id
  liquidCrystalQuantity?: Id
  inletDirection?: Id
  realityBalanceQuantity?: Id
  realityBalanceAmt?: Id
  difference?: Id
  imbalance?: Id
  productStr?: string
  userTag?: Id
  addBlack?: string
}

/** A household's inspection. The same row stands in lists, with less in it. */
export interface TaskRecord extends RecordRow {
  addressId: Id
  userId: Id
  contactTel?: string
  userType: string
  custSubType?: string
  gasType?: Id
  updateRemark?: string
  otherInfo?: string
  digitalDoorplate?: string
  addrResidentialTypeDesc?: string
  majorFlag?: boolean
  /** Names and ids of the customer's tags, each joined by ",". */
  tags?: string
  tagIds?: string
  meterList: Meter[]

  scStatus: number
  editFlag?: boolean
  execTime?: string
  costTime?: number
  lastSafecheckTime?: string
  lastSafecheckInfo?: string

  problemList: ProblemRecord[]
  deviceCollectionRecordList: CollectionRecord[]
  nextRectDate?: string
  notifyList?: Id[]
  photoList?: ULMImageModel[]
  responsiblePhotoList?: ULMImageModel[]
  printPhotos?: ULMImageModel[]
  attachmentList?: ULMImageModel[]
  remark?: string
  taskrecordNumber?: string
  problemReactNumber?: string
  coordinatIds?: string
  longitude?: number
  latitude?: number
  stuffOrder?: StuffOrder
  safeMeterBalanceQuantityInfoList?: MeterBalance[]
  /** 1 incomplete, 2 complete, 3 nothing to balance. */
  safeMeterBalanceQuantityStatus?: number

  /** The text "false": the customer refused to sign. */
  signature?: ULMImageModel | 'false'
  /** 1 refused, 2 signed by somebody else. */
  signatureType?: number
  satisfactionType?: string
  satisfactionId?: Id
  safeSatisfactionDetailReqs?: { detailId: Id; detailLevel: Id }[]

  historyList?: (Partial<TaskRecord> & { operateTime: string })[]
  insuredRecord?: { insuranceBeginDate: string; insuranceEndDate: string }
  insuranceState?: string
  firstFireDateTitle?: string
  firstFireDateValue?: string
}

export interface Stuff {
  stuffId: Id
  stuffName: string
  price: Id
  priceUnit?: string
}

export interface StuffLine extends Stuff {
  count: number
  totalMoney: Id
  payableMoney: Id
  couponMoney: Id
  /** Of a line that pays for a work order in advance. */
  outOctId?: Id
}

/** Materials sold at a visit. The server and its callers spell the list so. */
export interface StuffOrder {
  stuffOrderId: Id
  suffList: StuffLine[]
  totalMoney: Id
  payableMoney: Id
  couponMoney: Id
  photoList?: ULMImageModel[]
  remark?: string
  payType?: string
  payTime?: string
  payMoney?: Id
  transactionId?: string
  /** 0 created, 1 paying, 2 paid, 3 closed, 4 refunded. */
  payState?: number
  /** 1: paid in advance for a work order. */
  stuffType?: number
  /** Whether the server may have it already. */
  attempt?: Attempt
}

export interface Inspector {
  sysUserId: string
  sysUserName: string
}

export interface DictionaryEntry {
  key: string
  value: string
  parentKey?: string
  outSystemValue?: string
}

export interface Dictionary {
  dictType: Id
  list: DictionaryEntry[]
}
