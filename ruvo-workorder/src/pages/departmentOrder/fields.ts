/*
 * Builds the fields of a search form: two pairs of dates, two texts and three pickers fed from
 * data source paths. The form comes as a function that is passed on to both date pairs and not
 * called here.
 */
import { datePair, TemplateFieldType as Type, type TemplateField, type TemplateValue } from '#ui'

const text = (enName: string, name: string): TemplateField => ({ enName, name, type: Type.textField })

const choice = (enName: string, name: string, dataSourceUrl: string): TemplateField => ({
  enName,
  name,
  type: Type.cascadeField,
  dataSourceUrl,
})

/**
 * Spread into the creation dates only; the completion dates carry no such demand.
 */
const required = { required: 1, clearable: false }

export const searchFields = (form: () => TemplateValue): TemplateField[] => [
  ...datePair(
    form,
    { enName: 'startCreateTime', name: '创建开始时间', ...required },
    { enName: 'endCreateTime', name: '创建截止时间', ...required },
  ),
  text('userName', '用户名'),
  text('userNo', '用户号'),
  choice('typeId', '工单类型：', '/datasource/workorderTypeList1'),
  choice('status', '工单节点：', '/datasource/woStatusQueryList'),
  {
    ...choice('acceptPersonId', '处理人：', '/datasource/acceptPersonList?groupFlag=true'),
    showSearchbar: true,
  },
  ...datePair(
    form,
    { enName: 'startFinishTime', name: '完结开始时间' },
    { enName: 'endFinishTime', name: '完结截止时间' },
  ),
]
