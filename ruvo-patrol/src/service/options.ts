/*
 * Fetches the choices that forms and filters offer, from staff and templates to device types and
 * districts. Answers are reshaped into options where a picker needs them, else handed on as rows.
 * Nothing is kept here between calls, and no failure is caught, so it reaches the caller.
 */
import type { TemplateOption } from '#ui'
import { asOptions } from '../forms/options'
import { NO_DISTRICT, type CheckOption } from '../record/mapFilter'
import type { DictionaryEntry, EventType, Id, IssueKind, SubTemplate, Template } from '../record/types'
import { listOf, resultOf } from './server'

export const staffOptions = async () => asOptions(await listOf('/app/staffList'), 'staffName', 'staffId')

export const getTemplate = () => listOf<Template>('/app/templateList')

/** The forms within a template; most have none. */
export const getSubTemplate = (id: Template['id']) => listOf<SubTemplate>('/app/subTemplateList', { id })

/**
 * A null answer becomes an empty object, so that looking up a name in it can't throw.
 */
export const dictionaries = async () =>
  (await resultOf<Record<string, DictionaryEntry[]> | null>('/app/queryAllDic')) ?? {}

/** The entries of "issuePriority", "eventPriority" or another dictionary. */
export const dictionary = async (name: string, value: 'id' | 'dicValue' = 'id'): Promise<TemplateOption[]> =>
  asOptions((await dictionaries())[name], 'dicValue', value)

export const getIssueList = (method: 'get' | 'post' = 'get') =>
  listOf<IssueKind>('/patrolIssue/app/issueConfigList', {}, method)

export const getEventTypes = () => listOf<EventType>('/app/event/getEventType')

export async function deviceTypes(): Promise<CheckOption[]> {
  const found = await resultOf<{
    deviceType?: { deviceTypeValue: string; deviceTypeName: string }[]
  } | null>('/app/getDeviceTypeList', {}, 'post')
  // A null answer, or one without `deviceType`, gives an empty list. Values become numbers, "12"
  // turning into 12, since the map filter saves its types as numbers.
  return (found?.deviceType ?? []).map(({ deviceTypeValue, deviceTypeName }) => ({
    value: Number(deviceTypeValue),
    name: deviceTypeName,
  }))
}

export async function districts(): Promise<CheckOption[]> {
  const found = await listOf<{ districtValue: Id; districtName: string }>('/app/getDistrictList', {}, 'post')
  const named = found.map(({ districtValue, districtName }) => ({ value: districtValue, name: districtName }))
  // The entry for unknown districts comes last, and is there even when the server names none.
  return [...named, { value: NO_DISTRICT, name: '未知区域' }]
}
