import { askServer } from '#framework'
import type { TemplateOption } from '#ui'
import { iotRequest } from '../service'

/** The choices of the filter; the screen keeps them, so that they are asked for once. */
export interface OptionLists {
  orgCodeList?: TemplateOption[]
  firstCategoryList?: TemplateOption[]
  runningStateList?: TemplateOption[]
  alarmTypeList?: TemplateOption[]
}

interface CodeEntry {
  name: string
  code: string
  icon?: string
}

async function query<T>(call: string, params: Record<string, any>, problem: string) {
  const texts = { failed: problem, unanswered: problem }
  return (await askServer<T>(iotRequest(call, params), texts)).result
}

const toOptions = (entries: CodeEntry[] = []): TemplateOption[] =>
  entries.map(({ name, code }) => ({ label: name, value: code }))

export async function loadOrganisations() {
  const organisations = await query<TemplateOption[]>('getIotOrg', {}, '机构初始化失败，')
  if (!organisations?.length) throw new Error('机构数据为空')
  return organisations
}

/** Both lists, and the icons of all their entries by code. */
export async function loadCategoriesAndStates(orgCode: string) {
  const call = 'getIotFirstCategoryAndStatus'
  const answer = await query<Record<string, CodeEntry[]> | null>(call, { orgCode }, '查询条件初始化失败，')
  const icons: Record<string, string> = {}
  for (const { code, icon } of Object.values(answer ?? {}).flat()) if (icon) icons[code] = icon
  return {
    icons,
    firstCategoryList: toOptions(answer?.firstCategory),
    runningStateList: toOptions(answer?.runningState),
  }
}

/** Nothing else waits for these: without them the filter works all the same. */
export async function loadAlarmTypes(orgCode: string): Promise<TemplateOption[]> {
  const types = query<{ name: string; id: string }[]>('getIotAlarmTypes', { orgCode }, '')
  return types.then(
    (entries) => (entries ?? []).map(({ name, id }) => ({ label: name, value: id })),
    () => [],
  )
}
