/*
 * Runs the common store beside the real `ulmic` store to check that the switches carry the
 * watermark settings across.
 */
import { createStore } from 'vuex'
import { ULMStore } from '#framework'
import { expect, test } from 'vitest'
import { commonStore } from './index'

test('the common switches bring what photos are marked with', () => {
  const store = createStore<any>({ modules: { tolvar: commonStore, ulmic: ULMStore } })
  const watermark = { color: 'ff0000', fontSize: { Android: 2 } }
  store.dispatch('tolvar/setTenantFlag', {
    uploadPhotoExtendConfigFlag: { onOff: true, extra: JSON.stringify({ watermark }) },
  })
  // The colour was given without "#" and is kept with it; the iOS size was not given and stays 1.
  const { watermarkColor, watermarkSizeAndriod, watermarkSizeIOS } = store.state.ulmic
  expect([watermarkColor, watermarkSizeAndriod, watermarkSizeIOS]).toEqual(['#ff0000', 2, 1])
  // Empty switches clear the earlier ones.
  store.dispatch('tolvar/setTenantFlag', {})
  expect(store.state.tolvar.tenantFlag).toEqual({})
})
