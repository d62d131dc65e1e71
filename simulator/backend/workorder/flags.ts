import { failure, type SimServer } from '../types.ts'

/** The tenant's switches; their answer also tells the home screen that the product is open. */
export const server: SimServer = () => ({
  '/workorder/mobile/param/initConfigParam': () => ({}),
  '/workorder/mobile/getTenantFlag': () => failure('移动工单暂未开通', '101003'),
})
