import { ULMBase } from '#framework'
import { Utils, type TemplateField, type TemplateOption, type TemplateValue } from '#ui'
import type { MeterRecord, Order, TaskType } from './types'

/** A meter without a number is chosen by this mark, and sent without one. */
export const NO_NUMBER = 'meterNoIsNull'

/** The kinds of work on a meter, as the server numbers their forms. */
export const MeterWork = {
  installed: 101,
  replaced: 102,
  priced: 114,
  /** These can look a meter up by its number, wherever it is … */
  queried: [101, 102, 114],
  /** … and these among the customer's own. */
  ofCustomer: [104, 105, 106],
}

export const isMeterForm = (type: number) => type >= MeterWork.installed && type <= 109

/** A kind of work that was chosen for an order. */
export const taskOf = (
  order: Order,
  { templetType, value: typeId, label: title }: TemplateOption,
): TaskType => {
  const { id: workerId, userNo = '', addressId = '', orgCode = '' } = order
  return { workerId, templetType, typeId, title, userNo, addressId, orgCode }
}

/** What the pickers of a meter's form offer, with the records behind the choices. */
export interface MeterLists {
  meterNo: Map<string, MeterRecord>
  oldMeterNo: Map<string, MeterRecord>
  models: MeterRecord[]
  /** Something could not be loaded: what is empty may not be so. */
  isPartial?: boolean
}

export const noMeters = (): MeterLists => ({ meterNo: new Map(), oldMeterNo: new Map(), models: [] })

export const orgOf = (orgCode: any): string => (Array.isArray(orgCode) ? orgCode[0]?.value : orgCode) ?? ''

/** A stored record of a meter without a number names it as the pickers do. */
export function withNoNumbers<T extends MeterRecord>(record: T, lists: MeterLists): T {
  const named = (number: 'meterNo' | 'oldMeterNo', id: unknown) => {
    const name = `${id}${NO_NUMBER}`
    return !record[number] && lists[number].has(name) ? { [number]: name } : undefined
  }
  return { ...record, ...named('meterNo', record.meterId), ...named('oldMeterNo', record.oldMeterId) }
}

const labelled = (meters: Map<string, MeterRecord>, description: string): TemplateOption[] =>
  [...meters].map(([value, meter]) => ({
    value,
    label: value.includes(NO_NUMBER) ? `${meter[description] || '无表具型号'}(无表号)` : value,
  }))

export const modelOptions = (models: MeterRecord[]): TemplateOption[] =>
  models.map(({ meterModelLabel: label, meterModelValue: value, manuId }) => ({ label, value, manuId }))

/** What a picker's field holds: a stored value, or the chosen option. */
export const pickedValue = (held: any) => {
  const [picked] = [held].flat()
  return ULMBase.isObject(picked) ? picked.value : picked
}

/** Pickers that the server has given neither options nor their address offer what was loaded. */
export function withMeters(field: TemplateField, lists: MeterLists, models: MeterRecord[]): TemplateField {
  const offered: Record<string, () => TemplateOption[]> = {
    meterModelId: () => modelOptions(models),
    meterNo: () => labelled(lists.meterNo, 'meterModelDes'),
    oldMeterNo: () => labelled(lists.oldMeterNo, 'oldMeterModelDes'),
  }
  const isOpen = !field.dataSourceList?.length && !field.dataSourceUrl
  return isOpen && offered[field.enName] ? { ...field, dataSourceList: offered[field.enName]() } : field
}

/** Copies what a record knows into the fields of its name. */
export function fillFrom(record: MeterRecord | undefined, fields: TemplateField[], form: TemplateValue) {
  for (const field of fields) {
    if (record?.[field.enName] === undefined) continue
    form[field.enName] = record[field.enName]
    Utils.resetTemplateData(field, form)
  }
}

export function emptyFields(fields: TemplateField[], form: TemplateValue) {
  for (const { enName } of fields) form[enName] = Array.isArray(form[enName]) ? [] : ''
}
