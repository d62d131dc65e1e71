import type { TemplateValue } from '#ui'
import { emptyAnswer, freshAnswer, joinKey } from './answers'
import { hideTaken } from './following'
import type {
  CollectionGroup,
  CollectionItem,
  GroupInstance,
  Id,
  ItemEntry,
  RecordItemModel,
  StoredAnswer,
} from './types'

export const emptyModel = (original?: Record<string, string>): RecordItemModel => ({
  value: {},
  templatesMap: {},
  parentGroupList: [],
  ...(original && { original }),
})

/** Each repetition has fields of its own: what one of them must hold is no matter of the others. */
export const ownEntry = (entry: ItemEntry): ItemEntry => ({
  ...entry,
  dataSource: entry.dataSource.map((field) => ({ ...field })),
})

export const repetitionTitle = (title: string, sortNo: number) => (sortNo ? `${title} 新增${sortNo}` : title)

/** Stored answers to a question by repetition; of two for the same one the later counts. */
export const storedAnswers = (rows: StoredAnswer[], id: Id) =>
  new Map(
    rows
      .filter(({ collectionId }) => String(collectionId) === String(id))
      .map((row): [number, TemplateValue] => [
        Number(row.sortNo) || 0,
        { ...row, [id]: row.collectionValue, recordPhotoList: row.photoList },
      ]),
  )

/** Takes a question with its stored answers into a model. */
export function addItem(model: RecordItemModel, entry: ItemEntry, stored: Map<number, TemplateValue>) {
  for (const [sortNo, answer] of new Map([[0, {}], ...stored])) {
    model.value[joinKey(entry.key, sortNo)] = freshAnswer(entry.dataSource, answer)
  }
  model.templatesMap[String(entry.key)] = entry
}

/** Takes the questions of a group into a model; `numbers` are those of the repetitions that were answered. */
export function addQuestions(
  model: RecordItemModel,
  { childNodeList }: CollectionGroup,
  rows: StoredAnswer[],
  describe: (item: CollectionItem) => Pick<ItemEntry, 'dataSource' | 'defaultCollapse'>,
) {
  const numbers: number[] = []
  const entries = childNodeList.map((item): ItemEntry => {
    const { collectionId: key, collectionName: title, hiddenRelatedCollectIds } = item
    const stored = storedAnswers(rows, key)
    const entry = { key, title, hiddenRelatedCollectIds: hiddenRelatedCollectIds ?? {}, ...describe(item) }
    addItem(model, entry, stored)
    numbers.push(...stored.keys())
    return entry
  })
  return { entries, numbers }
}

/** Adds a group's repetitions, those of its stored answers and always the first. */
export function addInstances(
  model: RecordItemModel,
  group: Pick<GroupInstance, 'key' | 'title' | 'multiFlag' | 'isWrap'>,
  entries: ItemEntry[],
  numbers: Iterable<number>,
  editFlagOf: (sortNo: number) => number = () => 0,
) {
  for (const sortNo of [...new Set([0, ...numbers])].sort((a, b) => a - b)) {
    for (const { key, dataSource } of entries) model.value[joinKey(key, sortNo)] ??= emptyAnswer(dataSource)
    const instance: GroupInstance = {
      ...group,
      title: repetitionTitle(group.title, sortNo),
      sortNo,
      editFlag: editFlagOf(sortNo),
      dataSourceObjs: entries.map(ownEntry),
    }
    hideTaken(model, instance)
    model.parentGroupList.push(instance)
  }
}
