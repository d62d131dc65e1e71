import { askServer, tellFailure, toast, ulmic } from '#framework'
import { flagOn, tell } from '#ui'
import { Icon } from 'vant'
import { h } from 'vue'

const phoneLink = (phone: string) =>
  h(
    'a',
    {
      href: `tel:${phone}`,
      class: 'tz-row',
      style: 'justify-content: center; min-height: 44px; color: var(--van-primary-color)',
    },
    [h(Icon, { name: 'phone-o', size: 20 }), phone],
  )

/** Whether the tenant wants it to be shown in a product. */
export function offersSparePhone(product: string) {
  const flags = ulmic.store.state.tolvar.tenantFlag ?? {}
  const name = 'displayBackupPhoneNumberFlag'
  return flagOn(flags, name) && String(flags[name].extra).includes(product)
}

/** Shows the number under which a customer can be reached as well; a tap on it dials. */
export async function showSparePhone(userNo: string) {
  const endLoading = toast.loading()
  try {
    const { result } = await askServer<{ spareMobile?: string } | null>({
      url: '/tolvar/mobile/cust/queryByUserNo',
      params: { userNo },
      prefixName: 'tolvar',
    })
    endLoading()
    const phone = result?.spareMobile
    if (!phone) return toast.show('未查询到备用电话！')
    await tell({
      title: '备用电话',
      message: () => phoneLink(phone),
      showConfirmButton: false,
      closeOnClickOverlay: true,
    })
  } catch (failure) {
    endLoading()
    tellFailure(failure)
  }
}
