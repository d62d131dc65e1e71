/*
 * Adjusts the fields of a built model to the answers and to the state of the visit. One part
 * attaches photo checks to the repetitions' fields and names an item short of photos among the
 * collected rows; the other inserts or removes the questions about putting a danger right. Both
 * change the model's entries in place, so they need a model whose groups are already filled.
 */
import { ULMBase } from '#framework'
import { atLeast, joinKey, mainAnswer, type ItemEntry, type RecordItemModel } from '#shared'
import { flagOn, type TemplateField, type TenantFlagMap } from '#ui'
import { finishStateSource, nextRectDateSource } from '../forms/subFields'
import { kindsOf, type AnsweredItemRow } from './answered'

const OPEN_DANGERS = 2
const DEVICE = 2

/** So many photos an answer needs; none while the item was not answered. */
function photosWanted(entry: ItemEntry, photos: TemplateField, answer: unknown): number {
  if (ULMBase.isEmpty(answer)) return 0
  if (entry._templateType !== 3) return photos.photoNum || 0
  const { isDanger, isDevice } = kindsOf(entry, answer)
  // An answer can be a danger and a device at once; with 2 photos asked for the one and 3 for the
  // other, 3 are needed, not 5.
  return Math.max(isDanger ? photos._problemPhotoNum || 0 : 0, isDevice ? photos._collectionPhotoNum || 0 : 0)
}

/** Each repetition of an item minds its own photos. */
export function checkPhotos(model: RecordItemModel) {
  for (const { sortNo, dataSourceObjs } of model.parentGroupList) {
    for (const entry of dataSourceObjs) {
      const photos = entry.dataSource.find(({ enName }) => enName === 'recordPhotoList')
      if (!photos) continue
      const check = (label: string, held: unknown) => {
        // The answer is looked up when the check runs, not when it is attached, so a later change
        // of answer changes the number wanted.
        const wanted = photosWanted(entry, photos, mainAnswer(entry, model.value[joinKey(entry.key, sortNo)]))
        return wanted ? atLeast(wanted)(label, held) : ''
      }
      photos.checkFuncList = [check]
    }
  }
}

/** The last item that lacks photos is named. */
export function photoFault(what: string, rows: AnsweredItemRow[]) {
  const lacking = rows.filter(({ held, photoNum = 0 }) => (held?.recordPhotoList || []).length < photoNum)
  const last = lacking[lacking.length - 1]
  return last ? `${what}${last.title}图片数不能小于${last.photoNum}张` : ''
}

const names = ({ relationList }: TemplateField) =>
  (relationList ?? []).flatMap(({ enNameList }) =>
    (enNameList ?? []).map(({ relationEnName }) => relationEnName),
  )

/**
 * Works from the fields without the processing questions and puts these back if they are asked,
 * reusing the field objects already there so that their settings survive.
 */
function withProcessing(entry: ItemEntry, tenantFlag: TenantFlagMap, safecheckState: number) {
  const isDated = flagOn(tenantFlag, 'estimateRectificationDateFlag')
  const known = new Map(entry.dataSource.map((field) => [field.enName, field]))
  const others = entry.dataSource.filter(
    ({ enName }) => enName !== 'finishState' && !(isDated && enName === 'nextRectDate'),
  )
  const isAsked =
    safecheckState === OPEN_DANGERS && others.some((field) => names(field).includes('finishState'))
  if (!isAsked) return others
  // The first field must stay first, because mainAnswer reads the item's answer from it; the
  // processing questions follow directly behind.
  const [first, ...rest] = others
  const date = isDated ? [known.get('nextRectDate') ?? nextRectDateSource(tenantFlag)] : []
  return [first, known.get('finishState') ?? { ...finishStateSource }, ...date, ...rest]
}

/** Only where dangers stay open is it asked which of them, and until when. */
export function askProcessing(model: RecordItemModel, tenantFlag: TenantFlagMap, safecheckState: number) {
  // Repetitions hold copies of the fields, so changing the templates alone would leave the groups
  // as they were.
  const entries = [
    ...Object.values(model.templatesMap),
    ...model.parentGroupList.flatMap(({ dataSourceObjs }) => dataSourceObjs),
  ]
  for (const entry of entries) {
    if (entry._templateType === DEVICE) continue
    const fields = withProcessing(entry, tenantFlag, safecheckState)
    // Compares by identity and order; a second call with the same state leaves the array in place.
    const isSame =
      fields.length === entry.dataSource.length && fields.every((field, at) => field === entry.dataSource[at])
    if (!isSame) entry.dataSource = fields
  }
}
