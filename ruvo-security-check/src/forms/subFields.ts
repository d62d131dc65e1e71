/*
 * Makes the fields that hang below an item: state, date, level, way, measures, photos and remark
 * of a danger, and the photos of a device. dangerSubFields puts those of a danger in order and
 * leaves out the ones that the tenant's flags, the loaded lists or the item itself do not call
 * for. Some builders are also used outside it: the repair form takes changeWay and measures, and
 * the record form takes nextRectDay.
 */
import { formatTime } from '#framework'
import { photosField } from '#shared'
import { flagOn, TemplateFieldType, type TemplateField, type TenantFlagMap } from '#ui'
import type { ItemAround, ItemNode } from './itemNode'
import { photoRules, voiceInput } from './switches'

const { htmlField, pickerField, switchField, textField, timeField } = TemplateFieldType

const DAY = 86_400_000
const MOST_PHOTOS = 6
const LONGEST_REMARK = 200

/** Whether a danger is still open. */
export const finishStateSource: TemplateField = {
  enName: 'finishState',
  name: '处理状态',
  type: switchField,
  class: 'subItem',
  dataSourceList: [
    { title: '未处理', value: 1, color: '#459dee' },
    { title: '已处理', value: 2, color: '#07C160' },
  ],
  relationList: [{ relationValue: '1', enNameList: [{ relationEnName: 'nextRectDate' }] }],
}

/** The day by which the tenant wants dangers put right. */
export function nextRectDay(tenantFlag: TenantFlagMap) {
  // A day count that is missing or not a number becomes 0, which gives today. With the flag on and
  // a value of '7', the result lies 7 × 86,400,000 ms ahead, a week from now.
  const days = flagOn(tenantFlag, 'nextCorrectTimeFlag') ? Number(tenantFlag.nextCorrectTime) || 0 : 0
  return formatTime(Date.now() + days * DAY)
}

/**
 * A function and not a constant, so that the default date is worked out when the form is built.
 */
export const nextRectDateSource = (tenantFlag: TenantFlagMap): TemplateField => ({
  enName: 'nextRectDate',
  name: '预计整改时间',
  type: timeField,
  class: 'subItem',
  clearable: false,
  timeMin: 'now',
  defaultValue: nextRectDay(tenantFlag),
})

/**
 * Photo limits by _templateType, for items that are not combined.
 */
const CATEGORIES: Record<number, string> = {
  1: 'problemRegistrationList',
  2: 'informationCollectionList',
}

export function photoSubField(node: ItemNode, around: ItemAround, isCombined: boolean): TemplateField {
  // A combined item counts under twoInOneList whatever its type. When the tenant set no limit for
  // the kind, the field allows 6.
  const category = isCombined ? 'twoInOneList' : CATEGORIES[node._templateType]
  const { _problemPhotoNum, _collectionPhotoNum } = node
  return photosField(node, {
    fieldLength: around.photoCountsObj[category] ?? MOST_PHOTOS,
    ...photoRules(around.tenantFlag),
    otherData: around.otherData,
    beforeAction: around.beforeAction,
    ...(node._templateType === 3 && { _problemPhotoNum, _collectionPhotoNum }),
  })
}

function dangerLevel(node: ItemNode, { tenantFlag, hiddenDangerLevelList }: ItemAround): TemplateField {
  const isFixed = flagOn(tenantFlag, 'appProblemLevelCanBeModified')
  return {
    enName: 'hiddenDangerLevel',
    name: '隐患等级',
    type: pickerField,
    class: 'subItem',
    dataSourceList: hiddenDangerLevelList,
    defaultValue: String(node.hiddenDangerLevel ?? ''),
    addEdit: Number(!isFixed),
    modifyEdit: Number(!isFixed),
    viewEdit: 0,
  }
}

/**
 * Takes just the parts of the item and its surroundings that it needs, which lets the repair form
 * pass a danger in place of an item.
 */
export function changeWay(
  node: Pick<ItemNode, 'changedWay' | 'changeWay'>,
  { changeWayList }: Pick<ItemAround, 'changeWayList'>,
): TemplateField {
  // An empty changedWay gives way to changeWay. If both are empty, the split yields one empty id,
  // which normally matches no entry.
  const ids = (node.changedWay || node.changeWay || '').split(',')
  // Keeps the order of the ids and drops those that the list does not know. For '3,1,9' with ways
  // 1 and 3 loaded, the options are 3 and 1, and 3 becomes the default.
  const dataSourceList = ids.flatMap((id) => {
    const way = changeWayList.find(({ dictId }) => String(dictId) === id)
    return way ? { label: way.dictName, value: way.dictId } : []
  })
  return {
    enName: 'changedWay2',
    name: '整改方式',
    type: pickerField,
    class: 'subItem',
    dataSourceList,
    defaultValue: dataSourceList[0]?.value ?? '',
  }
}

/**
 * Line breaks and vertical bars both become <br>, so 'a|b' shows on two lines. Both edit switches
 * are 0, as this is text to read and not an answer.
 */
export const measures = (text: string): TemplateField => ({
  enName: 'measures',
  name: '',
  type: htmlField,
  class: 'subItem',
  addEdit: 0,
  modifyEdit: 0,
  defaultValue: `整改措施：${text.replace(/[\r\n|]/g, '<br>')}`,
})

/** What is asked about a danger that was found. */
export function dangerSubFields(node: ItemNode, around: ItemAround, isCombined: boolean): TemplateField[] {
  const remark: TemplateField = {
    enName: 'remark',
    name: '备注',
    type: textField,
    class: 'subItem',
    placeholder: '请输入备注',
    fieldLength: LONGEST_REMARK,
    voice: voiceInput(around.commonTenantFlag),
  }
  const isDated = flagOn(around.tenantFlag, 'estimateRectificationDateFlag')
  // The state is copied because finishStateSource is one shared object, and a property set on one
  // danger's field would otherwise show on the others. The copy is shallow: its option and
  // relation lists are still shared and must not be changed in place.
  const fields = [
    { ...finishStateSource },
    isDated && nextRectDateSource(around.tenantFlag),
    !!around.hiddenDangerLevelList.length && dangerLevel(node, around),
    !!around.changeWayList.length && changeWay(node, around),
    !!node.changeMeasure && measures(node.changeMeasure),
    !!node.photoFlag && photoSubField(node, around, isCombined),
    remark,
  ]
  // Takes out the entries whose condition was false; the state and the remark have no condition
  // and so remain for every danger.
  return fields.filter((field) => !!field)
}
