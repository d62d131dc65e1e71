import type { Attempt, ULMImageModel } from '#framework'

/** Records as the server sends them, with the fields that are read. Ids and figures come as numbers or texts. */
export type Id = string | number

/** A plan; the server calls it a task. */
export interface Plan {
  taskId: Id
  /** The number that people know. */
  planId: Id
  planName: string
  planTypeName?: string
  planMeterreadDate: string
  executedCount: number
  recordTotal: number
  /** Customers; the records count their meters. */
  userTotal: number
  sysUserName?: string
  finished: number
  /** 4, 6, 7, 99: closed. */
  taskState?: number
}

/** What stands in a meter's `extend`, a JSON text. */
export interface MeterExtras {
  balance?: Id
  contactPhone?: string
  remark?: string
  meterRemark?: string
  manualMeterReadTime?: string
  userPriceDesc?: string
  insurance?: string
  beginDate?: string
  endDate?: string
  insuranceMode?: string
  meterCount?: Id
  isMeterBox?: string
  hasDog?: Id
  custSubType?: Id
  consumpattrValue?: string
  priceName?: string
  /** The department that looks after the meter. */
  sysDeptId?: Id
}

/** What is checked of a meter and its household at the door, apart from the reading. */
export interface Facts {
  meterId: Id
  userNo: string
  taskRecordId: Id
  barCode?: string
  meterNo?: string
  mobile?: string
  tel?: string
  hasDog?: Id
}

/** One meter of a customer in one period. */
export interface MeterRecord {
  taskRecordId: Id
  meterId: Id
  meterNo: string
  /** The number as the reader corrects it. */
  meterNoTemp?: string
  meterModel?: string
  userNo: string
  userName?: string
  userType?: string
  innerUserNo?: string
  mobile?: string
  contactPhone?: string
  addressDesc?: string
  latitude?: Id
  longitude?: Id
  /** "YYYYMM", or longer. */
  meterreadPeriod: string
  meterModelId?: Id
  /** 1: a card meter; `valveControlMode` "1" counts money, "2" volume. */
  meterModelFlag?: number
  valveControlMode?: string
  meterCaseNo?: string
  meterSteelNo?: string
  installPosition?: string
  /** Digits of the dial. */
  range?: string
  /** The server's stamp of this version. */
  time: string
  editFlag?: boolean
  /** 0 not read, 1 read, 2 waits for the audit. */
  recordState: number
  extend?: string

  lastMeterNum?: Id
  lastMeterreadDate?: string
  lastReadCondition?: string
  thisMeterNum?: Id
  thisReadCondition?: ChosenCondition | string
  regulatedQuantity?: Id
  residualQuantity?: Id
  confirmQuantity?: Id
  usedQuantity?: Id
  /** How far the usage lies from the chosen average: "25%". */
  usedRate?: string
  averageDosage?: { value?: Id }[]
  averageQty?: Id
  /** The dial went through zero. */
  overrangeFlag?: boolean
  totalBuygasQuantity?: Id
  totalQuantity?: Id
  totalAmount?: Id
  cardResidualQuantity?: Id
  meterResidualBalance?: Id
  magcardBalance?: Id
  mechanicalNum?: Id
  spanMutiCyc?: number
  meterreadTime?: string
  remark?: string
  photoList?: ULMImageModel[]

  /** Of the customer, kept with his first meter. */
  signature?: ULMImageModel | 'false' | ''
  signature__evaluate?: string
  signature__replace?: boolean
  commentLevel?: string
  collectionInfo?: unknown
  /** A work order that goes out with the reading. */
  workorderInfo?: unknown

  /** Corrected offline, still to be sent. */
  isUpdateInfo?: boolean
  meterSysData?: Record<string, any>
  /** Sent without an answer: they may have changed the record, and with it its stamp. */
  lostFacts?: Facts

  /** Further attributes, by the tenant's switches. */
  [field: string]: any
}

/** A customer in one plan, with all his meters. */
export interface Customer {
  taskId: Id
  /** The number within the house, beside `userNo` that people know. */
  innerUserNo: string
  userNo: string
  taskRecordId: Id
  taskRecordIds?: string
  userName: string
  mobile?: string
  addressDesc: string
  addressRemark?: string
  outAddrCode?: string
  userType?: string
  tenantId?: string
  planName?: string
  meterreadPeriod?: string
  meterNo?: string
  sealCode?: string
  meterCaseNo?: string
  usedQuantity?: Id
  feesTotal?: Id
  sortNo?: Id
  createTime?: string
  recordState?: number
  unFinished?: number
  finished?: number
  planFinished: number
  readCondition?: string
  payFlag?: boolean
  /** 0 the customer signs, 1 he refused, 2 somebody else signed. */
  signatureType?: number
  averageValueQuarter?: Id
  averageValueHalfYear?: Id
  averageValueYear?: Id
  /** Ids and texts of his tags, each joined by ",". */
  tagIds?: string
  tag?: string
  /** Tags chosen without a network, still to be sent. */
  offlineTagIds?: string
  offlineTags?: string
  /** Seconds of work on this record. */
  costTime?: number
  costProduceDate?: string
  insuranceState?: string
  proName?: string
  longitude?: Id
  latitude?: Id
  /** His meters belong to several customer numbers. */
  isMultiUserNo?: boolean
  /** Phone numbers that were corrected offline, still to be sent. */
  isUpdateInfo?: boolean
  /** The fields of phone numbers that stand in the form and that nobody has sent yet. */
  typedPhones?: string[]
  /** In drafts of earlier versions: one of them was typed. */
  isPhoneTyped?: boolean
  needUpdateUserMeter?: boolean
  /** 1 a balance is half filled in, 2 one is complete. */
  safeMeterBalanceQuantityStatus?: 1 | 2
  safeMeterBalanceQuantityInfoList?: BalanceRow[]
  isCache?: boolean
  isValidate?: boolean
  isOverdueData?: boolean
  /** What an earlier try of a submit has sent, by step. */
  alreadySent?: Record<string, string>
  /** The readings' own sending. */
  attempt?: Attempt
  recordList: MeterRecord[]
}

/** What is left on a card meter, against the utility's books. */
export interface BalanceRow {
  /** 1 counts volume, 2 money. */
  type: number
  taskRecordId: Id
  meterNo: string
  totalBuygasQuantity: Id
  useQuantity: Id
  meterBalanceQuantity: Id
  realityBalanceQuantity: Id
  imbalance: Id
}

/** A customer as lists hand him to the reading form. */
export interface CustomerEntry {
  taskId: Id
  innerUserNo: string
  userNo: string
  taskRecordId: Id
  taskRecordIds: string
}

export interface ReadCondition {
  id: string
  name: string
  /** Each digit asks for something: 1 an adjustment, 3 a work order. */
  dictFlag?: string
  canAdjust?: boolean
  /** No longer in use; finished records still show it. */
  delStatus?: number
}

/** A choice as the form holds it: the chosen option in a list. */
export type ChosenCondition = (ReadCondition & { label: string; value: string })[]

export interface ConditionCount {
  readCondition: string
  readConditionName: string
  count: number
}

export interface CollTask {
  collTaskId: Id
  taskName: string
  remark?: string
  deadlineDate: string
  execCount: number
  totalCount: number
}

/** A customer to be asked for his arrears. */
export interface CollTaskRecord {
  collRecordId: Id
  userName: string
  userNo: string
  address: string
  addressDesc?: string
  tel?: string
  startPayDate?: string
  payMoney?: Id
  payType?: string
  collType?: string
  collTime?: string
  taskId?: Id
}

export interface Fee {
  feeTypeDes: string
  feeQuantity: Id
  billDate: string
  feeTotal: Id
}

/** What an account owes, and how its last payment went. */
export interface PayDetail {
  taskId?: Id
  feeRecordList?: Fee[]
  feesTotal: Id
  payMoney: Id
  payType: string
  payTime: string
  /** 0 and 1 unpaid, 2 paid, 3 closed, 4 refunded. */
  payState: number
  accountBalance?: Id
}
