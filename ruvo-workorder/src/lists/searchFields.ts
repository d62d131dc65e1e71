import { askServer } from '#framework'
import {
  datePair,
  flattenUnits,
  TemplateFieldType as Type,
  ULMBaseUI,
  type TemplateField,
  type TemplateGroup,
  type TemplateValue,
} from '#ui'

/** The search form of a list, as the server describes it. */
export async function loadSearchFields(templetType: number): Promise<TemplateField[]> {
  const { result } = await askServer<TemplateGroup[] | null>({
    url: '/workorder/mobile/templet/show',
    params: { templetType },
  })
  return flattenUnits((result ?? []).flatMap(({ templetDetailList }) => templetDetailList))
}

/** One time field that stands for two becomes a pair whose checks look at each other. */
export const withPairs = (fields: TemplateField[]) => (form: () => TemplateValue) =>
  fields.flatMap((field): TemplateField[] => {
    if (field.enName === 'userPhone') return [{ ...field, checkFuncList: [ULMBaseUI.checkPhone] }]
    const [start, end] = field.enName.split(',')
    if (field.type !== Type.timeField || !end) return [field]
    return datePair(
      form,
      { ...field, enName: start, name: `开始${field.name}`, showToday: true },
      { ...field, enName: end, name: `截止${field.name}`, showToday: true },
      {
        messages: [
          `开始${field.name}不能大于截止${field.name}`,
          `截止${field.name}不能小于开始${field.name}`,
        ],
      },
    )
  })
