import { flagOn, type TemplateOption } from '#ui'
import type { ConditionOption, Lookups } from '../forms/types'
import type { ReadCondition } from '../record/types'
import { tenantFlags } from '../state'
import { call } from './server'

type Row = Record<string, any>

export async function optionsFrom(
  path: string,
  params: Row = {},
  label = 'name',
  value = 'id',
): Promise<TemplateOption[]> {
  const { result } = await call<Row[] | null>(path, params)
  return (result ?? []).map((row) => ({ label: row[label], value: row[value] }))
}

/** Water meters can't be read without these. */
async function neededFrom(name: string, subject: string): Promise<TemplateOption[]> {
  const texts = { failed: `${subject}初始化失败，`, unanswered: `${subject}初始化失败` }
  const { result } = await call<Row[] | null>(`record/${name}`, {}, { texts })
  return (result ?? []).map(({ id, name: label }) => ({ label, value: id }))
}

const BY_MODE = 8

/** The lists without which no form can be filled in, as far as the tenant's switches want them. */
export async function loadLookups(): Promise<Lookups> {
  const flags = tenantFlags()
  const ifOn = (name: string, load: () => Promise<TemplateOption[]>) => (flagOn(flags, name) ? load() : [])
  const [bankList, insuranceModeList, thisMeterState, thisReadWay] = await Promise.all([
    ifOn('accountMaintenanceFlag', () => optionsFrom('record/getBankList').catch(() => [])),
    ifOn('accountMaintenanceFlag', () => optionsFrom('getDictList', { type: BY_MODE }).catch(() => [])),
    ifOn('waterFlag', () => neededFrom('getMeterStateList', '抄表状态')),
    ifOn('waterFlag', () => neededFrom('getReadWayList', '抄表整改')),
  ])
  return { bankList, insuranceModeList, thisMeterState, thisReadWay }
}

/** Without them no adjustment could be sent as it was typed, so nothing is sent without them. */
export async function loadConditions(): Promise<ConditionOption[]> {
  const texts = { failed: '抄表情况初始化失败，', unanswered: '抄表情况初始化失败' }
  const { result } = await call<ReadCondition[] | null>('record/getReadConditionList', {}, { texts })
  return (result ?? []).map((condition) => ({ ...condition, label: condition.name, value: condition.id }))
}
