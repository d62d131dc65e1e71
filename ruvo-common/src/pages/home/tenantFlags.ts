import { toast, ulmic } from '#framework'
import { request } from '../../utils/request'
import { NOT_OPENED, type HomeMenuGroup } from './menus'

interface Product {
  code: string
  prefixName: string
  url: string
  /** When this answer is set, the product's screens lead into the security check. */
  leadsToCheck?: string
}

const SECURITY_CHECK: Product = {
  code: 'P0202',
  prefixName: 'safechecknew',
  url: '/safecheck/mobile/getTenantFlag',
}

const OTHERS: Product[] = [
  {
    code: 'P0203',
    prefixName: 'meterreadnew',
    url: '/meterread/mobile/querySysUserInfo',
    leadsToCheck: 'jumpSafecheckFlag',
  },
  { code: 'P0201', prefixName: 'cloudworkorder', url: '/workorder/mobile/param/initConfigParam' },
  {
    code: 'P0209',
    prefixName: 'workorder',
    url: '/workorder/mobile/getTenantFlag',
    leadsToCheck: 'woSafeCheckShowFlag',
  },
  { code: 'P0208', prefixName: 'engineering', url: '/eng/mobile/getTenantFlag' },
]

const PRODUCT_NOT_OPENED = '101003'

/** The groups shown at the moment of the call: a reload replaces them while flags are on their way. */
export type Groups = () => HomeMenuGroup[]

function mark(groups: Groups, code: string, isLoading: HomeMenuGroup['isLoading']) {
  const group = groups().find((entry) => entry.code === code)
  if (group) group.isLoading = isLoading
}

/** Loads one product's flags; the answer also decides whether the group named `code` can be used. */
function loadFlags(product: Product, groups: Groups, force: boolean, code = product.code) {
  const { url, prefixName, leadsToCheck } = product
  return request(
    { url, prefixName, force },
    async ({ result }) => {
      // The old work orders have no screens here, and so nobody who reads their flags.
      if (ulmic.store.hasModule(prefixName)) ulmic.store.dispatch(`${prefixName}/setTenantFlag`, result)
      const isCheckMissing = !groups().some((group) => group.code === SECURITY_CHECK.code)
      if (leadsToCheck && result?.[leadsToCheck] && isCheckMissing) {
        await loadFlags(SECURITY_CHECK, groups, force, code)
      }
      mark(groups, code, false)
    },
    ({ responseCode, message }) => {
      toast.show(message)
      if (responseCode === PRODUCT_NOT_OPENED) mark(groups, code, NOT_OPENED)
    },
  )
}

/** The flags of every product on the home screen; the security check's first, since others build on them. */
export async function getAllTenantFlag(groups: Groups, force: boolean) {
  const isShown = ({ code }: Product) => groups().some((group) => group.code === code)
  if (isShown(SECURITY_CHECK)) await loadFlags(SECURITY_CHECK, groups, force)
  await Promise.all(OTHERS.filter(isShown).map((product) => loadFlags(product, groups, force)))
}
