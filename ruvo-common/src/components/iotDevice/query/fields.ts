import { TemplateFieldType, type TemplateField, type TemplateOption } from '#ui'
import type { OptionLists } from './options'

/** The screen that the filter belongs to. */
export type QueryType = 'device' | 'map' | 'alarm'

const picker = (name: string, enName: string, dataSourceList: TemplateOption[] = []): TemplateField => ({
  name,
  enName,
  type: TemplateFieldType.pickerField,
  dataSourceList,
  showSearchbar: true,
  clearable: false,
})

const text = (name: string, enName: string): TemplateField => ({
  name,
  enName,
  type: TemplateFieldType.textField,
})

/** What a screen can be filtered by. `isAlarm`: the running state chosen is "alarm", which has kinds of its own. */
export function initList(type: QueryType, lists: OptionLists, isAlarm: boolean): TemplateField[] {
  const alarmType = picker('告警类型', 'alarmType', lists.alarmTypeList)
  const fields = [
    picker('机构', 'orgCode', lists.orgCodeList),
    picker('设备分类', 'firstCategory', lists.firstCategoryList),
  ]
  if (type === 'alarm') return [...fields, alarmType]
  fields.push(picker('运行状态', 'runningState', lists.runningStateList))
  if (type === 'map') return fields
  if (isAlarm) fields.push(alarmType)
  return [...fields, text('设备编号', 'deviceNo'), text('客户名', 'userName'), text('地址', 'address')]
}
