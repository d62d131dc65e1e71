/** Business parts that two products need: the kit knows no product, and products never import each other. */
export {
  offerCollection,
  returnCollection,
  takeCollection,
  takeOffered,
  type Collected,
  type CollectionRecord,
  type CollectionRequirement,
} from './src/handOff/collection'
export {
  putSignature,
  REFUSED,
  SIGNED_IN,
  takeSignature,
  type SignatureHandOff,
} from './src/handOff/signature'
export { acceptAmount } from './src/payment/acceptAmount'
export { default as PayAmount } from './src/payment/payAmount.vue'
export { default as PayCode } from './src/payment/payCode.vue'
export { default as PayMethodCell } from './src/payment/payMethodCell.vue'
export {
  billTypes,
  CASH,
  chargeTypes,
  payIcon,
  payMethod,
  payMethods,
  type PayMethod,
} from './src/payment/payTypes'
export { startPayWait, type PayWait, type PayWaitOptions } from './src/payment/payWait'
