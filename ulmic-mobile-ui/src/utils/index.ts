import type { TemplateField, TemplateRow, TemplateValue } from '../types'

export interface SubmitOptions {
  /** Send the times of photos too. */
  isSaveTime?: boolean
}

/** The form value operations. Those that change a form write into the value record they are given. */
export const Utils = {
  resetTemplatesData(_templates: TemplateRow[], _value: TemplateValue) {},
  resetTemplateData(_template: TemplateField, _value: TemplateValue) {},
  setTemplatesDefaultData(_templates: TemplateRow[], _value: TemplateValue) {},
  setTemplateDefaultData(_template: TemplateField, _value: TemplateValue, _shown = true) {},
  emptyTemplatesData(_templates: TemplateRow[], _value: TemplateValue) {},
  emptyTemplateData(_template: TemplateField, _value: TemplateValue) {},
  setTemplatesData(_templates: TemplateRow[], _value: TemplateValue, _values: unknown[]) {},
  setTemplateData(_template: TemplateField, _value: TemplateValue, _newValue: unknown) {},
  getTemplatesData(_templates: TemplateRow[], value: TemplateValue, _options: SubmitOptions = {}) {
    return { ...value } as Record<string, any>
  },
  getTemplateData(template: TemplateField, value: TemplateValue, _options: SubmitOptions = {}) {
    return { [template.enName]: value[template.enName] } as Record<string, any>
  },
  getTemplateShowData: (template: TemplateField, value: TemplateValue): any => value[template.enName] ?? '',
  getMaxPhotoTime: (_template: TemplateField, _value: TemplateValue, current?: number) => current,
  bdEncrypt: (lng: number, lat: number) => ({ lng, lat }),
  bdDecrypt: (lng: number, lat: number) => ({ lng, lat }),
}
