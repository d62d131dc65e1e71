/*
 * Loads and saves a customer's gas appliances, together with the dictionaries that their forms
 * choose from. All requests go through one helper, which sets the server prefix and the message
 * for an unanswered call. `isChanged` works apart from the server and compares an appliance with
 * its loaded state.
 */
import { askServer, ULMBase } from '#framework'
import type { ApplianceLists } from '../forms/appliances'

/** The old work-order server has them. */
const query = <T>(name: string, params: object) =>
  askServer<T>(
    { url: `/mobileTessly/${name}`, prefixName: 'workorder', params: { ...params } },
    { unanswered: '网络异常，请稍后尝试！' },
  )

interface Dictionary {
  dictType: number
  dictExt?: string
  dictList: { dictId: string; dictName: string }[]
}

export type Appliance = Record<string, any>

export interface ApplianceGroup {
  yongjuclassify: number
  deviceList: Appliance[]
}

const NAMES = 81
/**
 * Keys are dictionary types, values the first part of a list's name. A type requested in
 * `loadDictionaries` needs an entry here, or its list ends up under a name starting with
 * "undefined"; 81 is handled apart.
 */
const LISTS: Record<number, string> = {
  82: 'yongjupinpai',
  83: 'guigexinghao',
  84: 'yongjulx',
  85: 'zjlx',
  86: 'zqylzt',
  88: 'yongjurl',
}

/** The lists for the forms, and the kinds' names where the server has its own. */
export async function loadDictionaries() {
  const { result } = await query<Dictionary[] | null>('wodict/queryList', {
    dictTypes: '81,82,83,84,85,86,88',
  })
  const lists: ApplianceLists = {}
  const names: Record<string, string> = {}
  for (const { dictType, dictExt, dictList } of result ?? []) {
    if (Number(dictType) === NAMES) for (const { dictId, dictName } of dictList) names[dictId] = dictName
    else {
      // The extension keeps lists of one type apart: type 83 with the extension "5" becomes
      // `guigexinghao5`. A second dictionary with the same type and extension replaces the first.
      lists[`${LISTS[dictType]}${dictExt ?? ''}`] = dictList.map(({ dictId, dictName }) => ({
        label: dictName,
        value: dictId,
      }))
    }
  }
  return { lists, names }
}

export const loadAppliances = async (userNo: string) =>
  (await query<ApplianceGroup[] | null>('queryGasDevice', { userNo })).result ?? []

/**
 * The groups travel as one JSON text inside the parameters, not as a nested object.
 */
export const sendAppliances = (businessId: string, businessSourceType: string, groups: ApplianceGroup[]) =>
  query('insertOrUpdateGasDevice', { businessId, businessSourceType, deviceInfo: JSON.stringify(groups) })

/** Figures come as numbers and are typed as texts. */
export const isChanged = (now: Appliance, loaded?: Appliance) =>
  !loaded ||
  Object.keys(now).some((key) => {
    // Only keys of the current appliance are looked at, so a key that exists just in the loaded
    // one doesn't count as a change.
    const texts = [now[key], loaded[key]].map((value) => (ULMBase.isEmpty(value) ? '' : String(value)))
    return texts[0] !== texts[1]
  })
