import { answer } from './types.ts'

/** Each list has its own word for the page that it asks for. */
const NUMBERS = ['pageNum', 'pageNo', 'pageIndex', 'currentPage', 'current']
const SIZES = ['pageSize', 'size']

const firstOf = (params: Record<string, any>, names: string[]) =>
  Number(names.map((name) => params[name]).find((value) => value !== undefined && value !== ''))

function cut<T>(rows: T[], params: Record<string, any>) {
  const pageSize = firstOf(params, SIZES) || rows.length
  const startNum = firstOf(params, ['startNum']) || ((firstOf(params, NUMBERS) || 1) - 1) * pageSize
  return {
    list: rows.slice(startNum, startNum + pageSize),
    startNum,
    pageNum: pageSize ? Math.floor(startNum / pageSize) + 1 : 1,
  }
}

/** One page of a list, with its place and the total in `args`; `more` stands beside them. */
export function page(rows: unknown[], params: Record<string, any>, more: Record<string, unknown> = {}) {
  const { list, startNum } = cut(rows, params)
  return answer(list, { totalCount: rows.length, startNum, ...more })
}

/** The other form in use: the rows stand in `result` as `list`, beside their `total`, a text. */
export function pageInResult<T>(rows: T[], params: Record<string, any>) {
  const { list, pageNum } = cut(rows, params)
  return { list, pageNum, total: String(rows.length) }
}
