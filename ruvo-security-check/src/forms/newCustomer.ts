/*
 * Supplies the fields for entering a customer, a place and a meter by hand. Two small builders,
 * one for typed input and one for picked options, hold the shared defaults, and the exported
 * functions combine them and override single properties by spreading later values over them. Since
 * each export is a function, the fields and the default opening date are made afresh at each call.
 */
import { formatTime, toast } from '#framework'
import { TemplateFieldType, type TemplateField, type TemplateOption } from '#ui'

const { pickerField, scanField, textareaField, textField, timeField } = TemplateFieldType

/**
 * The properties in more come last, so they can replace the defaults: the address becomes a
 * textarea and required, and a bar code becomes a scan field, while the placeholder stays.
 */
const typed = (enName: string, name: string, fieldLength: number, more: Partial<TemplateField> = {}) => ({
  enName,
  name,
  type: textField,
  placeholder: '请输入',
  required: 0,
  fieldLength,
  ...more,
})
const picked = (
  enName: string,
  name: string,
  dataSourceList: TemplateOption[],
  required = 0,
): TemplateField => ({
  enName,
  name,
  type: pickerField,
  clearable: false,
  placeholder: '请选择',
  required,
  dataSourceList,
})

/** A customer whom the server does not know yet. */
export const getAddUserTemplates = (
  userTypes: TemplateOption[] = [],
  gasTypes: TemplateOption[] = [],
): TemplateField[] => [
  typed('userNo', '用户号', 20),
  typed('userName', '用户名', 50),
  picked('userTypeId', '用户类型', userTypes, 1),
  picked('gasTypeId', '使用类型', gasTypes, 1),
  typed('addressDesc', '地址', 150, { type: textareaField, required: 1 }),
  typed('mobile', '手机', 20),
  typed('telephone', '电话', 20),
  typed('mailbox', '邮件地址', 100),
  typed('contactUser', '联系人', 50),
  { enName: 'openDate', name: '开户时间', type: timeField, clearable: false, defaultValue: formatTime() },
]

/** Where a customer outside any plan lives. */
export const placeFields = (): TemplateField[] => [
  {
    ...picked('areasId', '片区', [], 1),
    showSearchbar: true,
    dataSourceUrl: '/safecheck/mobile/scatter/areaList',
  },
  {
    ...picked('housingEstateId', '小区', [], 1),
    showSearchbar: true,
    dataSourceUrl: '/safecheck/mobile/scatter/housingEstateList?areasId',
    // The estate list depends on the area, whose field name areasId ends the address above; the
    // message asks for the area to be chosen first.
    withoutOptions: () => toast.show('请先选择片区'),
  },
]

/**
 * The direction is named inletDirectionId here, while the correction form in meterForm.ts calls it
 * inletDirection, so values cannot be carried from one form to the other by name alone.
 */
export const getAddMeterTemplates = (
  meterTypes: TemplateOption[] = [],
  directions: TemplateOption[] = [],
): TemplateField[] => [
  typed('meterNo', '表钢号', 50, { required: 1 }),
  picked('meterTypeId', '表类型', meterTypes, 1),
  typed('meterSealNo', '表封号', 50),
  picked('inletDirectionId', '表向', directions),
  typed('meterStandard', '表具规格', 50),
]

/** Codes by which a meter is found again. */
export const codeFields = (tag: TemplateField): TemplateField[] => [
  typed('barCodeId', '条形码', 40, { type: scanField }),
  { ...typed('rfId', 'RFID', 40), type: tag.type },
]
