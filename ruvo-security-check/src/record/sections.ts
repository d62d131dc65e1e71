import { ULMBase } from '#framework'
import { atLeast, joinKey, splitKey, type GroupInstance, type RecordItemModel } from '#shared'
import { Utils } from '#ui'

/** Whether a section has a required field that nobody has answered. */
export const lacksAnswer = ({ value }: RecordItemModel, { sortNo, dataSourceObjs }: GroupInstance) =>
  dataSourceObjs.some(({ key, dataSource }) => {
    const answers = Utils.getTemplatesData(dataSource, value[joinKey(key, sortNo)] ?? {})
    return dataSource.some(({ enName, required }) => required === 1 && ULMBase.isEmpty(answers[enName]))
  })

/** The first section with an item that lacks photos; from now on each such item says so itself. */
export function lacksPhotos({ parentGroupList, value }: RecordItemModel) {
  const lacking = parentGroupList.filter(({ sortNo, dataSourceObjs }) => {
    const faults = dataSourceObjs.map(({ key, dataSource }) => {
      const photos = dataSource.find(({ enName }) => enName === 'recordPhotoList')
      if (!photos?.photoNum) return ''
      const check = atLeast(photos.photoNum)
      photos.checkFuncList = [check]
      return check('', value[joinKey(key, sortNo)]?.recordPhotoList)
    })
    return faults.some(Boolean)
  })
  return lacking[0]
}

/** Takes the answers back to their defaults; photos, remarks and groups that are one form stay. */
export function clearAnswers({ value, templatesMap }: RecordItemModel) {
  for (const [key, held] of Object.entries(value)) {
    const entry = templatesMap[splitKey(key).id]
    if (!entry || entry.isWrap || ULMBase.isEmptyObject(held)) continue
    const [field] = entry.dataSource
    held[field.enName] = field.defaultValue ?? ''
    Utils.resetTemplateData(field, held)
  }
}
