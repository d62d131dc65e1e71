/*
 * Defines the form rows for a flowmeter visit: customer, device, readings and seals. `entry` gives
 * them a common shape. Rows that depend on an argument are functions returning new arrays, while
 * `patrolRows` is one array shared by its users, so a change to it would reach all of them.
 */
import { TemplateFieldType, type TemplateField } from '#ui'
import { editable } from './switches'

const { phoneField, photoField, pickerField, scanField, textareaField, textField, timeField, numberField } =
  TemplateFieldType

const MOST_PHOTOS = 10
/**
 * Value and label are the same text, so what is stored is what the picker shows.
 */
const OIL = ['正常', '缺油', '过量'].map((label) => ({ label, value: label }))

/**
 * `more` is spread last and can replace the placeholder or any other default.
 */
const entry = (
  enName: string,
  name: string,
  type: number,
  more: Partial<TemplateField> = {},
): TemplateField => ({
  enName,
  name,
  type,
  placeholder: '请输入',
  ...more,
})

/** The customer; what is seldom looked at is folded. */
export const customerRows = (isOpen: boolean): TemplateField[] => [
  entry('userNo', '用户号', textField, editable(0, 0)),
  entry('userName', '用户名', textField, editable(0, 0)),
  entry('mobile', '手机号', phoneField, { ...editable(0, 0), display: 0 }),
  entry('flowmeterMobile', '联系电话', textField, { ...editable(Number(isOpen), 0), display: 0 }),
  entry('addressDesc', '地址', textareaField, { ...editable(0, 0), display: 0 }),
]

/**
 * `most` limits the photos; 10 applies when it is left out or undefined, while 0 is taken as
 * given.
 */
export const flowmeterRows = (most = MOST_PHOTOS): TemplateField[] => [
  entry('meterNo', '流量计表号', textField, editable(0, 0)),
  entry('gasType', '用气性质', textField, editable(0, 0)),
  entry('meterModel', '流量计型号', textField, editable(0, 0)),
  entry('equipmentDes', '系统设备明细', textareaField, { display: 0 }),
  entry('price', '系统单价', textField, { ...editable(0, 0), display: 0 }),
  entry('photosList', '拍照', photoField, { display: 0, fieldLength: most, origin: ['album', 'camera'] }),
]

/** What was read off a flowmeter at a visit. */
export const patrolRows: TemplateField[] = [
  entry('inspectionDate', '巡查日期', textField, editable(0, 0)),
  entry('yearlyInspectionDate', '年检日期', timeField),
  entry('flowmeterTotal', '流量计累积量', textField),
  entry('monthlyGasNum', '月用气量', textField, editable(0, 0)),
  entry('lcdTotal', '液晶累积量', numberField),
  entry('lcdSurplus', '液晶剩余量', numberField),
  entry('instantaneousFlow', '瞬时流量', numberField),
  entry('temperature', '温度', textField),
  entry('pressure', '压力', textField),
  entry('oilInjection', '注油情况', pickerField, { dataSourceList: OIL, clearable: false }),
]

/**
 * The keys are the field names under which the seals are stored, and their order is the order of
 * the rows.
 */
const SEALS = {
  leadSealedInformationDisk: '发讯盘铅封',
  flowmeterFlangeFront: '流量计法兰前',
  flowmeterFlangeBack: '流量计法兰后',
  flowmeterBackCover: '流量计后盖',
  icControllerBody: 'IC卡控制器表体',
  filterGland: '过滤器压盖',
  filterFront: '过滤器前',
  filterBack: '过滤器后',
  flowmeterPreamplifier: '流量计前置放大器',
  watchTray: '表托盘',
  rootsMeterFront: '罗茨表体前',
  rootsMeterBack: '罗茨表体后',
  icControllerFront: 'IC卡控制器前',
  icControllerBack: 'IC卡控制器后',
  other: '其他',
}

export type Seals = Record<string, any>

/** A seal that is not the one that was found is marked. */
export const sealRows = (found: Seals = {}, set: Seals = {}): TemplateField[] =>
  Object.entries(SEALS).map(([enName, name]) => {
    // Nothing is marked while no seals were found at all or the new one is empty. With `other`
    // found as 'A1', setting 'B2' marks it and 'A1' doesn't. Once some seal was found, a new one
    // in a place that had none is marked too.
    const isOther = Object.keys(found).length > 0 && !!set[enName] && set[enName] !== found[enName]
    // The class is bound to the result of this call, so the rows have to be built again after a
    // seal changes.
    return entry(enName, name, scanField, { valueClass: { 'red-text': isOther } })
  })
