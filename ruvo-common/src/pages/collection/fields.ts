/*
 * Turns a question of the collection into form fields. `kindOf` picks the input by the question's
 * `editType`, and `itemFields` adds the rights to edit, the duty to answer and, where asked for, a
 * photo field tied to the answer. The rules of the visit come in as a parameter, so nothing is
 * kept between calls.
 */
import { TemplateFieldType as Type, type CheckFunction, type TemplateField } from '#ui'
import type { CollectionItem } from './types'

export const PHOTOS = 'recordPhotoList'
/**
 * The normal state has an empty value, so it differs from the abnormal one, whose text brings up
 * the photos.
 */
export const NORMAL = { title: '正常', value: '', color: '#459dee' }
const ABNORMAL = { title: '异常', value: '异常', color: '#F44' }

const SWITCH = 0
const ANY_ANSWER = '.'

/** What a visit asks of the questions beyond their template. */
export interface VisitRules {
  /**
   * These add to the questions that are required by themselves; they can't lift a requirement.
   */
  requiredIds: string[]
  /** Where photos may come from. */
  origin: string[]
  /** Goes with each photo: the mark on it. */
  photoData?: Record<string, any>
}

/**
 * `spreadFlag` chooses between options laid out in the form and a picker. Without a `subList`
 * there are no options.
 */
const choice = (item: CollectionItem, spread: number, picker: number, more: Partial<TemplateField> = {}) => ({
  type: item.spreadFlag ? spread : picker,
  dataSourceList: (item.subList ?? []).map(({ subName, subId }) => ({ label: subName, value: subId })),
  ...more,
})

function kindOf(item: CollectionItem): Partial<TemplateField> & { type: number } {
  // Cuts from the first full-width bracket to the last one: "表号（必填）" gives "请输入表号".
  const placeholder = `请输入${item.collectionName.replace(/（.*）/, '')}`
  const typed = { showInputbar: true }
  // Null or an empty text becomes 0 and so a switch, while a missing type becomes NaN and ends as
  // a plain text field.
  switch (Number(item.editType)) {
    case SWITCH:
      return { type: Type.switchField, dataSourceList: [NORMAL, ABNORMAL] }
    case 1:
      return { type: Type.textField, placeholder }
    case 2:
      return choice(item, Type.radioField, Type.pickerField)
    case 3:
      // As case 2, with an input bar besides; 5 stands to 4 in the same way.
      return choice(item, Type.radioField, Type.pickerField, typed)
    case 4:
      return choice(item, Type.checkboxField, Type.multiPickerField)
    case 5:
      return choice(item, Type.checkboxField, Type.multiPickerField, typed)
    case 6:
      return { type: Type.timeField, timeType: 'year' }
    case 7:
      return { type: Type.timeField, timeType: 'year-month' }
    case 8:
      return { type: Type.timeField, timeType: 'date' }
    case 9:
      return { type: Type.scanField, placeholder }
    case 10:
      return { type: Type.numberField, decimalLength: 2, placeholder }
    default:
      return { type: Type.textField }
  }
}

function photoField({ photoNum = 0 }: CollectionItem, { origin, photoData }: VisitRules): TemplateField {
  // An empty text means no fault. With a `photoNum` of 2, one photo or none at all gives the
  // message.
  const enough: CheckFunction = (_label, photos) =>
    (photos?.length ?? 0) < photoNum ? `图片数不能小于${photoNum}张` : ''
  // The name is the same for every question, so each question needs a value object of its own.
  return {
    enName: PHOTOS,
    name: '照片',
    type: Type.photoField,
    fieldLength: 3,
    class: 'subItem',
    origin,
    save: false,
    otherData: photoData,
    photoNum,
    checkFuncList: photoNum > 0 ? [enough] : [],
  }
}

/** The question itself and, where it wants them, its photos, which show once there is an answer. */
export function itemFields(item: CollectionItem, rules: VisitRules): TemplateField[] {
  const { collectionId, collectionName, readOnly, required, searchFlag, defaultVal, photoFlag } = item
  // A question that is read-only can be edited neither in a new record nor in a changed one.
  const edit = readOnly ? 0 : 1
  const main: TemplateField = {
    enName: collectionId,
    name: collectionName,
    defaultValue: defaultVal ?? '',
    showSearchbar: !!searchFlag,
    addEdit: edit,
    modifyEdit: edit,
    viewEdit: 0,
    required: required || rules.requiredIds.includes(collectionId) ? 1 : 0,
    ...kindOf(item),
  }
  // The question's own field has to stay first: the panels read the answer and `required` from
  // index 0.
  if (!photoFlag) return [main]
  // A switch asks for photos only when it is abnormal, the other kinds with any answer.
  const relationValue = Number(item.editType) === SWITCH ? ABNORMAL.value : ANY_ANSWER
  main.relationList = [{ relationValue, enNameList: [{ relationEnName: PHOTOS }] }]
  return [main, photoField(item, rules)]
}
