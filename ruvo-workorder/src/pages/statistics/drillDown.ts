export interface Span {
  title: string
  start: string
  end: string
}

export interface OrderFigure {
  label: string
  value?: number | string
  /** The list behind the figure: a path, with what it is asked for. */
  targetUrl?: string
}

/** Each span is whole or empty, and one of them is there. */
export function spanProblemOf([created, finished]: Span[]) {
  if (!created.start !== !created.end) return '请选择完整的创建开始、结束时间'
  if (!finished.start !== !finished.end) return '请选择完整的完成开始、结束时间'
  return created.start || finished.start ? '' : '请选择一组创建时间或完成时间'
}

/** What the list behind a figure is asked for. */
export function drillDown(
  { targetUrl = '' }: OrderFigure,
  [created, finished]: Span[],
  acceptPersonId: string,
) {
  const [url, query = '', ...more] = targetUrl.split('?')
  const pairs = query.split('&').map((pair) => pair.split('='))
  return {
    startCreateTime: created.start,
    endCreateTime: created.end,
    startFinishTime: finished.start,
    endFinishTime: finished.end,
    acceptPersonId,
    ...(!more.length && { url }),
    ...Object.fromEntries(pairs.filter(([key]) => key).map(([key, value = '']) => [key, value])),
  }
}
