/*
 * Fetches the lists that an inspection's form offers for choice and turns them into what the form
 * takes. Every loader goes through one helper, which unwraps the server's result and passes on its
 * own text for a request without an answer. `force` is handed through to the call. A null result
 * becomes an empty list or object, except for the problem templates, where it is an error.
 */
import { ULMBase } from '#framework'
import type { CollectionGroup } from '#shared'
import type { TemplateOption } from '#ui'
import { RECORD_DICT_TYPES } from '../constants'
import type { ByKind, ObjectGroup } from '../record/itemTypes'
import type { Dictionary, Id, Inspector } from '../record/types'
import { call } from './server'

/** Offline only the very question that a download has asked is answered: all who need these lists ask it here. */
const query = async <T>(path: string, unanswered: string, params = {}, force = false) =>
  (await call<T | null>(path, params, { force, texts: { unanswered } })).result

/**
 * Null and an empty object count alike as not configured and throw. The product code is left out
 * of the parameters when empty, not sent as a blank.
 */
export async function problemTemplates(force?: boolean, productCode?: string) {
  const params = productCode ? { productCode } : {}
  const text = '安检模板初始化失败'
  const templates = await query<ByKind<ObjectGroup>>('templet/getAllObject', text, params, force)
  if (!templates || ULMBase.isEmptyObject(templates)) throw new Error('请先配置安检模板')
  return templates
}

export const collectionTemplates = async (force?: boolean) =>
  (await query<ByKind<CollectionGroup>>('templet/getAllDeviceCollection', '采集模板初始化失败', {}, force)) ??
  {}

export interface ChangeWay {
  dictId: Id
  dictName: string
}

export const changeWays = async (force?: boolean) =>
  (await query<ChangeWay[]>('getChangeWayList', '整改列表初始化失败', {}, force)) ?? []

export async function inspectors(force?: boolean): Promise<TemplateOption[]> {
  const rows = await query<Inspector[]>('user/getSafeCheckUserList', '协助人列表初始化失败', {}, force)
  return (rows ?? []).map(({ sysUserId, sysUserName }) => ({ label: sysUserName, value: sysUserId }))
}

const CONNECTION_MATERIALS = 50

/** Options by the type of their dictionary. */
export type Dictionaries = Record<string, TemplateOption[]>

export async function dictionaries(force?: boolean, dictTypes = RECORD_DICT_TYPES): Promise<Dictionaries> {
  // The request gets an array of its own, so the shared default list stays out of reach of
  // whatever handles the parameters.
  const params = { dictTypes: [...dictTypes] }
  const lists = await query<Dictionary[]>('getDataDictionary', '安检状态初始化失败', params, force)
  const options = ({ dictType, list }: Dictionary) =>
    (list ?? []).map(({ key, value, parentKey, outSystemValue }) => ({
      label: value,
      // Meters name their connection material by the code of the system that they come from.
      value: (Number(dictType) === CONNECTION_MATERIALS && outSystemValue) || key,
      ...(parentKey !== undefined && { parentKey }),
    }))
  // A type with a null list still gets an empty array, while a type the server left out has no key
  // at all. If a type comes twice, the later entry wins.
  return Object.fromEntries((lists ?? []).map((entry) => [entry.dictType, options(entry)]))
}
