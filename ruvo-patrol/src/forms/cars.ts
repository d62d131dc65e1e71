/*
 * Holds a table of three kinds of vehicle entries, for maintenance, use and refuelling, each with
 * its texts, its url and a function that builds its form. The forms are built on call because the
 * refuelling one depends on the fuels passed in and on the fuel already chosen.
 */
import { TemplateFieldType, type TemplateField, type TemplateOption } from '#ui'
import { atMost, decimals, textLine } from './fields'
import type { Choices } from './options'

const { photoField, pickerField } = TemplateFieldType
export const checkAmount = decimals(5, '请输入数字，最多精确到小数点五位')

/**
 * One object is shared by the forms of all three kinds, so a change made to it in place would show
 * in each of them.
 */
const photos: TemplateField = {
  name: '拍照（发票/清单）',
  enName: 'photoUrl',
  type: photoField,
  enforce: true,
}

export interface FuelType extends TemplateOption {
  fuelModels: string[]
}

interface CarKind {
  /** As the screens name it to each other. */
  type: string
  button: string
  title: string
  url: string
  /** As the server names its entries, and the tab that lists them. */
  entries: string
  tab: string
  fields: (fuels: Choices, chosen?: FuelType) => TemplateField[]
}

/** What can be written down about a vehicle. */
export const KINDS: CarKind[] = [
  {
    type: 'maintain',
    button: '保养',
    title: '保养维修',
    url: '/app/car/addMaintenance',
    entries: 'maintenance',
    tab: '保养记录',
    fields: () => [
      textLine('保养维修内容', 'remark', { checkFuncList: [atMost(16)] }),
      textLine('保养人', 'staffName', { addEdit: 0 }),
      textLine('费用（元）', 'cost', { checkFuncList: [checkAmount] }),
      photos,
    ],
  },
  {
    type: 'usering',
    button: '使用',
    title: '使用登记',
    url: '/app/car/addUse',
    entries: 'use',
    tab: '使用记录',
    fields: () => [
      textLine('使用说明', 'remark', { checkFuncList: [atMost(16)] }),
      textLine('使用人', 'staffName', { addEdit: 0 }),
      textLine('使用部门', 'department'),
      photos,
    ],
  },
  {
    type: 'oiling',
    button: '加油',
    title: '加油登记',
    url: '/app/car/addRefuel',
    entries: 'refuel',
    tab: '加油记录',
    // The models come from the chosen fuel, so the fields have to be built again when that choice
    // changes; before a choice the list of models is empty. A fuel with two `fuelModels` gives two
    // options, each with the same text as label and value.
    fields: (fuels, chosen) => [
      { name: '类型', enName: 'fuelType', type: pickerField, ...fuels },
      {
        name: '型号',
        enName: 'fuelModel',
        type: pickerField,
        dataSourceList: (chosen?.fuelModels ?? []).map((model) => ({ label: model, value: model })),
      },
      textLine('加油量（L）', 'fuelCharge'),
      textLine('金额（元）', 'cost', { checkFuncList: [checkAmount] }),
      photos,
    ],
  },
]
