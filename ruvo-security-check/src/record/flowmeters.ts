import { decimal, formatTime, ULMBase, type ULMImageModel } from '#framework'
import type { TemplateOption } from '#ui'
import type { Id } from './types'

type Patrol = Record<string, any>

/** A flowmeter while it is registered. */
export interface Flowmeter {
  meterId: Id
  meterNo: string
  gasType?: string
  meterModel?: string
  equipmentDes?: string
  price?: Id
  photosList: ULMImageModel[]
  inspectionInfoLastTime?: Patrol
  inspectionInfoThisTime: Patrol
  leadSealInfoOrig: Patrol
  leadSealInfoNew: Patrol
}

/** As the server lists it, and as a registration that waits in the record's draft keeps it. */
export interface FlowmeterInfo extends Omit<Partial<Flowmeter>, 'photosList'> {
  photosList?: ULMImageModel[] | string
  /** This visit's readings in a kept registration. */
  inspectionInfo?: Patrol
}

function photosOf(given: unknown): ULMImageModel[] {
  const list = typeof given === 'string' ? ULMBase.tryGetJson(given) : given
  return Array.isArray(list) ? list : []
}

const seals = (given: Patrol = {}) => ({ ...given, photosList: photosOf(given.photosList) })

/** Takes a flowmeter into the form; what a kept one lacks comes from the downloaded one of the same meter. */
export function openFlowmeter(info: FlowmeterInfo, downloaded?: FlowmeterInfo): Flowmeter {
  const { inspectionInfo, ...whole } = { ...downloaded, ...info }
  const now = inspectionInfo ?? whole.inspectionInfoThisTime ?? {}
  const last = whole.inspectionInfoLastTime
  const oil = Array.isArray(now.oilInjection) ? now.oilInjection[0]?.value : now.oilInjection
  return {
    ...whole,
    photosList: photosOf(whole.photosList),
    inspectionInfoLastTime: last && !ULMBase.isEmptyObject(last) ? last : undefined,
    inspectionInfoThisTime: {
      ...now,
      inspectionDate: formatTime(),
      oilInjection: oil ? [{ label: oil, value: oil }] : '',
    },
    leadSealInfoOrig: seals(whole.leadSealInfoOrig),
    leadSealInfoNew: seals(whole.leadSealInfoNew),
  } as Flowmeter
}

/** What was used since the last visit; nothing for a total that is no number. */
export function monthlyGas({ inspectionInfoThisTime: now, inspectionInfoLastTime: last }: Flowmeter) {
  const total = now.flowmeterTotal || 0
  if (Number.isNaN(Number(total))) return undefined
  return last ? decimal.fixed(decimal.minus(total, last.flowmeterTotal || 0)) : String(total)
}

/** As a registration sends it; the form stays as it is. */
export function flowmeterBody(flowmeter: Flowmeter) {
  const { meterId, meterNo, price, meterModel, equipmentDes, photosList } = flowmeter
  const { inspectionInfoThisTime: now, inspectionInfoLastTime: last } = flowmeter
  const chosen: TemplateOption[] | '' = now.oilInjection
  const inspectionInfo = {
    ...now,
    lastId: last?.id ?? now.lastId,
    oilInjection: (Array.isArray(chosen) && chosen[0]?.value) || '',
  }
  const { leadSealInfoOrig, leadSealInfoNew } = flowmeter
  return {
    meterId,
    meterNo,
    price,
    meterModel,
    equipmentDes,
    inspectionInfo,
    leadSealInfoOrig,
    photosList,
    leadSealInfoNew,
  }
}

/** As it waits in the record's draft, with what the form needs beside the readings when it is opened again. */
export function flowmeterKept(flowmeter: Flowmeter) {
  const { gasType, inspectionInfoLastTime } = flowmeter
  return { ...flowmeterBody(flowmeter), gasType, inspectionInfoLastTime }
}
