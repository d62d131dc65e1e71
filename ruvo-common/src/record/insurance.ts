/*
 * Holds the arithmetic and the form description for entering an insurance. `insuranceFields`
 * builds the fields in display order from a price list, with small builders that separate values
 * the form only shows from values the user must give. The shown amount and end date have the same
 * names as entries of `SENT`, and `insuranceAmount` and `expiryDate` compute such values as text.
 * Both answer with the empty text as long as an input is missing or not whole.
 */
import { day, decimal, ULMBase } from '#framework'
import { TemplateFieldType as Type, type CheckFunction, type TemplateField } from '#ui'

export interface InsuredUnitPrice {
  octId: string
  costName: string
  price?: number | string
}

/**
 * Digits only: 3 and "3" pass, while "1.5", "-1", null and an empty field fail.
 */
const isWhole = (number: unknown) => /^\d+$/.test(String(number ?? ''))

/**
 * Decimal arithmetic keeps the cents exact: 12.5 times "3" gives "37.50".
 */
export function insuranceAmount(price: number | string | undefined, quantity: unknown) {
  if (ULMBase.isEmpty(price) || !isWhole(quantity)) return ''
  return decimal.fixed(decimal.times(price, Number(quantity)))
}

/** The same day so many months later, or the last one of a shorter month. */
export function expiryDate(start: string, months: unknown) {
  // 2023-01-31 plus 13 months gives 2024-02-29.
  return start && isWhole(months) ? day(start).add(Number(months), 'month').format('YYYY-MM-DD') : ''
}

/**
 * An empty field passes here, since `required` covers that case; 0 gets the message and 1 doesn't.
 */
const atLeastOne =
  (name: string): CheckFunction =>
  (_label, number) =>
    !ULMBase.isEmpty(number) && Number(number) < 1 ? `${name}不能小于1` : ''

const known = (name: string, enName: string): TemplateField => ({
  name,
  enName,
  type: Type.textField,
  addEdit: 0,
})

/**
 * `more` is spread last, so it can also override `required` or the placeholder.
 */
const asked = (
  name: string,
  enName: string,
  type: number,
  placeholder: string,
  more: Partial<TemplateField> = {},
): TemplateField => ({ name, enName, type, placeholder, required: 1, ...more })

const count = (name: string, enName: string) =>
  asked(name, enName, Type.numberField, `请输入${name}`, { checkFuncList: [atLeastOne(name)] })

const date = (name: string, enName: string, placeholder: string) =>
  asked(name, enName, Type.timeField, placeholder, { timeType: 'date' })

/** Comes with the customer. */
const customerFields = [
  known('客户名称', 'custName'),
  known('用户号', 'userNo'),
  known('联系电话', 'contactPhone'),
  known('地址描述', 'addrDes'),
  known('客户类型', 'userTypeDes'),
  known('身份证号', 'idcardNo'),
]

export const insuranceFields = (prices: InsuredUnitPrice[]): TemplateField[] => [
  ...customerFields,
  asked('单价', 'octId', Type.pickerField, '请选择单价', {
    dataSourceList: prices.map(({ costName, octId }) => ({ label: costName, value: octId })),
  }),
  count('数量', 'qty'),
  known('金额', 'insuranceAmount'),
  asked('保险单号', 'insuranceOrderNo', Type.textField, '请输入保险单号'),
  date('投保日期', 'insureDate', '请选择投保日期'),
  count('投保月数', 'insureMonthNum'),
  known('截止日期', 'insuranceExpireDate'),
  date('收费日期', 'chargeTime', '请输入收费日期'),
]

/** What a new insurance is sent with, beside its address and its price. */
export const SENT = [
  'octId',
  'qty',
  'insuranceAmount',
  'insuranceOrderNo',
  'insureDate',
  'insureMonthNum',
  'insuranceExpireDate',
  'chargeTime',
]
