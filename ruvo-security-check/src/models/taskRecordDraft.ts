import type { RecordItemModel } from '#shared'
import type { MeterEntry } from '../record/workingRecord'
import { sameFields, ULMDataModel, type CompareTree, type IndexSpec } from '#framework'

const WHOLE = [
  'userNo',
  'userName',
  'addressDesc',
  'contactTel',
  'custSubType',
  'digitalDoorplate',
  'updateRemark',
  'otherInfo',
  'mobile',
  'nextRectDate',
  'notifyList',
  'photoList',
  'responsiblePhotoList',
  'printPhotos',
  'remark',
  'stuffOrder',
  'safecheckState',
  'signature',
  'signature__evaluate',
  'signature__rate',
  'signature__replace',
  'telephone',
  'otherSystemData',
  'time',
  'isPrinted',
  'leavePageTime',
  'flowMeterMobileResp',
  'offlineTagIds',
  'isUpdateInfo',
  'taskrecordNumber',
  'problemReactNumber',
  'safeMeterBalanceQuantityStatus',
  'longtimeNoCommunicationOperationRecord',
  'gasSceneIds',
  'coordinatIds',
]

const COMPARED: CompareTree = {
  ...Object.fromEntries(WHOLE.map((field) => [field, ''])),
  deviceCollectionRecordList: { value: '' },
  problemList: { value: '' },
  proAndCollList: { value: '' },
  meterList: { data: { isUpdateInfo: '' } },
}

const TYPED_BALANCES: CompareTree = {
  safeMeterBalanceQuantityInfoList: {
    meterBalanceQuantity: '',
    meterBalanceAmt: '',
    wordWheelQuantity: '',
    liquidCrystalQuantity: '',
    inletDirection: '',
  },
}

const isMissing = (value: unknown) => value === undefined || value === null

/** A household's record as the inspector has left it, not sent yet. */
export class TaskRecordCacheModel extends ULMDataModel {
  declare taskRecordId: string | number
  declare isCache?: boolean
  /** When the draft was written, in milliseconds. */
  declare cacheTime?: number
  declare isValidate?: boolean
  declare execTime?: string
  declare meterList?: MeterEntry[]
  declare deviceCollectionRecordList?: RecordItemModel
  /** The server refused it, since its own record had changed. */
  declare isOverdueData?: boolean

  static override getStoreName() {
    return 'TaskRecordCacheModel'
  }
  static override getKeyPath() {
    return 'taskRecordId'
  }
  static override getIndexs(): IndexSpec[] {
    return [
      { index: ['planId', 'housingEstateId', 'unFinished'] },
      { index: ['planId', 'safecheckState', 'housingEstateId', 'finished'] },
    ]
  }
  static override getCompareKeys() {
    return COMPARED
  }

  static override compare(a: any, b: any) {
    if (!super.compare(a, b)) return false
    // Without a status the meters' balances are the billing side's figures, and nobody has typed any.
    if (a.safeMeterBalanceQuantityStatus && !sameFields(a, b, TYPED_BALANCES)) return false
    // A safety check that has found nothing is an entry,
    if (!!a.securityCheckDone !== !!b.securityCheckDone) return false
    // and taking all tags away is a choice.
    return isMissing(a.offlineTagIds) === isMissing(b.offlineTagIds)
  }
}
