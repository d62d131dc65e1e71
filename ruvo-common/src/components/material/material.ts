import { askServer } from '#framework'
import type { RouteLocationNormalizedLoaded } from 'vue-router'

/** A thing with a code of its own, such as a valve, and how it stands with a customer. */
export interface MaterialRecord {
  /** Of the binding, or of the entry to check. */
  id?: string
  materialQRCode?: string
  supplierName?: string
  materialName?: string
  materialCode?: string
  productionDate?: string
  materialSerialCode?: string
  operateUserName?: string
  operateTime?: string
  inspectionUserName?: string
  inspectionTime?: string
  inspectionResult?: number
  inspectionRemark?: string
}

/** Whose materials they are, and for which record they are looked at. */
export type Visit = Record<string, unknown>

const KEYS = ['userNo', 'productCode', 'businessType', 'businessId']

/** The caller's values come as parameters, or in the address. Without the mark of a caller none of them counts. */
export function visitOf({ params, query }: Pick<RouteLocationNormalizedLoaded, 'params' | 'query'>): Visit {
  const given = params.otherSyste ? params : query.otherSyste ? query : undefined
  return given ? Object.fromEntries(KEYS.map((key) => [key, given[key]])) : {}
}

export const materialUrl = (call: string) => `/tolvar/mobile/${call}`

/** `unanswered` is told when the server can't be reached. */
export const askMaterial = (
  call: string,
  params: Record<string, unknown>,
  visit: Visit,
  unanswered?: string,
) =>
  askServer({ url: materialUrl(call), prefixName: 'tolvar', params: { ...params, ...visit } }, { unanswered })

/** Codes are typed and scanned with blanks that don't belong to them. */
export const cleanCode = (code: string) => code.replace(/\s/g, '')

/** Nothing when the server knows no such code. */
export async function findMaterial(
  code: string,
  visit: Visit,
  unanswered?: string,
): Promise<MaterialRecord | undefined> {
  const params = { materialQRCode: cleanCode(code) }
  const { result } = await askMaterial('scanMaterialQRCode', params, visit, unanswered)
  return result?.materialQRCode ? result : undefined
}
