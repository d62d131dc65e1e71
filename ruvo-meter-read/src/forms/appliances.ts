import { TemplateFieldType as Type, type TemplateField, type TemplateOption } from '#ui'
import { edit, field } from './types'

/** Lists to choose from, by the server's own names for them. */
export type ApplianceLists = Record<string, TemplateOption[]>

/** Kinds of appliances by the server's codes; there is no 5. */
export const APPLIANCES = [
  { code: 1, name: '民用灶具' },
  { code: 2, name: '热水器' },
  { code: 3, name: '家用锅炉' },
  { code: 4, name: '连接管' },
  { code: 6, name: '吸油烟机' },
]

const EDITABLE = edit(1, 1, 0)
const text = (name: string, enName: string) =>
  field(name, enName, Type.textField, EDITABLE, { placeholder: `请输入${name}` })
const number = (name: string, enName: string, placeholder: string) =>
  field(name, enName, Type.numberField, EDITABLE, { decimalLength: 2, placeholder })
const choice = (name: string, enName: string, dataSourceList: TemplateOption[] = [], ...more: object[]) =>
  field(name, enName, Type.pickerField, EDITABLE, { dataSourceList, clearable: true }, ...more)

const NEEDED = { required: 1 }
const TYPED = { showInputbar: true, inputbarLabel: '人工输入' }

const model = () => text('规格型号', 'guigexinghao')
const brand = (name: string, list?: TemplateOption[]) =>
  choice(`${name}品牌`, 'yongjupinpai', list, NEEDED, { showSearchbar: true })

const purchase = () => [
  field('购买日期', 'gouMaiDateTime', Type.timeField, EDITABLE, {
    ...NEEDED,
    showToday: true,
    clearable: false,
  }),
  text('销售人员', 'xiaoshouren'),
  text('销售网点', 'xiaoshouwd'),
]

/** Several of the server's names mean another thing with each kind. */
const own: Record<number, (lists: ApplianceLists) => TemplateField[]> = {
  1: (lists) => [
    model(),
    brand('灶具', lists.yongjupinpai1),
    choice('安装方式', 'yongjulx', lists.yongjulx1, NEEDED),
    choice('灶具类型', 'zjlx', lists.zjlx, TYPED),
    choice('灶具材质', 'yongjurl', lists.yongjurl, TYPED),
    choice('灶前压力', 'zqylzt', lists.zqylzt),
    number('压力值（pa）', 'zqylz', '请输入压力值'),
  ],
  2: (lists) => [
    model(),
    brand('热水器', lists.yongjupinpai2),
    choice('热水器类型', 'yongjulx', lists.yongjulx2, NEEDED),
    number('热水器容量（L）', 'yongjurl', '请输入热水器容量'),
  ],
  3: (lists) => [
    model(),
    brand('锅炉', lists.yongjupinpai3),
    number('额定热负荷/热流量（KW）', 'yongjurl', '请输入数值'),
  ],
  4: ({ guigexinghao = [], yongjupinpai4 }) => [
    choice('规格型号', 'guigexinghao', guigexinghao, NEEDED, {
      clearable: false,
      defaultValue: guigexinghao[0]?.value ?? '',
    }),
    brand('连接管', yongjupinpai4),
    field('是否自备金属管', 'yongjurl', Type.radioField, EDITABLE, {
      dataSourceList: [
        { label: '是', value: '自备' },
        { label: '否', value: '' },
      ],
    }),
  ],
  6: (lists) => [model(), brand('吸油烟机', lists.yongjupinpai6)],
}

export const applianceFields = (code: number, lists: ApplianceLists) => [...own[code](lists), ...purchase()]
