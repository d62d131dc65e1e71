import type { TemplateField, TemplateValue } from '../../types'

/** Fields that are drawn under one heading. */
export interface TemplateGroup {
  title?: string
  titleIcon?: string
  templetDetailList: TemplateField[]
}

/** What the records belong to: a task type, an audit item. */
export interface SubRecordType {
  typeId: string | number
  /** Names the popup and, with its position, each record. */
  title: string
  [key: string]: any
}

/** The server's side. What these reject with is told to the user. */
export interface SubRecordSource<T extends SubRecordType = any> {
  loadTemplate(type: T): Promise<TemplateGroup[]>
  loadList(type: T): Promise<TemplateValue[]>
  save(type: T, record: TemplateValue): Promise<unknown>
  /** `data` is the record as it was loaded, `record` what its form submits now. */
  update(type: T, record: TemplateValue, data: TemplateValue): Promise<unknown>
  remove(type: T, data: TemplateValue): Promise<unknown>
}
