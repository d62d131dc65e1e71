import type { TemplateField } from '#ui'
import { call } from './server'

let known: TemplateField[] = []

/** The server's description of the customer's data; asked for once. */
export async function customerFormFields() {
  if (known.length) return known
  const texts = { failed: '用户信息模板初始化失败,', unanswered: '用户信息模板请求超时' }
  const { result } = await call<{ templetDetailList?: TemplateField[] } | null>(
    'templet/show',
    { templetCode: '1' },
    { texts },
  )
  known = result?.templetDetailList ?? []
  return known
}
