import type { CompareTree, IndexSpec } from '#framework'
import type { Customer } from '../record/types'
import { CustomerModel } from './customer'

const fields = (...names: string[]): CompareTree => Object.fromEntries(names.map((name) => [name, '']))

/** What a reader enters. Prices, arrears and a meter's details arrive later, and are no work of his. */
const ENTERED: CompareTree = {
  recordList: {
    ...fields('thisMeterNum', 'regulatedQuantity', 'residualQuantity', 'overrangeFlag', 'usedQuantity'),
    ...fields('totalQuantity', 'totalAmount', 'cardResidualQuantity', 'meterResidualBalance'),
    ...fields('magcardBalance', 'mechanicalNum', 'remark', 'photoList', 'manualMeterReadTime'),
    ...fields('meterNoTemp', 'isMeterBox', 'meterCaseNo', 'installPosition', 'notEnteredReason'),
    ...fields('withholdingPerson', 'updMeterNo', 'updMobile', 'openingBank', 'bankAcct'),
    ...fields('mobile', 'contactPhone'),
    ...fields('insurance', 'insuranceMode', 'signature', 'signature__evaluate', 'signature__replace'),
    ...fields('collectionInfo', 'workorderInfo'),
    // A choice is kept with its whole option.
    thisReadCondition: fields('value'),
    thisReadWay: fields('value'),
    thisMeterState: fields('value'),
  },
}

/** Balances count once a meter's are filled in. */
const typedBalances = ({ safeMeterBalanceQuantityInfoList: rows }: Partial<Customer>) =>
  rows
    ?.map(({ useQuantity, meterBalanceQuantity }) => `${useQuantity}/${meterBalanceQuantity}`)
    .flatMap((typed, at) => (typed === '/' ? [] : [at, typed])) ?? []

/** Corrections count while they wait to be sent. */
const corrections = ({ recordList = [], isUpdateInfo, needUpdateUserMeter }: Partial<Customer>) => [
  !!isUpdateInfo || !!needUpdateUserMeter,
  ...recordList.map((meter) => [
    Number(meter.spanMutiCyc || 0),
    !!meter.isUpdateInfo && (meter.meterSysData ?? true),
  ]),
]

/** Tags that were all taken off are a change, other than tags that nobody has touched. */
const beside = (customer: Partial<Customer>) =>
  JSON.stringify([customer.offlineTagIds, typedBalances(customer), corrections(customer)])

/** A customer's readings as the reader has left them, not sent yet. */
export class TaskRecordCacheModel extends CustomerModel {
  declare isCache?: boolean
  /** The form was complete. */
  declare isValidate?: boolean
  /** The server refused it, since its own record had changed. */
  declare isOverdueData?: boolean

  static override getStoreName() {
    return 'TaskRecordCacheModel'
  }
  static override getIndexs(): IndexSpec[] {
    const typed = ['userName', 'userNo', 'meterNo', 'mobile', 'addressDesc']
    return [
      { index: ['taskId', 'unFinished'] },
      { index: ['taskId', 'readCondition', 'finished'] },
      {
        index: [
          'unFinished',
          ...typed.map((key) => ({ key, fuzzy: true })),
          { key: 'usedQuantity', fuzzy: true, rangNumber: true },
        ],
      },
    ]
  }
  static override getCompareKeys() {
    return ENTERED
  }

  static override compare(a: any, b: any) {
    return super.compare(a, b) && beside(a) === beside(b)
  }
}
