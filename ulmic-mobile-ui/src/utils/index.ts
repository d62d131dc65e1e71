import { ULMBase } from '#framework'
import { TemplateFieldType as Type, type TemplateField, type TemplateRow, type TemplateValue } from '../types'
import { bdDecrypt, bdEncrypt } from './coordinates'
import { emptyTemplateData, setDefaults, setTemplateDefaultData } from './defaults'
import { resetTemplateData } from './normalise'
import { getTemplateShowData } from './shownText'
import { getTemplateData, submissionOf, type SubmitOptions } from './submission'

export type { SubmitOptions }

/** Rows of several fields are passed over: a screen that wants their values flattens its list first. */
const singles = (templates: TemplateRow[]) =>
  templates.filter((row): row is TemplateField => !Array.isArray(row) && !ULMBase.isEmpty(row.enName))

function setTemplateData(template: TemplateField, value: TemplateValue, newValue: unknown) {
  if (ULMBase.isEmpty(newValue)) return
  value[template.enName] = newValue
  resetTemplateData(template, value)
}

/** The latest of `current` and the times of the photos that the field holds. */
function getMaxPhotoTime<T>(template: TemplateField, value: TemplateValue, current: T): T {
  const held = value[template.enName]
  let photos: any[] = []
  if (template.type === Type.photoField && Array.isArray(held)) photos = held
  if (template.type === Type.signatureField && held) photos = [held]
  return photos.reduce((latest, { time }) => (time && (!latest || time > latest) ? time : latest), current)
}

/**
 * The form value operations: stored values into the shapes that the form edits, defaults, and the ways out as a
 * submission or as shown text. Those that change a form write into the value record they are given.
 */
export const Utils = {
  resetTemplatesData(templates: TemplateRow[], value: TemplateValue) {
    for (const template of singles(templates)) resetTemplateData(template, value)
  },
  resetTemplateData,
  setTemplatesDefaultData: (templates: TemplateRow[], value: TemplateValue) =>
    setDefaults(singles(templates), value),
  setTemplateDefaultData,
  emptyTemplatesData(templates: TemplateRow[], value: TemplateValue) {
    for (const template of singles(templates)) emptyTemplateData(template, value)
  },
  emptyTemplateData,
  /** `values` belong to the templates by their position. */
  setTemplatesData(templates: TemplateRow[], value: TemplateValue, values: unknown[]) {
    templates.forEach((row, index) => {
      if (!Array.isArray(row)) setTemplateData(row, value, values[index])
    })
  },
  setTemplateData,
  getTemplatesData: (templates: TemplateRow[], value: TemplateValue, options?: SubmitOptions) =>
    submissionOf(singles(templates), value, options),
  getTemplateData,
  getTemplateShowData,
  getMaxPhotoTime,
  bdEncrypt,
  bdDecrypt,
}
