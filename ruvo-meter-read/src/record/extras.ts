import { ULMBase } from '#framework'
import { flagOn, type TenantFlagMap } from '#ui'
import type { MeterExtras, MeterRecord } from './types'

/** What else the server knows of a meter; nothing when its text can't be read. */
export function parseExtras({ extend }: Pick<MeterRecord, 'extend'>): MeterExtras {
  const extras = extend ? ULMBase.tryGetJson(extend) : undefined
  return ULMBase.isObject(extras) ? extras : {}
}

/** A setting such as "averageQty-月均用量,steelNo-钢号" as pairs. */
const attributePairs = (extra: unknown) =>
  String(extra ?? '')
    .split(',')
    .map((pair) => pair.trim())
    .filter(Boolean)
    .map((pair) => {
      const [enName, ...label] = pair.split('-')
      return { enName, name: label.join('-') }
    })

/** The attributes of customers or meters that a tenant wants to see besides. */
export const attributesOf = (flags: TenantFlagMap, name: string) =>
  flagOn(flags, name) ? attributePairs(flags[name].extra) : []
