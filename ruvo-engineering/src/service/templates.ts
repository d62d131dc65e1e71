import { askServer } from '#framework'
import type { TemplateField } from '#ui'

export interface Group {
  id?: string | number
  title?: string
  titleIcon?: string
  templetDetailList: TemplateField[]
}

interface TemplateAnswer {
  templetDetailList?: TemplateField[]
  subTempletVoList?: Group[]
}

/** A form as the office has drawn it up: fields in groups, or one plain list of fields. */
export async function loadTemplate(templetType: string | number | undefined) {
  const { result } = await askServer<TemplateAnswer | null>({
    url: '/eng/mobile/templet/show',
    params: { templetType },
  })
  return { fields: result?.templetDetailList ?? [], groups: result?.subTempletVoList ?? [] }
}
