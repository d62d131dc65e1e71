/*
 * Puts dangers and devices into one list, and asks a question that exists as both only once.
 * joinGroups brings the two sorts of template into a common shape, joins groups with the same id
 * and merges choice questions that match. For every node that is left, the stored answers of its
 * kind are read, and storedBoth brings them together by repetition number. The entries and numbers
 * of a group then go to addInstances, and keepKnown trims the original answers at the end.
 */
import {
  addInstances,
  addItem,
  emptyModel,
  storedAnswers,
  type CollectionGroup,
  type ItemEntry,
  type RecordItemModel,
} from '#shared'
import { flagOn, type TemplateValue } from '#ui'
import { getTaskRecordProAndCollTemplate } from '../forms/itemFields'
import type { ItemAround, ItemNode } from '../forms/itemNode'
import { dangerNode, deviceNode, groupsFor, keepKnown, storedDangers } from './buildItems'
import type { ByKind, CollectionRecord, ObjectGroup, ProblemRecord } from './itemTypes'
import type { Id } from './types'

const DANGER = 1
const DEVICE = 2
const BOTH = 3

interface Group {
  id: Id
  title: string
  multiFlag?: boolean
  sort: number
  nodes: ItemNode[]
}

/**
 * A missing sort counts as 0. Equal ones are ordered by id with numbers read as numbers, so '9'
 * comes before '10'.
 */
const bySort = <T extends { sort?: number; id: Id }>(a: T, b: T) =>
  (a.sort ?? 0) - (b.sort ?? 0) || String(a.id).localeCompare(String(b.id), undefined, { numeric: true })

/** An item with its options marked by their kind, and those that a repetition offers as well. */
function prepared(node: ItemNode, isRepeatable?: boolean): ItemNode {
  // The copied options carry their kind because merging mixes them in one list, where the question
  // can no longer tell it. Sorting the copy leaves the template's own order alone.
  const subList = (node.subList ?? [])
    .map((option) => ({ ...option, _subType: node._templateType }))
    .sort((a, b) => Number(a.subId) - Number(b.subId))
  // Kept for each kind apart: after a merge of a repeatable danger with a device that is not, only
  // the danger's options are in the list.
  const multiIdList = isRepeatable ? subList.map(({ subId }) => subId) : []
  return { ...node, subList, multiIdList, multiFlag: isRepeatable }
}

const isChoice = ({ editType }: ItemNode) => editType >= 2 && editType <= 5
/**
 * The first node must still be a plain danger. Once merged its type is BOTH, so a second device
 * with the same id is not merged into it again.
 */
const canMerge = (a: ItemNode, b: ItemNode) =>
  a._templateType === DANGER && String(a.id) === String(b.id) && a.editType === b.editType && isChoice(a)

/** One question for both kinds: its options say which they are. */
const merged = (danger: ItemNode, device: ItemNode): ItemNode => ({
  ...danger,
  _templateType: BOTH,
  subList: [...danger.subList!, ...device.subList!].sort((a, b) => Number(a.subId) - Number(b.subId)),
  multiIdList: [...danger.multiIdList!, ...device.multiIdList!],
  multiFlag: danger.multiFlag || device.multiFlag,
  hiddenRelatedCollectIds: device.hiddenRelatedCollectIds,
  defaultVal: device.defaultVal,
  searchFlag: danger.searchFlag || device.searchFlag,
  spreadFlag: danger.spreadFlag || device.spreadFlag,
  photoFlag: danger.photoFlag || device.photoFlag,
  _problemPhotoNum: danger.photoNum,
  _collectionPhotoNum: device.photoNum,
  photoNum: undefined,
})

function joinGroups(dangers: ObjectGroup[], devices: CollectionGroup[]) {
  const groups: Group[] = dangers
    .filter(({ childNodeList }) => childNodeList.length)
    .map(({ objectId: id, objectName: title, multiFlag, sort = 0, childNodeList }) => {
      const nodes = childNodeList.map((item) => prepared(dangerNode(item), multiFlag))
      return { id, title, multiFlag, sort, nodes }
    })
  for (const { collectionId: id, collectionName: title, multiFlag, sort = 0, childNodeList } of devices) {
    if (!childNodeList.length) continue
    const nodes = childNodeList.map((item) => prepared(deviceNode(item), multiFlag))
    // Ids are compared as text, since one side may have numbers. The joined group keeps the title
    // and sort of the one that was there first.
    const same = groups.find((group) => String(group.id) === String(id))
    if (!same) {
      groups.push({ id, title, multiFlag, sort, nodes })
      continue
    }
    for (const node of nodes) {
      const at = same.nodes.findIndex((other) => canMerge(other, node))
      // A device without a matching danger, or with another editType, stands in the group as a
      // question of its own.
      if (at < 0) same.nodes.push(node)
      else same.nodes[at] = merged(same.nodes[at], node)
    }
  }
  // Devices were added behind the dangers, so the order is only right after sorting again.
  for (const group of groups) group.nodes.sort(bySort)
  return groups.sort(bySort)
}

/** Stored answers of an item that is both: several choices are joined, of single ones the danger counts. */
function storedBoth(
  dangers: Map<number, TemplateValue>,
  devices: Map<number, TemplateValue>,
  node: ItemNode,
) {
  // The later spread wins, so for a repetition that both have, the danger's answer replaces the
  // device's. Repetitions that only one kind has are kept as they are.
  const answers = new Map([...devices, ...dangers])
  for (const [sortNo, danger] of dangers) {
    const device = devices.get(sortNo)
    // Choice questions with an editType below 4 take one answer, so the danger's stands alone.
    // From 4 on both are joined: '1|2' and '7' become '1|2|7'.
    if (!device || node.editType < 4) continue
    // An empty side is left out, or the joined text would begin or end with a stray bar.
    const choices = [danger[node.id], device[node.id]].filter(Boolean)
    answers.set(sortNo, {
      ...danger,
      [node.id]: choices.join('|'),
      recordPhotoList: [...(danger.recordPhotoList ?? []), ...(device.recordPhotoList ?? [])],
      collectionRecordId: device.collectionRecordId ?? '',
    })
  }
  return answers
}

export interface CombinedGiven {
  problemTemplates: ByKind<ObjectGroup>
  collectionTemplates: ByKind<CollectionGroup>
  gasTypes: Id[]
  userType?: Id
  problems: ProblemRecord[]
  collections: CollectionRecord[]
  original: Record<string, string>
}

/** Dangers and devices in one list. */
export function resetProAndCollList(given: CombinedGiven, around: ItemAround): RecordItemModel {
  const { gasTypes, problems, collections } = given
  const model = emptyModel(given.original)
  // Only the last gas type counts here, while resetProblemList goes through all of them. Without
  // any gas type the lookup falls back to the templates under '0'.
  const dangers = groupsFor(given.problemTemplates, gasTypes[gasTypes.length - 1])
  for (const group of joinGroups(dangers, groupsFor(given.collectionTemplates, given.userType))) {
    const entries: ItemEntry[] = []
    const numbers: number[] = []
    for (const node of group.nodes) {
      // An id is built once in the whole model; later nodes with the same id are passed over.
      if (model.templatesMap[String(node.id)]) continue
      // The store of the other kind is not searched, so a plain danger cannot pick up a device's
      // answer that happens to have the same id.
      const asDanger = node._templateType === DEVICE ? new Map() : storedDangers(problems, node.id)
      const asDevice = node._templateType === DANGER ? new Map() : storedAnswers(collections, node.id)
      const stored = storedBoth(asDanger, asDevice, node)
      const entry: ItemEntry = {
        key: node.id,
        title: node.title,
        dataSource: getTaskRecordProAndCollTemplate(node, around),
        multiFlag: !!node.multiFlag,
        hiddenRelatedCollectIds: node.hiddenRelatedCollectIds ?? {},
        _templateType: node._templateType,
        defaultCollapse: flagOn(around.tenantFlag, 'problemItemExpandAndCollapse'),
      }
      addItem(model, entry, stored)
      entries.push(entry)
      numbers.push(...stored.keys())
    }
    // The group can be repeated as soon as one of its entries can, whichever kind that came from.
    const multiFlag = entries.some((entry) => entry.multiFlag)
    addInstances(model, { key: group.id, title: group.title, multiFlag }, entries, numbers)
  }
  return keepKnown(model)
}
