import { askServer } from '#framework'
import type { TemplateOption } from '#ui'

/** The security check keeps the list for all products. */
const PREFIX = 'safechecknew'
const REASONS = 46

interface Dictionary {
  dictType: string | number
  list?: { key: string; value: string }[]
}

export const blacklist = (params: { userNo: string; reason?: string; remark?: string }) =>
  askServer({ url: '/safecheck/mobile/user/pullBlackUser', params, prefixName: PREFIX })

/** The reasons to choose from, for products that have not loaded them with other dictionaries. */
export async function blackReasons(): Promise<TemplateOption[]> {
  const { result } = await askServer<Dictionary[] | null>({
    url: '/safecheck/mobile/getDataDictionary',
    params: { dictTypes: [REASONS] },
    prefixName: PREFIX,
  })
  const reasons = result?.find(({ dictType }) => Number(dictType) === REASONS)?.list ?? []
  return reasons.map(({ key, value }) => ({ label: value, value: key }))
}
