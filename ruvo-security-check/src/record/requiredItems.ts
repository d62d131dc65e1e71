import { joinKey, splitKey, type ItemEntry, type RecordItemModel } from '#shared'
import { flagExtra, flagOn, hiddenNames, Utils, type TemplateOption, type TenantFlagMap } from '#ui'
import { collectionDataSource } from './answered'
import type { WorkingRecord } from './workingRecord'

/** Ids of groups are the first digits of those of their items. */
const GROUP_ID = 4

/** What has to be written down; `isSub`: a field of a group that is one form. */
export interface RequiredCollection {
  key: string
  name: string
  isSub?: boolean
}

const isListed = (ids: string[], id: string) => ids.includes(id) || ids.includes(id.slice(0, GROUP_ID))

const collectionsOf = ({ proAndCollList, deviceCollectionRecordList }: WorkingRecord) =>
  proAndCollList ?? deviceCollectionRecordList

const isDevice = ({ _templateType }: ItemEntry) => _templateType !== 1

function requiredFields(model: RecordItemModel, entry: ItemEntry, ids: string[]): RequiredCollection[] {
  const repetitions = Object.entries(model.value).filter(([key]) => splitKey(key).id === String(entry.key))
  return repetitions.flatMap(([key, held]) => {
    const away = new Set(hiddenNames(entry.dataSource, Utils.getTemplatesData(entry.dataSource, held)))
    return entry.dataSource
      .filter(({ enName }) => isListed(ids, enName) && !away.has(enName))
      .map(({ enName, name }) => ({ key: joinKey(enName, splitKey(key).sortNo), name, isSub: true }))
  })
}

/** The items of a record that are named by their own id or that of their group. */
function getCollectionRequiredList(record: WorkingRecord, ids: string[]): RequiredCollection[] {
  const model = collectionsOf(record)
  if (!model || !ids.length) return []
  return Object.values(model.templatesMap).flatMap((entry) => {
    if (entry.isWrap) return requiredFields(model, entry, ids)
    const key = String(entry.key)
    return isDevice(entry) && isListed(ids, key) ? { key, name: entry.dataSource[0].name } : []
  })
}

/** The answer keys of an item in all repetitions that show it. */
function getCollectKeys(key: string, value: RecordItemModel['value'], isSub?: boolean) {
  if (isSub) return [key]
  return Object.entries(value)
    .filter(([answerKey, held]) => splitKey(answerKey).id === key && !held.hidden)
    .map(([answerKey]) => answerKey)
}

const NAMED = 4

/** Names what is missing; of more than three the first ones. */
export function missingText(record: WorkingRecord, ids: string[]) {
  const answered = new Set(collectionDataSource(record).map(({ key }) => key))
  const { value = {} } = collectionsOf(record) ?? {}
  const missing = getCollectionRequiredList(record, ids).filter(({ key, isSub }) =>
    getCollectKeys(key, value, isSub).some((answerKey) => !answered.has(answerKey)),
  )
  const names = missing.map(({ name }) => name)
  if (!names.length) return ''
  const isShortened = names.length >= NAMED
  return `请录入必填项：${names.slice(0, NAMED).join('、')}${isShortened ? '等' : ''}`
}

/** Ids that the tenant requires in a state. */
export function idsByState(tenantFlag: TenantFlagMap, safecheckState: number): string[] {
  if (!flagOn(tenantFlag, 'deviceCollectionRequiredConfig')) return []
  const { collectIds = '', safecheckStates = '' } = JSON.parse(
    tenantFlag.deviceCollectionRequiredConfig.value || '{}',
  )
  const isWanted = String(safecheckStates).split(',').includes(String(safecheckState))
  return isWanted ? String(collectIds).split(',').filter(Boolean) : []
}

/** Ids that the chosen gas scenes require of a customer's type. */
export function idsByScene(tenantFlag: TenantFlagMap, { gasSceneIds, userType }: WorkingRecord): string[] {
  const name = 'deviceCollectionRequiredByGasLocation'
  if (!flagOn(tenantFlag, name) || !Array.isArray(gasSceneIds)) return []
  const lists = flagExtra(tenantFlag, name)
  return gasSceneIds.flatMap(({ value }: TemplateOption) => (lists[`${value}-${userType}`] ?? []).map(String))
}

/** Marks the fields of a record's repetitions that have to be answered, and no others. */
export function markRequired(record: WorkingRecord, ids: string[]) {
  const model = collectionsOf(record)
  const wanted = new Set(getCollectionRequiredList(record, ids).map(({ key }) => key))
  for (const { sortNo, dataSourceObjs } of model?.parentGroupList ?? []) {
    for (const entry of dataSourceObjs.filter(isDevice)) {
      if (entry.isWrap) {
        for (const field of entry.dataSource) {
          field.required = Number(wanted.has(joinKey(field.enName, sortNo)))
        }
        continue
      }
      const isShown = !model!.value[joinKey(entry.key, sortNo)]?.hidden
      entry.dataSource[0].required = Number(isShown && wanted.has(String(entry.key)))
    }
  }
}
