/*
 * Fetches the tenant's common switches and puts them, with the watermark settings they carry, into
 * the stores.
 */
import { ulmic } from '#framework'
import { flagExtra } from '#ui'
import { request } from '../utils/request'

/**
 * Settings that are missing are not dispatched, so the store keeps what it had.
 */
function setWatermark({ watermark }: Record<string, any>) {
  const { store } = ulmic
  const { color, fontSize } = watermark ?? {}
  if (color) store.dispatch('ulmic/setWatermarkColor', color)
  if (fontSize?.Android) store.dispatch('ulmic/setWatermarkSizeAndriod', fontSize.Android)
  if (fontSize?.IOS) store.dispatch('ulmic/setWatermarkSizeIOS', fontSize.IOS)
}

/** The common flags, with the settings of the watermark on every photo. */
export function getTolvarTenantFlag(force: boolean) {
  // Only success has a callback here; after a failure this code leaves the stores untouched.
  return request({ url: '/tolvar/common/tenantFlag', force }, ({ result }) => {
    ulmic.store.dispatch('tolvar/setTenantFlag', result)
    setWatermark(flagExtra(result, 'uploadPhotoExtendConfigFlag'))
  })
}
