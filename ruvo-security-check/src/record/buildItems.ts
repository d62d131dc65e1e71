/*
 * Builds the models behind the lists of dangers and devices from the tenant's templates and the
 * answers stored so far. Templates are picked by gas type or user type, and stored rows are sorted
 * by repetition number. Each group then adds its items to the model first and its repetitions
 * after, because the repetitions need the entries and numbers gathered from the items. The device
 * list ends with keepKnown, which trims the original answers to the questions the finished model
 * holds.
 */
import {
  addInstances,
  addItem,
  addQuestions,
  emptyModel,
  joinKey,
  questionNode,
  splitKey,
  storedAnswers,
  type CollectionGroup,
  type CollectionItem,
  type ItemEntry,
  type RecordItemModel,
} from '#shared'
import { flagExtra, flagOn, TemplateFieldType, Utils, type TemplateValue } from '#ui'
import { getTaskRecordCollectionTemplate, getTaskRecordProblemTemplate } from '../forms/itemFields'
import type { ItemAround, ItemNode } from '../forms/itemNode'
import type { ByKind, CollectionRecord, ObjectGroup, ObjectItem, ProblemRecord } from './itemTypes'
import type { Id } from './types'

const ANY = '0'
const READ_ONLY = 2

/**
 * An exact match for the kind comes first, then the templates under '0', then an empty list, so
 * callers can loop without a check.
 */
export const groupsFor = <T>(templates: ByKind<T>, kind?: Id) =>
  templates[String(kind)] ?? templates[ANY] ?? []

/**
 * The numbers in _templateType tell the kinds apart once both are in one list: 1 is a danger, 2 a
 * device.
 */
export const dangerNode = (item: ObjectItem): ItemNode => ({
  ...item,
  id: item.objectId,
  title: item.objectName,
  _templateType: 1,
})
export const deviceNode = (item: CollectionItem): ItemNode => ({ ...questionNode(item), _templateType: 2 })

/** Stored answers of an item by repetition; of two for the same one the later counts. */
export const storedDangers = (rows: ProblemRecord[], id: Id) =>
  new Map(
    rows
      .filter(({ objectId }) => String(objectId) === String(id))
      .map((row): [number, TemplateValue] => [Number(row.sortNo) || 0, { ...row, [id]: row.objectValue }]),
  )

/** What the model does not hold was not asked, and must not be cleared at the server. */
export function keepKnown(model: RecordItemModel) {
  // The answers of a wrapped group are known by the names of its fields, those of other items by
  // the key of the entry, so both sorts of name have to be gathered.
  const names = Object.values(model.templatesMap).flatMap(({ key, isWrap, dataSource }) =>
    isWrap ? dataSource.map(({ enName }) => enName) : String(key),
  )
  const known = new Set(names)
  // splitKey takes the repetition off the key, so an answer stays for every repetition of a known
  // item. The model is changed in place and handed back.
  const kept = Object.entries(model.original ?? {}).filter(([key]) => known.has(splitKey(key).id))
  model.original = Object.fromEntries(kept)
  return model
}

/** The dangers to look for, for each of the customer's gas types once. */
export function resetProblemList(
  templates: ByKind<ObjectGroup>,
  gasTypes: Id[],
  problems: ProblemRecord[],
  around: ItemAround,
): RecordItemModel {
  const model = emptyModel()
  for (const group of gasTypes.flatMap((type) => groupsFor(templates, type))) {
    const entries: ItemEntry[] = []
    const numbers: number[] = []
    for (const item of group.childNodeList) {
      // Two gas types can lead to the same item, for instance when both fall back to the templates
      // under '0'. The first group that has the item keeps it.
      if (model.templatesMap[String(item.objectId)]) continue
      const stored = storedDangers(problems, item.objectId)
      const entry: ItemEntry = {
        key: item.objectId,
        title: item.objectName,
        dataSource: getTaskRecordProblemTemplate(dangerNode(item), around),
        defaultCollapse: flagOn(around.tenantFlag, 'problemItemExpandAndCollapse'),
      }
      addItem(model, entry, stored)
      entries.push(entry)
      numbers.push(...stored.keys())
    }
    // Drops a group whose items were all taken by earlier groups. A group that had no items from
    // the start still goes on to addInstances.
    if (group.childNodeList.length && !entries.length) continue
    const { objectId: key, objectName: title, multiFlag } = group
    addInstances(model, { key, title, multiFlag }, entries, numbers)
  }
  return model
}

/** Whether the tenant wants an item of a group that is one form to be answered in this state. */
function requiredIn(around: ItemAround, safecheckState: unknown) {
  const { onOff, value } = around.tenantFlag.deviceCollectionRequiredConfig ?? {}
  // The value is JSON with two comma-separated lists. With collectIds '12,30' and safecheckStates
  // '1,3', state 3 makes item 12 required, and so is each item whose parent is 30.
  const { collectIds = '', safecheckStates = '' } = (onOff && JSON.parse(value || '{}')) || {}
  const ids = String(collectIds).split(',')
  const isWanted = String(safecheckStates).split(',').includes(String(safecheckState))
  return ({ collectionId, parentId }: CollectionItem) =>
    isWanted && (ids.includes(String(collectionId)) || ids.includes(String(parentId)))
}

/** A group that is one form: one entry with a field for each item, and one answer for each repetition. */
function addWrapped(
  model: RecordItemModel,
  group: CollectionGroup,
  collections: CollectionRecord[],
  around: ItemAround,
  isRequired: (item: CollectionItem) => boolean,
) {
  const stored = group.childNodeList.map(({ collectionId }) => storedAnswers(collections, collectionId))
  // Repetition 0 is always there, so that the form shows up before anything has been stored. The
  // set removes numbers that several items share.
  const numbers = [...new Set([0, ...stored.flatMap((rows) => [...rows.keys()])])]
  const entry: ItemEntry = {
    key: group.collectionId,
    title: group.collectionName,
    dataSource: group.childNodeList.flatMap((item) =>
      getTaskRecordCollectionTemplate({ ...deviceNode(item), required: isRequired(item) }, around, true),
    ),
    defaultCollapse: false,
    isWrap: true,
    hiddenRelatedCollectIds: {},
    collectionRecordIdObjs: {},
  }
  for (const sortNo of numbers) {
    const answer: TemplateValue = {}
    entry.dataSource.forEach(({ enName, type }, at) => {
      // The position of a field stands for the position of its item in childNodeList, from which
      // stored was built. Each item must therefore yield exactly one field; one more or less would
      // shift later answers to the wrong question.
      const row = stored[at].get(sortNo)
      const value = String(row?.collectionValue ?? '')
      // An address is stored with further parts after a semicolon, and the field gets only the
      // first: 'A;B' is shown as 'A'.
      answer[enName] = type === TemplateFieldType.addressField ? value.split(';')[0] : value
      // The record's id is kept by field and repetition, as one answer here covers several stored
      // records; it stays empty where nothing was stored.
      entry.collectionRecordIdObjs![joinKey(enName, sortNo)] = row?.collectionRecordId ?? ''
    })
    Utils.resetTemplatesData(entry.dataSource, answer)
    Utils.setTemplatesDefaultData(entry.dataSource, answer)
    model.value[joinKey(entry.key, sortNo)] = answer
  }
  // keepKnown finds the field names through this entry; without it the original answers of the
  // group would be dropped.
  model.templatesMap[String(entry.key)] = entry
  return { entries: [entry], numbers }
}

/** The devices to write down, for the customer's type. */
export function resetDeviceCollectionRecordList(
  templates: ByKind<CollectionGroup>,
  { userType, safecheckState }: { userType?: Id; safecheckState?: unknown },
  collections: CollectionRecord[],
  original: Record<string, string>,
  around: ItemAround,
): RecordItemModel {
  const model = emptyModel(original)
  const isRequired = requiredIn(around, safecheckState)
  const last = around.tenantFlag.showLastCollectionConfig
  // Earlier answers are locked only when the setting is on, has its extra part and that part does
  // not allow editing.
  const isLastFixed =
    !!last?.onOff && !!last.extra && !flagExtra(around.tenantFlag, 'showLastCollectionConfig').editFlag
  for (const group of groupsFor(templates, userType)) {
    const { collectionId: key, collectionName: title, multiFlag } = group
    const isWrap = group.collectionType === 1
    const { entries, numbers } = isWrap
      ? addWrapped(model, group, collections, around, isRequired)
      : addQuestions(model, group, collections, (item) => ({
          dataSource: getTaskRecordCollectionTemplate(deviceNode(item), around),
          defaultCollapse: flagOn(around.tenantFlag, 'problemItemExpandAndCollapse'),
        }))
    const ids = group.childNodeList.map(({ collectionId }) => String(collectionId))
    const stored = new Set(
      collections
        .filter(({ collectionId }) => ids.includes(String(collectionId)))
        .map(({ sortNo }) => Number(sortNo) || 0),
    )
    // Only repetitions with a stored row are locked. With rows for 0 and 2, a new repetition 1 can
    // still be filled in.
    const editFlagOf = (sortNo: number) => (isLastFixed && stored.has(sortNo) ? READ_ONLY : 0)
    addInstances(model, { key, title, multiFlag, isWrap }, entries, numbers, editFlagOf)
  }
  // Has to come last, since it judges by the templates that the loop has put into the model.
  return keepKnown(model)
}
