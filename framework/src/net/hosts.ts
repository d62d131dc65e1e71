import type { NetType, ServerKind } from '../types'

type Entries = Partial<Record<NetType, Partial<Record<ServerKind, string>>>>

/** tenant → package → net type → server kind → host, with port and path prefix where the tenant has them. */
export type BaseUrlMap = Record<string, Record<string, Entries>>

export interface Hosts {
  productionDomain: string
  testingDomain: string
  qualityDomain: string
  k8sDomain: string
  /** The e-record service by server kind, with its scheme. */
  recordHosts: Partial<Record<ServerKind, string>>
  korvaneDomain: string
  parvoxaDomain: string
  baseUrlMap: BaseUrlMap
}

/** Hosts are settings of the build; the entry fills them in. */
export const hosts: Hosts = {
  productionDomain: '',
  testingDomain: '',
  qualityDomain: '',
  k8sDomain: '',
  recordHosts: {},
  korvaneDomain: '',
  parvoxaDomain: '',
  baseUrlMap: {},
}

export function setHosts(settings: Partial<Hosts>) {
  Object.assign(hosts, settings)
}
