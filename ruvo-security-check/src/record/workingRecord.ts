import type { Attempt, ULMImageModel } from '#framework'
import type { RecordItemModel } from '#shared'
import type { TemplateOption } from '#ui'
import type { Id, Meter, TaskRecord } from './types'

/** The product that has opened the record for its own customer. */
export interface OtherSystemData {
  userNo?: string
  productCode?: string
  signUrl?: string
  otherData?: { relateId?: Id; relateIdType?: Id; [key: string]: any }
  [key: string]: any
}

/** A meter as the record's popups edit it. */
export interface MeterEntry {
  data: Meter & Record<string, any>
  title: string
  meterId: Id
  /** The number by which the billing side knows it until its correction is sent. */
  formerNo?: string
}

export interface Notice {
  dictId: Id
  dictName: string
  /** Offered in the chosen state. */
  show: boolean
}

export interface Flowmeters {
  flowMeterMobile?: string
  flowMeterInfoList?: (Record<string, any> & { photosList?: ULMImageModel[] })[]
}

/** Whether a networked meter that has long been silent was looked at. */
export interface SilentMeter {
  lastMeterReadTime?: string
  operationTime: string
  /** 0 without a network. */
  operationStatus: number
  /** 0 once it is in a draft. */
  operationType: number
  /** 1 done, 0 not yet. */
  status: number
}

type Replaced =
  'problemList' | 'deviceCollectionRecordList' | 'meterList' | 'safecheckState' | 'coordinatIds' | 'signature'

/** A household's inspection while it is on screen, and in its draft: the form's values in the form's own shapes. */
export interface WorkingRecord extends Omit<Partial<TaskRecord>, Replaced> {
  safecheckState?: TemplateOption[] | string
  coordinatIds?: TemplateOption[] | string
  gasSceneIds?: TemplateOption[] | string
  meterList?: MeterEntry[]
  /** The two kinds of items apart, or together: the tenant decides. */
  problemList?: RecordItemModel
  deviceCollectionRecordList?: RecordItemModel
  proAndCollList?: RecordItemModel
  securityCheckDone?: boolean

  signature?: ULMImageModel | Record<string, never> | 'false' | ''
  signature__evaluate?: string
  signature__rate?: { key: Id; text: string; rate: number }[]
  signature__replace?: boolean

  excuteNotifyList?: Notice[]
  otherSystemData?: OtherSystemData
  offlineFlowMeter?: boolean
  flowMeterMobileResp?: Flowmeters
  isPrinted?: boolean
  /** The inspector has typed what a meter shows: the billing side's figures alone tell nothing of a visit. */
  isMeterRead?: boolean
  /** The meters' figures before he typed any. */
  billedFigures?: string
  /** The billing side's figures of the meters, for the work without a network. */
  safeMeterBalanceQuantityList?: Record<string, any>[]
  /** Earlier inspections, for the work without a network. */
  lastSafeCheckTableFormatDtoList?: any[]
  lastEfecticeSafePlanTaskRecord?: Record<string, any>
  showLongtimeNoCommunicationOperationFlag?: boolean
  safeMeterLongtimeNoCommunicationOperationRecordDto?: { lastMeterReadTime?: string }
  longtimeNoCommunicationOperationRecord?: SilentMeter

  arrearsInfo?: string
  netHallBindValue?: string
  commonMaterialBindInfo?: string
  totalBuygasQuantity?: Id
  insuranceBeginDate?: string
  insuranceEndDate?: string

  /** Whether the server may have it already. */
  attempt?: Attempt
  isCache?: boolean
  cacheTime?: number
  /** Somebody has inspected the household, and nothing is missing. */
  isValidate?: boolean
  /** Something was entered that an inspection is made of. */
  isInspected?: boolean
  /** The inspector has said so himself: he has saved or sent the record. */
  isConfirmed?: boolean
  isOverdueData?: boolean
  /** The customer's data were corrected and are still to be sent. */
  isUpdateInfo?: boolean
  offlineTagIds?: string
  offlineTags?: string
  /** When the inspector went to another screen where his time counts as well. */
  leavePageTime?: number
}
