import { askServer } from '#framework'
import type { TemplateField } from '#ui'

let known: TemplateField[] = []

/** The server's description of the customer's data; asked for once. */
export async function customerFormFields() {
  if (known.length) return known
  const { result } = await askServer<{ templetDetailList?: TemplateField[] } | null>(
    { url: '/safecheck/mobile/templet/show', params: { templetCode: '1' }, prefixName: 'safechecknew' },
    { failed: '用户信息模板初始化失败,', unanswered: '用户信息模板请求超时' },
  )
  known = result?.templetDetailList ?? []
  return known
}
