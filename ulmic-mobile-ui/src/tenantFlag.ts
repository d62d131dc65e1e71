import { ULMBase } from '#framework'

/** One switch of a tenant; `extra` is usually JSON text. */
export interface TenantFlagEntry {
  onOff?: boolean
  value?: any
  extra?: any
}

/** Flag name to switch, as a product's server sends it. Some servers also send plain values. */
export type TenantFlagMap = Record<string, any>

function entryOf(flags: TenantFlagMap | undefined, name: string): TenantFlagEntry | undefined {
  const entry = flags?.[name]
  return ULMBase.isObject(entry) ? entry : undefined
}

/** A missing switch is off. A plain value is on when it is set: false, 0 and the empty text are not. */
export function flagOn(flags: TenantFlagMap | undefined, name: string): boolean {
  const entry = entryOf(flags, name)
  return entry ? !!entry.onOff : !!flags?.[name]
}

/** The common flags named `mobileApp…` take their feature away while they are on; a missing one leaves it. */
export function featureShown(flags: TenantFlagMap | undefined, name: string): boolean {
  return name.startsWith('mobileApp') ? !flagOn(flags, name) : flagOn(flags, name)
}

/** The setting that comes with a flag while its feature is there, else the empty text. */
export function flagValue(flags: TenantFlagMap | undefined, name: string): any {
  return featureShown(flags, name) ? (entryOf(flags, name)?.value ?? '') : ''
}

/** The further settings, read from JSON; an empty record when there are none or they can't be read. */
export function flagExtra(flags: TenantFlagMap | undefined, name: string): Record<string, any> {
  const extra = featureShown(flags, name) ? entryOf(flags, name)?.extra : undefined
  const settings = typeof extra === 'string' ? ULMBase.tryGetJson(extra) : extra
  return ULMBase.isObject(settings) ? settings : {}
}
