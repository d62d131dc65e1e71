import { ULMBase } from '#framework'
import { joinKey, mainAnswer, splitKey, type ItemEntry, type RecordItemModel } from '#shared'
import { Utils, type TemplateValue } from '#ui'
import type { WorkingRecord } from './workingRecord'

const DANGER = 1
const DEVICE = 2

const PUT_RIGHT = ['2', '已处理']

/** A repetition of an item that was answered. These are gathered at every key press: nothing is worked out here. */
export interface AnsweredItemRow {
  key: string
  title: string
  /** So many photos it needs. */
  photoNum?: number
  /** All that was answered; nothing for a field of a group that is one form. */
  held?: TemplateValue
}

/** The danger was put right on the spot. */
export const isPutRight = ({ finishState }: TemplateValue) =>
  PUT_RIGHT.includes(String(finishState?.value ?? finishState))

/** The kinds that an answer stands for. */
export function kindsOf(entry: ItemEntry, answer: unknown) {
  if (entry._templateType !== 3) return { isDanger: entry._templateType !== DEVICE, isDevice: true }
  const options = entry.dataSource[0].dataSourceList ?? []
  const isDevice = (value: string) =>
    options.some((option) => option._subType === DEVICE && String(option.value) === value)
  const chosen = String(answer).split('|')
  return { isDanger: !chosen.every(isDevice), isDevice: chosen.some(isDevice) }
}

function rowOf(key: string, entry: ItemEntry, held: TemplateValue, photoKey: string): AnsweredItemRow {
  const photos = entry.dataSource.find(({ enName }) => enName === 'recordPhotoList')
  return { key, title: entry.title, held, photoNum: photos?.[photoKey] }
}

function answersOf(model?: RecordItemModel) {
  return Object.entries(model?.value ?? {}).flatMap(([key, held]) => {
    const entry = model!.templatesMap[splitKey(key).id]
    return entry ? { key, held, entry, answer: entry.isWrap ? '' : mainAnswer(entry, held) } : []
  })
}

/** The dangers that were found. */
export function problemDataSource({ proAndCollList, problemList }: WorkingRecord): AnsweredItemRow[] {
  return answersOf(proAndCollList ?? problemList).flatMap(({ key, held, entry, answer }) => {
    if (ULMBase.isEmpty(answer)) return []
    if (!proAndCollList) return rowOf(key, entry, held, 'photoNum')
    const isOnly = entry._templateType === DANGER
    return kindsOf(entry, answer).isDanger
      ? rowOf(key, entry, held, isOnly ? 'photoNum' : '_problemPhotoNum')
      : []
  })
}

function wrappedRows(key: string, entry: ItemEntry, held: TemplateValue): AnsweredItemRow[] {
  const sent = Utils.getTemplatesData(entry.dataSource, held)
  return entry.dataSource
    .filter(({ enName }) => !ULMBase.isEmpty(sent[enName]))
    .map(({ enName, name }) => ({ title: name, key: joinKey(enName, splitKey(key).sortNo) }))
}

/** The devices that were written down. */
export function collectionDataSource(record: WorkingRecord): AnsweredItemRow[] {
  const { proAndCollList, deviceCollectionRecordList } = record
  return answersOf(proAndCollList ?? deviceCollectionRecordList).flatMap(({ key, held, entry, answer }) => {
    if (entry.isWrap) return wrappedRows(key, entry, held)
    if (ULMBase.isEmpty(answer)) return []
    if (!proAndCollList) return rowOf(key, entry, held, 'photoNum')
    const { _templateType } = entry
    if (_templateType === DANGER || !kindsOf(entry, answer).isDevice) return []
    return rowOf(key, entry, held, _templateType === DEVICE ? 'photoNum' : '_collectionPhotoNum')
  })
}
