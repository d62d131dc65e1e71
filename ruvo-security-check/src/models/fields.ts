import type { IndexEntry } from '#framework'
import { SAMPLING_PLAN } from '../constants'

/** Fields of a search: a row passes when its own text contains the one that was typed. */
export const searched = (...keys: string[]): IndexEntry[] => keys.map((key) => ({ key, fuzzy: true }))

/** Places in the lists of ordinary and of sampling plans. The server's parameters make these names. */
export const ORDINARY = 'planTypeplanTypeLocal0'
export const SAMPLING = 'planType20planTypeLocal20'

/** The place that a household has in the lists of its plan's kind. */
export const positionOf = (planType: unknown) => (Number(planType) === SAMPLING_PLAN ? SAMPLING : ORDINARY)
