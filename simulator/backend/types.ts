import type { SimWorld } from './world.ts'

/** What a simulated server is asked: the decoded parameters, whatever way they travelled. */
export interface SimRequest {
  path: string
  params: Record<string, any>
  /** Files of a multipart body by field name. */
  files: Record<string, SimFile>
  headers: Record<string, string | string[] | undefined>
  /** Keeps a picture and answers the address at which it can be seen. */
  keepPicture: (content: Buffer, type: string) => string
}

export interface SimFile {
  name: string
  type: string
  content: Buffer
}

/** A business answer other than a plain success; made by `answer` and `failure`. */
export class SimAnswer {
  constructor(public envelope: Record<string, unknown>) {}
}

/** A success with extras: `args` carries `totalCount` and `startNum` of paged lists. */
export function answer(result: unknown, args: Record<string, unknown> = {}) {
  return new SimAnswer({ responseCode: '100000', message: '操作成功', result, args })
}

export function failure(message: string, responseCode = '200001') {
  return new SimAnswer({ responseCode, message, result: null, args: {} })
}

/** A page for the browser itself, such as one that the app shows in a frame. */
export class SimPage {
  constructor(public html: string) {}
}

/** Answers `result`; anything but a `SimAnswer` or `SimPage` is a plain success. */
export type SimHandler = (request: SimRequest) => unknown

/**
 * One server: its calls by path. Made anew for every world, so its data belong in the function's own scope, or in
 * the world's where other servers work on them too.
 */
export type SimServer = (world: SimWorld) => Record<string, SimHandler>
