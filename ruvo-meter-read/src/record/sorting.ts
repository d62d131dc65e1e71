/** Orders in which a plan's customers are offered, with the server's own words for them. */
export const sortTypes = [
  { value: 1, text: '智能排序(正序)', sent: { sortType: 1, orderBy: 0 } },
  { value: 3, text: '智能排序(倒序)', sent: { sortType: 1, orderBy: 1 } },
  { value: 2, text: '默认系统排序', sent: { sortType: 2, orderBy: 0 } },
  { value: 6, text: '用户号排序', sent: { sortType: 6, orderBy: 0 } },
]

export const sortOf = (sortType: number) => sortTypes.find(({ value }) => value === sortType) ?? sortTypes[1]

/** Asks the device for a plan's open customers in one of these orders. */
export const openInOrder = (
  taskId: unknown,
  { sortType, orderBy }: { sortType?: unknown; orderBy?: unknown },
) => ({
  taskId,
  [`sortType${sortType}orderBy${orderBy}`]: '',
  unFinished: 1,
})

/** A place between two others has two decimals; a whole one none. */
export function sortText(sortNo: unknown): string {
  const text = String(sortNo ?? '')
  return /\d\./.test(text) ? Number(text).toFixed(2).replace('.00', '') : text
}
