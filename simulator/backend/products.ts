import { failure, type SimServer } from './types.ts'

/** The tenant's switches of each product; their answer also tells the home screen that a product is open. */
export const products: SimServer = () => ({
  '/safecheck/mobile/getTenantFlag': () => ({}),
  '/meterread/mobile/querySysUserInfo': () => ({}),
  '/workorder/mobile/param/initConfigParam': () => ({}),
  '/workorder/mobile/getTenantFlag': () => failure('移动工单暂未开通', '101003'),
  '/eng/mobile/getTenantFlag': () => ({}),
})
