import { loadFlags, REQUEST_DROPPED, toast, type RequestFailure } from '#framework'
import { productCode } from '#shared'
import type { HomeMenuGroup } from './menus'

/** The product is not opened for the tenant. */
export const NOT_OPENED = 2
/** Its switches did not come, and the device has none of an earlier day. */
export const LOST = 3

interface Product {
  code: string
  prefixName: string
  /** When this answer is set, the product's screens lead into the security check. */
  leadsToCheck?: string
}

const SECURITY_CHECK: Product = { code: productCode.securityCheck, prefixName: 'safechecknew' }

const OTHERS: Product[] = [
  { code: productCode.meterRead, prefixName: 'meterreadnew', leadsToCheck: 'jumpSafecheckFlag' },
  { code: productCode.workorder, prefixName: 'cloudworkorder' },
  { code: productCode.oldWorkorder, prefixName: 'workorder', leadsToCheck: 'woSafeCheckShowFlag' },
  { code: productCode.engineering, prefixName: 'engineering' },
]

/** Whether the menus of a product wait for its flags. */
export const getPanelLoading = (code: string) =>
  [SECURITY_CHECK, ...OTHERS].some((product) => product.code === code)

const PRODUCT_NOT_OPENED = '101003'

/** The groups shown at the moment of the call: a reload replaces them while flags are on their way. */
export type Groups = () => HomeMenuGroup[]

function mark(groups: Groups, code: string, isLoading: HomeMenuGroup['isLoading']) {
  const group = groups().find((entry) => entry.code === code)
  if (group) group.isLoading = isLoading
}

/** Loads one product's flags; the answer also decides whether the group named `code` can be used. */
async function openProduct(product: Product, groups: Groups, force: boolean, code = product.code) {
  const { prefixName, leadsToCheck } = product
  try {
    const flags = await loadFlags(prefixName, { force })
    const isCheckMissing = !groups().some((group) => group.code === SECURITY_CHECK.code)
    if (leadsToCheck && flags[leadsToCheck] && isCheckMissing) {
      await openProduct(SECURITY_CHECK, groups, force, code)
    }
    mark(groups, code, false)
  } catch (failure) {
    if (failure === REQUEST_DROPPED) return
    const { message, response } = failure as RequestFailure
    // Its group says so, at every return to the home screen.
    if (response?.responseCode === PRODUCT_NOT_OPENED) mark(groups, code, NOT_OPENED)
    else {
      mark(groups, code, LOST)
      toast.show(message)
    }
  }
}

/** The flags of every product on the home screen; the security check's first, since others build on them. */
export async function getAllTenantFlag(groups: Groups, force: boolean) {
  const isShown = ({ code }: Product) => groups().some((group) => group.code === code)
  if (isShown(SECURITY_CHECK)) await openProduct(SECURITY_CHECK, groups, force)
  await Promise.all(OTHERS.filter(isShown).map((product) => openProduct(product, groups, force)))
}
