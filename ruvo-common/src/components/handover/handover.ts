import { askServer, tellFailure, toast, ULMScan } from '#framework'

/** Payments of one kind that a collector hands over to the counter together. */
export interface HandoverBatch {
  /** Of a batch that was handed over. */
  id?: string
  sysUserId: string
  paySource: string
  paySourceCH?: string
  payType: string
  payTypeCH?: string
  realPayMoneySum: number | string
  realPayNum: number | string
  createTime?: string
  receiverName?: string
}

/** What the counter's QR code says of the batch that it is about to receive. */
type HandoverCode = Partial<HandoverBatch> & { receiverId?: unknown; handoverNo?: unknown }

const COMPARED: [key: keyof HandoverBatch, label: string][] = [
  ['sysUserId', '外勤员'],
  ['realPayMoneySum', '总金额'],
  ['realPayNum', '总笔数'],
  ['paySource', '费用来源'],
  ['payType', '支付方式'],
]

/** Why the counter's code doesn't belong to this batch, or the empty text. */
export function mismatch(code: HandoverCode | null, batch: HandoverBatch) {
  const differs = (key: keyof HandoverBatch) =>
    key === 'realPayMoneySum' ? Number(code?.[key] ?? NaN) !== Number(batch[key]) : code?.[key] !== batch[key]
  const labels = COMPARED.filter(([key]) => differs(key)).map(([, label]) => label)
  return labels.length ? `${labels.join('/')}核对不成功，请检查` : ''
}

/** The order of the keys is the server's. */
export function confirmation(code: HandoverCode, { paySource, payType }: HandoverBatch) {
  const { realPayNum, realPayMoneySum, receiverId, handoverNo } = code
  return JSON.stringify({ realPayNum, realPayMoneySum, receiverId, handoverNo, paySource, payType })
}

/**
 * Scans the code at the counter and compares it with the batch; `confirm` is given what is to be sent when both agree
 * in everything.
 */
export function costHandoverScan(batch: HandoverBatch, confirm: (respJsonStr: string) => unknown) {
  ULMScan.doScan((text) => {
    if (!text) return
    try {
      const code: HandoverCode | null = JSON.parse(text)
      const problem = mismatch(code, batch)
      if (problem) toast.show(problem)
      else confirm(confirmation(code!, batch))
    } catch (failure) {
      tellFailure(failure)
    }
  })
}

export const confirmHandover = (respJsonStr: string) =>
  askServer({
    url: '/tolvar/paymentInfo/confirmHandover',
    prefixName: 'tolvar',
    params: { respJsonStr },
    force: true,
  })
