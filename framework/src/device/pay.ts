export const ULMPay = {
  doAlipay(_options?: { orderInfo?: string }, _cb?: (result: any) => void) {},
}
