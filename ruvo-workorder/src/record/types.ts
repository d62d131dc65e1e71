import type { Attempt, ULMImageModel } from '#framework'
import type { SubRecordType } from '#ui'

/** Records as the server sends them, with the fields that are read. Ids and figures come as numbers or texts. */
export type Id = string | number

/** An order in a list. */
export interface OrderRow {
  id: Id
  workorderNo: string
  typeName?: string
  pictureRemark?: string
  status: Id
  statusStr?: string
  /** 1 ordinary, 2 urgent, 3 very urgent. */
  priorityId?: Id
  /** 3: rejected in its audit; the same of the meter's part of it. */
  examineResult?: number
  meterTaskExamineResult?: number
  contact?: number
  contactStr?: string
  topFlag?: number
  /** Joined by "|". */
  markCodes?: string
  timeOutDes?: string
  /** 1: the worker has confirmed it. */
  receiving?: number
  departureTime?: string
  /** A departure that was sent, and may have arrived without an answer. */
  departure?: Attempt
  timeDelayFlag?: boolean
  /** 1 handed over and not taken yet, 3 refused. */
  receiveConfirmFlag?: number
  receiveConfirmLable?: number
  reasonOfReceiveConfirm?: string
  lastTransferContent?: string
  userAddress?: string
  userName?: string
  userNo?: string
  userPhone?: string
  acceptTime?: string
  createTime?: string
  acceptPersonName?: string
  description?: string
  workorderSourceDesc?: string
  channelResourceStr?: string
  remark?: string
  delayTime?: string
  appointTime?: string
  /** The order that this one follows from. */
  relationId?: Id
  finishTime?: string
  returnRemarkText?: string
  /** What this worker may do with it. */
  operations?: string[] | string
  /** Latitude and longitude, as the BD-09 maps have them, joined by ",". */
  xyCoordinates?: string
}

/** An order with the values of its form, each under the name of its field. */
export interface Order extends OrderRow {
  [field: string]: any
  typeId: Id
  executeTempletCode?: Id
  completionType?: Id
  startTime?: string
  /** The server's stamp: it changes when somebody else edits the order. */
  updateTime: string
  addressDesc?: string
  addressId?: Id
  /** Spelled so by the server. */
  adderssId?: Id
  meterNo?: string
  orgCode?: string
  prePayId?: Id
  taskIds?: unknown
  tags?: string
  tagIds?: string
  userofSafeExist?: boolean
  safecheck_taskRecordId?: Id
  problemsDetail?: { problemId: Id; handledState: number; handledCondition: string }[]
  /** 6: handed over by the security check. */
  channelResource?: Id
  otherPhoto?: string | ULMImageModel[]
  processPhotoOrigin?: string
  defaultStuffFlag?: Id
  feeOptType?: Id
  costTime?: number
}

/** A part of an order with a form of its own. */
export interface SubTask {
  [field: string]: any
  taskTypeId: Id
  taskTypeName: string
  workerId: Id
  templetType: Id
  /** Missing until the server knows it. */
  taskId?: Id
  /** "save" is the form being filled in; it is never sent. */
  offlineStatus: 'origin' | 'insert' | 'update' | 'delete' | 'save'
  isOfflineSubmit?: boolean
  /** Of one with the status "save": it holds nothing that is not among the records. */
  isAdded?: boolean
  /** What stands in its form, where that was changed and not saved. */
  edited?: Record<string, any>
  /** Of a new one, until the server has answered. */
  attempt?: Attempt
}

/** What an order's sub-tasks need without a network; texts are JSON. */
export interface SubTaskCache {
  templet: Record<string, string>
  selectList: Record<string, string>
  value: Record<string, SubTask[]>
  meterByUser: Record<string, string>
  meterByModelId: string
  /** By kind of work: a new record that is being typed, neither saved nor put aside. */
  typed?: Record<string, Record<string, any>>
}

export interface FeeItem {
  id: Id
  stuffId: Id
  stuffName: string
  price: Id
  unit: string
  quantity: Id
  feedType?: Id
  amountPay: Id
  createTime?: string
}

export interface FeeOrder {
  id: Id
  /** The number that people know. */
  orderId: Id
  /** 0 unpaid, 1 paid, 2 settled, 3 void. */
  status: number
  statusStr: string
  amountPlan: number
  amountPay: number
  usePrePayAmount?: number
  chargeType?: string
  chargeTypeStr?: string
  feeProjectName?: string
  chargeTime?: string
  createTime?: string
  chargeWoTypeName?: string
  remark?: string
  cancelReason?: string
  modifyFlag?: boolean
  workorderFeeItemList: FeeItem[]
}

/** What was paid in advance for an order, and how much of it is left. */
export interface FeeAmounts {
  payableAmount?: number
  totalAmountPlan?: number
  totalUsePrePayAmount?: number
  totalAmountPay?: number
  remainPrePayableAmount?: number
  totalWaitAmountPay?: number
}

export interface Stuff {
  id: number
  name: string
  unit: string
  itemUnit?: string
  pricePlan: Id
  priceLower?: Id
  priceUpper?: Id
  stockAmount?: Id
  /** 1: kept in stock, so the stock limits it. */
  type?: number
  feedType?: Id
  categoryId?: Id
  disabled?: boolean
}

export interface PickOrder {
  id: Id
  orderNo: string
  /** 0: can still be closed. */
  status: number
  statusStr?: string
  warehouseName: string
  createTime: string
  outTime?: string
}

/** A kind of work within an order, with a form of its own. */
export interface TaskType extends SubRecordType {
  /** The order, as the calls about its sub-tasks name it. */
  workerId: Id
  templetType: Id
  typeId: string | number
  userNo: string
  addressId: Id
  /** A text, or the chosen option. */
  orgCode: unknown
}

/** A meter or a model of meters, as far as it fills the fields of a form. */
export type MeterRecord = Record<string, any>
