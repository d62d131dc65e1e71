/*
 * Defines the two stores of unsent follow-up drafts and decides when two versions of a draft are
 * the same. A shared base class gives both the key, the index and the comparison, while each store
 * adds its own name and compared fields. Once the customer was corrected, the comparison also
 * covers the plain fields found in the record itself.
 */
import { sameFields, ULMBase, ULMDataModel, type CompareTree, type IndexSpec } from '#framework'

const fields = (...names: string[]): CompareTree => Object.fromEntries(names.map((name) => [name, '']))

/**
 * Of a meter only the mark of a correction is compared, not its other data.
 */
const BOTH: CompareTree = {
  ...fields('addressDesc', 'mobile', 'photoList', 'remark', 'signature', 'signature__replace', 'telephone'),
  ...fields('isUpdateInfo', 'time'),
  problemList: { value: '' },
  meterList: { data: { isUpdateInfo: '' } },
}

/** What changes by itself while a record is open. */
const OWN_PACE = [
  'costTime',
  'execTime',
  'longitude',
  'latitude',
  'isValidate',
  'isConfirmed',
  'isCache',
  'nextRectDate',
]

const isPlain = (value: unknown) => !ULMBase.isObject(value) && !Array.isArray(value)

/** The server decides which fields a customer has; they stand in the record as plain texts. */
const customerFields = (record: object) =>
  fields(
    ...Object.entries(record)
      .filter(([name, value]) => !name.startsWith('_') && !OWN_PACE.includes(name) && isPlain(value))
      .map(([name]) => name),
  )

class FollowUpDraft extends ULMDataModel {
  declare taskRecordId: string | number
  declare isCache?: boolean
  declare isValidate?: boolean

  static override getKeyPath() {
    return 'taskRecordId'
  }
  static override getIndexs(): IndexSpec[] {
    return [{ index: ['handleState'] }]
  }

  /**
   * The first draft decides whether the customer's fields count and which names they are; the
   * second is only measured against them.
   */
  static override compare(a: any, b: any) {
    return super.compare(a, b) && (!a.isUpdateInfo || sameFields(a, b, customerFields(a)))
  }
}

/** Dangers being put right, not sent yet. */
export class RepairCacheModel extends FollowUpDraft {
  static override getStoreName() {
    return 'RepairCacheModel'
  }
  static override getCompareKeys(): CompareTree {
    // OWN_PACE keeps nextRectDate out of the customer's fields, but for rectifications it counts
    // through this list.
    return { ...BOTH, ...fields('nextRectDate', 'processState') }
  }
}

/** A supervisor's visit, not sent yet. */
export class InspectCacheModel extends FollowUpDraft {
  static override getStoreName() {
    return 'InspectCacheModel'
  }
  static override getCompareKeys(): CompareTree {
    return {
      ...BOTH,
      ...fields('inspectStatus', 'problemRectificationWay', 'problemRectificationProcessResult'),
    }
  }
}
