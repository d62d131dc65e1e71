import { ULMBase } from '#framework'
import { TemplateFieldType, Utils, type TemplateField, type TemplateValue } from '#ui'
import type { GroupInstance, Id, ItemEntry, RecordItemModel } from './types'

export const joinKey = (id: Id, sortNo: number) => `${id}-${sortNo}`

export function splitKey(key: string) {
  const [id, sortNo = '0'] = key.split('-')
  return { id, sortNo: Number(sortNo) }
}

/** An answer without any entry, in the shape that the form's fields edit. */
export function emptyAnswer(fields: TemplateField[]): TemplateValue {
  const answer: TemplateValue = {}
  fields.forEach(({ enName, type, dataSourceList, defaultValue }, at) => {
    // A switch takes its default unless one of its options was chosen.
    if (type === TemplateFieldType.switchField) answer[enName] = { ...dataSourceList?.[0] }
    // A day beside the answer stands there before anybody answers.
    if (type === TemplateFieldType.timeField && at) answer[enName] = defaultValue
  })
  Utils.resetTemplatesData(fields, answer)
  return answer
}

/** An answer with the defaults for what it doesn't hold. */
export function freshAnswer(fields: TemplateField[], answer: TemplateValue = {}) {
  Utils.resetTemplatesData(fields, answer)
  Utils.setTemplatesDefaultData(fields, answer)
  return answer
}

/** What was answered to the question itself, as it is sent. */
export function mainAnswer({ key, dataSource: [field] }: ItemEntry, answer?: TemplateValue) {
  return field && answer ? Utils.getTemplateData(field, answer)[String(key)] : ''
}

/** Whether a section holds an answer, or asks for one. */
export function isWorthOpening(model: RecordItemModel, instance: GroupInstance, opensRequired: boolean) {
  return instance.dataSourceObjs.some((entry) => {
    const held = model.value[joinKey(entry.key, instance.sortNo)]
    if (opensRequired && entry.dataSource.some(({ required }) => required === 1)) return true
    if (!entry.isWrap) return !ULMBase.isEmpty(mainAnswer(entry, held))
    return Object.values(Utils.getTemplatesData(entry.dataSource, held ?? {})).some(Boolean)
  })
}
