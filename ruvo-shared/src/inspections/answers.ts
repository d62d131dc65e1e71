/*
 * Turns the problems and collected answers of a finished inspection into sections of preview rows,
 * one section for each pairing of group and repetition number. Both kinds of record find their
 * section through the same lookup, which opens it on first use, and push their rows in input
 * order. Collected answers either get sections of their own or are merged into those already made
 * from the problems. That merge takes the row behind an answer as its photos, so the problem rows
 * must have been built with `isCombined`.
 */
import { ULMBase } from '#framework'
import type { AnswerRow, FinishedCollection, FinishedProblem, GroupSection, RecordView } from './types'

const { isEmpty } = ULMBase
const FILES = 1
/** Kinds of items that are answered by choosing. */
const CHOICES = [2, 3, 4, 5]

/**
 * A missing, empty or non-numeric number counts as 0, the group itself, and so puts no number into
 * a title.
 */
const numberOf = ({ sortNo }: { sortNo?: string | number }) => Number(sortNo) || 0

/** The section of an answer's group; a repeated group has its number in the title. */
function sectionFor(sections: GroupSection[], place: { parentId: any; sortNo?: any }, parentName: string) {
  const { parentId, sortNo } = place
  const known = sections.find((section) => section.parentId === parentId && section.sortNo === sortNo)
  if (known) return known
  const title = numberOf(place) ? `${parentName} 新增${sortNo}` : parentName
  const section: GroupSection = { title, parentId, sortNo, dataSource: [] }
  sections.push(section)
  return section
}

/** Brings the repetitions of a group into the order of their numbers; other groups keep their places. */
export function sortPreview(sections: GroupSection[]) {
  const places = new Map<unknown, number[]>()
  sections.forEach(({ parentId }, at) => places.set(parentId, [...(places.get(parentId) ?? []), at]))
  // If group 1 stands at places 0 and 2 with the numbers 2 and 0, and group 2 at place 1, the two
  // sections of group 1 swap and place 1 is untouched. `sorted` is complete before the first
  // write, so no section gets lost.
  for (const own of places.values()) {
    const sorted = own.map((at) => sections[at]).sort((a, b) => numberOf(a) - numberOf(b))
    own.forEach((at, position) => (sections[at] = sorted[position]))
  }
  return sections
}

function problemRows(
  problem: FinishedProblem,
  { isCombined, hasRectDate, isVersion }: RecordView,
): AnswerRow[] {
  const { objectId, sortNo, editType, changedWayVal, nextRectDate } = problem
  const answer: AnswerRow = {
    title: isVersion ? problem.descString : problem.descString || problem.objectName,
    value: problem.objectSubVal,
    enName: objectId,
    class: 'red-text',
    sortNo,
    editType,
  }
  const photos: AnswerRow = { title: '照片', value: problem.recordPhotoList ?? [], type: FILES, sortNo }
  const mending: AnswerRow[] = []
  if (!isEmpty(changedWayVal)) mending.push({ title: '整改方式', value: changedWayVal })
  if (hasRectDate && !isEmpty(nextRectDate)) mending.push({ title: '预计整改时间', value: nextRectDate })
  // Combined rows have the photos directly behind the answer, because `addCollections` takes these
  // two as a pair.
  const rows = isCombined ? [answer, photos, ...mending] : [answer, ...mending, photos]
  rows.push({ title: '备注', value: problem.remark })
  if (!isVersion) rows.push({ title: '处理状态', value: problem.finishStateVal })
  return rows
}

export function problemSections(problems: FinishedProblem[] = [], view: RecordView) {
  const sections: GroupSection[] = []
  for (const problem of problems) {
    sectionFor(sections, problem, problem.parentProblemName).dataSource.push(...problemRows(problem, view))
  }
  return sections
}

const answerRow = ({
  collectionName,
  collectionValue,
  collectionId,
  sortNo,
  editType,
}: FinishedCollection) => ({
  title: collectionName,
  value: collectionValue,
  enName: collectionId,
  sortNo,
  editType,
})

const photoRow = ({ photoList, sortNo }: FinishedCollection): AnswerRow => ({
  title: '照片',
  value: photoList ?? [],
  type: FILES,
  sortNo,
})

export function collectionSections(collections: FinishedCollection[] = []) {
  const sections: GroupSection[] = []
  for (const collection of collections) {
    const { dataSource } = sectionFor(sections, collection, collection.parentCollectionName)
    dataSource.push(answerRow(collection))
    // An answer without photos gets no photo row here, whereas `addCollections` adds even an empty
    // one to keep its pairs whole.
    if (collection.photoList?.length) dataSource.push(photoRow(collection))
  }
  return sections
}

/** Puts collected answers beside the problems of the same items; what was chosen in both ways is one answer. */
export function addCollections(sections: GroupSection[], collections: FinishedCollection[] = []) {
  for (const collection of collections) {
    const { collectionId, sortNo, editType, collectionValue, photoList = [] } = collection
    const { dataSource } = sectionFor(sections, collection, collection.parentCollectionName)
    const at = dataSource.findIndex((row) => row.enName === collectionId && row.sortNo === sortNo)
    const isSame = at >= 0 && dataSource[at].editType === editType && CHOICES.includes(Number(editType))
    if (isSame) {
      const [answer, photos] = dataSource.slice(at, at + 2)
      // "是" and "胶管|波纹管" become "是|胶管|波纹管"; empty values are dropped first, so no stray "|"
      // appears.
      answer.value = [answer.value, collectionValue].filter((value) => !isEmpty(value)).join('|')
      // A new array, since the row may hold the problem's own `recordPhotoList`, which must not
      // grow with each preview.
      photos.value = [...photos.value, ...photoList]
    } else {
      dataSource.push(answerRow(collection), photoRow(collection))
    }
  }
  return sections
}
