/*
 * Turns a question into the fields of its form. `questionNode` first brings the server's item into
 * a common shape, `answerField` then makes the field for the answer, with `kindOf` choosing the
 * input by `editType`. `photosField` and `showWhile` add the photo list and the rule for when
 * further fields are shown.
 */
import { TemplateFieldType as Type, type TemplateField, type TemplateRelation } from '#ui'
import type { CollectionItem, Id } from './types'

/** A question of whatever kind, before it gets its fields. */
export interface QuestionNode extends Omit<CollectionItem, 'collectionId' | 'collectionName' | 'required'> {
  id: Id
  title: string
  required?: boolean | number
}

/**
 * The kinds are compared strictly, so `editType` must be a number here: as the text "0" it would
 * miss the switch.
 */
export const questionNode = (item: CollectionItem) => ({
  ...item,
  id: item.collectionId,
  title: item.collectionName,
  editType: Number(item.editType),
})

/**
 * `storedAnswers` puts a row's photos under this same name, so both must change together.
 */
export const PHOTOS = 'recordPhotoList'
export const SWITCH_OPTIONS = [
  { title: '正常', value: '', color: '#459dee' },
  { title: '异常', value: '异常', color: '#F44' },
]
export const TIMES: Record<number, string> = { 6: 'year', 7: 'year-month', 8: 'date' }
export const isChoice = (editType: number) => editType >= 2 && editType <= 5
export const takesTyped = (editType: number) => editType === 3 || editType === 5

/**
 * 2 and 3 take one choice, 4 and 5 several; 3 and 5 also let the user type.
 */
function choice({ editType, spreadFlag, subList }: QuestionNode): Partial<TemplateField> {
  const single = spreadFlag ? Type.radioField : Type.pickerField
  const several = spreadFlag ? Type.checkboxField : Type.multiPickerField
  return {
    type: editType < 4 ? single : several,
    dataSourceList: (subList ?? []).map(({ subId, subName }) => ({ label: subName, value: subId })),
    ...(takesTyped(editType) && { showInputbar: true }),
  }
}

function kindOf(node: QuestionNode): Partial<TemplateField> {
  const { editType, title } = node
  // What stands in full-width brackets is left out: 压力（kPa） gives 请输入压力.
  const placeholder = `请输入${title.replace(/（.*）/, '')}`
  if (isChoice(editType)) return choice(node)
  if (editType === 0) return { type: Type.switchField, dataSourceList: SWITCH_OPTIONS }
  if (TIMES[editType]) return { type: Type.timeField, timeType: TIMES[editType] }
  if (editType === 9) return { type: Type.scanField, placeholder }
  if (editType === 10) return { type: Type.numberField, decimalLength: 2, placeholder }
  return { type: Type.textField, ...(editType === 1 && { placeholder }) }
}

/** The field for the answer itself. */
export function answerField(node: QuestionNode): TemplateField {
  // A question without `readOnly` can be edited, both when adding and when changing.
  const edit = Number(!node.readOnly)
  return {
    enName: String(node.id),
    name: node.title,
    showSearchbar: !!node.searchFlag,
    addEdit: edit,
    modifyEdit: edit,
    viewEdit: 0,
    ...kindOf(node),
  } as TemplateField
}

/** Shows other fields while the answer matches a pattern. */
export const showWhile = (relationValue: string, names: string[]): TemplateRelation => ({
  relationValue,
  enNameList: names.map((relationEnName) => ({ relationEnName })),
})

/**
 * A pattern for `showWhile`: a switch counts only at 异常, other kinds with any character.
 */
export const anyAnswer = ({ editType }: QuestionNode) => (editType === 0 ? '异常' : '.')

/** Fails while a photo list is shorter than wanted. */
export const atLeast = (count: number) => (_label: string, photos: unknown) =>
  (Array.isArray(photos) ? photos.length : 0) < count ? `图片数不能小于${count}张` : ''

/**
 * `more` comes last, so a caller can replace any default, the check on the count included.
 */
export const photosField = ({ photoNum = 0 }: QuestionNode, more: Partial<TemplateField>): TemplateField => ({
  enName: PHOTOS,
  name: '照片',
  type: Type.photoField,
  class: 'subItem',
  photoNum,
  checkFuncList: photoNum > 0 ? [atLeast(photoNum)] : [],
  ...more,
})
