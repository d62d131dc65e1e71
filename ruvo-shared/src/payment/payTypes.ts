/** A way to pay. `url` is the address of a page of the tenant's own, shown as a code. */
export interface PayMethod {
  code: string
  name: string
  /** Of the control kit. */
  icon?: string
  url?: string
}

export const CASH = '0000'

/** Pay-type codes as charges at work name them. */
export const chargeTypes: Record<string, string> = {
  [CASH]: '现金',
  '0103': '微信扫码付',
  '0109': '微信聚合支付',
  '0203': '支付宝扫码付',
  '0101': '公众号支付',
  '0102': '微信刷码付',
  '0201': '支付宝',
  '0202': '支付宝刷码付',
  '0501': '光大银行收银台收款',
  '0502': '光大银行',
  '0503': '工商银行',
  '0504': '邮政银行',
  '0505': '农行支付',
  '0506': '平安银行微信',
}

/** The codes with which a customer pays his bills, and what he is told about them. */
export const billTypes: Record<string, string> = {
  [CASH]: '现金支付',
  '0101': '微信支付',
  '0109': '微信聚合支付',
  '0103': '微信扫码支付',
  '0501': '光大银行收银台收款',
  '0502': '光大银行',
  '0503': '工商银行',
  '0504': '邮政银行',
  '0505': '农行支付',
  '0506': '平安银行微信',
  '0203': '支付宝扫码支付',
}

const ICONS: Record<string, string> = {
  '00': 'balance-pay',
  '01': 'wechat-pay',
  '02': 'alipay',
  '05': 'card',
  EX: 'qr',
}

export const payIcon = (code: string) => ICONS[code.slice(0, 2)]

export const payMethod = (code: string, name: string): PayMethod => ({ code, name, icon: payIcon(code) })

/** What a server allows and the screen knows, in the server's order. */
export const payMethods = (allowed: unknown, known: Record<string, string>): PayMethod[] =>
  (Array.isArray(allowed) ? allowed.map(String) : [])
    .filter((code) => known[code])
    .map((code) => payMethod(code, known[code]))
