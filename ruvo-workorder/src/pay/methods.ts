/*
 * Loads the payment methods on offer by joining the server's answer with the tenant's own entries,
 * then dropping the codes that the tenant hides.
 */
import { askServer, ULMBase } from '#framework'
import { payMethod, type PayMethod } from '#shared'
import { flagOn, type TenantFlagMap } from '#ui'

interface External {
  key: string
  value: string
  url?: string
}

function listOf<T>(flags: TenantFlagMap, name: string): T[] {
  const extra = flagOn(flags, name) ? flags[name].extra : undefined
  // The extra may be JSON text or a ready list; anything that doesn't end as an array counts as
  // empty.
  const list = typeof extra === 'string' ? ULMBase.tryGetJson(extra) : extra
  return Array.isArray(list) ? list : []
}

/** The ways to pay that the server and the tenant's switches allow; some tenants have ways of their own. */
export async function loadPayMethods(flags: TenantFlagMap, chargeWoTypeId?: string): Promise<PayMethod[]> {
  const { result } = await askServer<{ value: string; label: string }[] | null>({
    url: '/mobile/workorder/queryPayMethod',
    params: chargeWoTypeId ? { chargeWoTypeId } : {},
  })
  // Keys become strings because the filter below compares strictly; it covers the tenant's own
  // methods too.
  const hidden = listOf<{ key: string }>(flags, 'hidePayTypeFlag').map(({ key }) => String(key))
  const own = listOf<External>(flags, 'paymentMethodOfExternalFlag')
  return [
    ...(result ?? []).map(({ value, label }) => payMethod(String(value), label)),
    ...own.map(({ key, value, url }) => ({ code: key, name: value, icon: 'qr', url })),
  ].filter(({ code }) => !hidden.includes(code))
}
