import { formatTime, ULMBase, ULMCARD } from '#framework'
import { productSettings } from '#shared'
import { TemplateFieldType, type TemplateField, type TemplateGroup } from '#ui'
import { formFields } from './formRules'
import type { Id } from './types'

export const Step = { confirm: 0, make: 1, pay: 2, done: 3 } as const

/** Cubic metres on a card, until somebody says otherwise. */
export const DEFAULT_QUANTITY = 10

/** A meter whose gas is bought with a card. */
export interface IcCardMeter extends Record<string, any> {
  id: Id
  meterId: Id
  meterNo?: string
  meterTypeStr?: string
  /** 1: the card is made, and waits for its payment. */
  cardStatus?: number
  confirmCardFlag?: boolean
  buyQty?: Id
  userName?: string
  feeId?: Id
  cardId?: Id
  cardNo?: string
}

/** What the server prepares for a card. */
export interface IcCardInfo extends Record<string, any> {
  cardNo?: string
  userNo?: string
  /** The card maker's library; none for a model that can't be written. */
  cardFactorySdk?: string
  buyQty?: Id
  orderFee?: Id
}

/** A row of the forms before a card is made. */
export interface CardStepField {
  name: string
  field: string
  value: any
  addEdit?: number
  addHidden?: number
}

const rowOf = (
  { name, enName: field, addEdit, addHidden }: TemplateField,
  value: unknown,
): CardStepField => ({
  ...{ name, field, addEdit, addHidden },
  value: value ?? '',
})

export const confirmRows = (groups: TemplateGroup[], meter: IcCardMeter) =>
  formFields(groups).map((field) => rowOf(field, meter[field.enName] ?? field.defaultValue))

export const cardRows = (groups: TemplateGroup[], info: IcCardInfo) =>
  formFields(groups).map((field) =>
    rowOf(
      field,
      field.type === TemplateFieldType.timeField ? formatTime() : (info[field.enName] ?? field.defaultValue),
    ),
  )

export function quantityProblem(value: unknown) {
  if (ULMBase.isEmpty(value)) return '请输入正确的购气量'
  return /^\d+$/.test(String(value)) && Number(value) > 0 ? '' : '购气量需为正整数'
}

/** What the phone's card writer is told. */
function makeCardArgs({ cardFactorySdk, cardNo, userNo, buyQty, orderFee }: IcCardInfo) {
  const amount = String(buyQty || DEFAULT_QUANTITY)
  return {
    baseUrl: productSettings.cardServer,
    dllType: String(cardFactorySdk),
    cardNo: String(cardNo ?? ''),
    userNo: String(userNo ?? ''),
    ...{ orderAmount: amount, orderTotal: amount, orderCnt: '1' },
    ...{ priceInfo: String(orderFee || 0), areaCode: '', ext: '' },
  }
}

/** The card itself is written by the phone; answers when it is done. */
export const writeCard = (info: IcCardInfo) =>
  new Promise<void>((resolve, reject) => {
    const args = makeCardArgs(info)
    const fail = (message: unknown) => {
      console.error('制卡错误提示：', message, '；传参如下：', JSON.stringify(args))
      reject(new Error(String(message)))
    }
    ULMCARD.makeCard(() => resolve(), fail, args)
  })
