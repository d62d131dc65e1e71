/*
 * Describes the form for a temporary task and turns the given templates into the options of its
 * picker. An inner list groups the duration's number and its unit into one row, where `flex`
 * shares the width 3 to 1. Start date and inspector have `addEdit: 0`, unlike the other fields.
 */
import { TemplateFieldType, type TemplateRow } from '#ui'
import type { Template } from '../../record/types'

const { numberField, pickerField, textareaField, textField, timeField } = TemplateFieldType

/**
 * The value is the word itself, so the chosen unit is held as text, such as "天". Hours are listed
 * but disabled.
 */
const units = [
  { label: '时', value: '时', disabled: true },
  { label: '天', value: '天' },
  { label: '月', value: '月' },
]

/** A temporary task: what is to be done, from today on, by the user himself. */
export const taskFields = (templates: Template[]): TemplateRow[] => [
  { name: '任务名称', enName: 'planName', type: textField, required: 1, placeholder: '请输入' },
  { name: '开始时间', enName: 'beginTime', type: timeField, timeType: 'date', required: 1, addEdit: 0 },
  [
    {
      name: '执行时长',
      enName: 'cycle',
      type: numberField,
      required: 1,
      placeholder: '请输入',
      style: { flex: 3 },
    },
    { name: '', enName: 'cycleUnit', type: pickerField, dataSourceList: units, style: { flex: 1 } },
  ],
  {
    name: '模板类型',
    enName: 'templateId',
    type: pickerField,
    required: 1,
    showSearchbar: true,
    placeholder: '请选择',
    dataSourceList: templates.map(({ id, tempName }) => ({ label: tempName, value: id })),
  },
  { name: '巡检人', enName: 'staffName', type: textareaField, required: 1, addEdit: 0 },
]
