import type { FeeOrder, Id } from '../record/types'

const isNew = ({ id }: { id: Id }, known: unknown) =>
  Array.isArray(known) && !known.map(String).includes(String(id))

/** What an attempt whose answer was lost has made all the same: the one that was not there before. */
export const madeSince = <T extends { id: Id }>(list: T[], known: unknown): T | undefined =>
  list.find((one) => isNew(one, known))

const textOf = (lines: [id: Id, price: Id, quantity: Id][]) =>
  lines
    .map(([id, ...figures]) => [id, ...figures.map(Number)].join())
    .sort()
    .join(' ')

/** The same of a fee order, with the lines that were `sent`: a colleague may have made another one. */
export function feeMadeSince(fees: FeeOrder[], known: unknown, sent: string) {
  const lines: { workorderStuffId: Id; price: Id; quantity: Id }[] = sent ? JSON.parse(sent) : []
  const text = textOf(
    lines.map(({ workorderStuffId, price, quantity }) => [workorderStuffId, price, quantity]),
  )
  const made = fees.filter((fee) => isNew(fee, known))
  return made.find(
    ({ workorderFeeItemList: items }) =>
      textOf((items ?? []).map(({ stuffId, price, quantity }) => [stuffId, price, quantity])) === text,
  )
}
