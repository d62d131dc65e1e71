/*
 * Describes the inputs of a building site's form: the site, how it is watched over, by whom, and
 * its photos. `siteFields` builds a new list on each call and puts the given staff choices into
 * both staff pickers, so the list depends on its arguments alone. The small builders above it fill
 * in what the pickers share. `checkFrequency` is handed over as a function and answers with a
 * message, or with an empty text when all is well.
 */
import { TemplateFieldType, type TemplateField, type TemplateOption } from '#ui'
import { textLine } from '../../forms/fields'
import type { Choices } from '../../forms/options'

const { multiPickerField, photoField, pickerField, textareaField, timeField } = TemplateFieldType

const PHONE = /^[\u4e00-\u9fa5\w]*$/
export const checkPhone = (phone: string) => (PHONE.test(phone) ? '' : '请输入正确的联系人电话')

/**
 * An empty or absent text passes too, as the pattern allows zero digits: "12" is fine, "1234" and
 * "1.5" are not.
 */
const checkFrequency = (_label: string, text?: string) =>
  /^\d{0,3}$/.test(text ?? '') ? '' : '请输入三位以内数字'

/**
 * `more` is spread last and so wins over what stands before it. That is how a picker becomes one
 * for several choices, and how `staff` can replace the empty option list.
 */
const picker = (name: string, enName: string, options: TemplateOption[], more = {}): TemplateField => ({
  name,
  enName,
  type: pickerField,
  placeholder: '请选择',
  dataSourceList: options,
  ...more,
})
/**
 * Values are texts counted from "1", so the order of the names decides what is stored: 重点看护, the
 * second care level, is "2". A new name belongs at the end, or the later ones change their values.
 */
const choices = (...names: string[]) => names.map((label, at) => ({ label, value: String(at + 1) }))

/** `attentions`: only some utilities choose what has to be minded from a list. */
export const siteFields = (staff: Choices, attentions?: Choices): TemplateField[] => [
  textLine('工地名称', 'constructionName', { required: 1 }),
  textLine('工地负责人', 'constructionResponsibleName'),
  textLine('施工单位', 'constructionCompany', { clearable: false }),
  ...(attentions
    ? [picker('注意事项选择：', 'constructionAttentionChose', [], { ...attentions, type: multiPickerField })]
    : []),
  textLine('看护注意事项', 'constructionAttention', { type: textareaField }),
  textLine('影响管网描述', 'influenceWebsiteDesc'),
  textLine('施工范围', 'constructionScope'),
  picker('看护等级', 'careLevel', choices('普通看护', '重点看护', '蹲守看护'), { required: 1 }),
  textLine('看护频次', 'careFrequency', { checkFuncList: [checkFrequency] }),
  picker(
    '频次单位',
    'careFrequencyUnit',
    ['天/次', '次/天'].map((unit) => ({ label: unit, value: unit })),
  ),
  picker('看护责任人', 'careLiableName', [], { ...staff, showSearchbar: true }),
  picker('看护执行人', 'careExecName', [], { ...staff, showSearchbar: true, type: multiPickerField }),
  { name: '施工开始时间', enName: 'startTime', type: timeField, timeType: 'datetime' },
  picker('施工是否合法', 'isLawful', [
    { label: '合法', value: '1' },
    { label: '不合法', value: '0' },
  ]),
  textLine('工地定位地址', 'constructionAddress', { type: textareaField, addEdit: 0 }),
  textLine('工地地址描述', 'constructionAddressDescribe'),
  { name: '施工许可证', enName: 'licencePhotoUrl', type: photoField, enforce: true },
  { name: '工地照片', enName: 'constructionPhotoUrl', type: photoField, enforce: true },
]
