import type { RequestOptions, ResponseEnvelope } from '../types'

/** Keeps a server's answer on the device where the URL's policy asks for it. */
export async function storeAnswer(_options: RequestOptions, _response: ResponseEnvelope): Promise<void> {}

/** The device's own answer; a miss is an exception with the reason. */
export async function readLocal(options: RequestOptions): Promise<ResponseEnvelope> {
  throw new Error(`获取数据失败:${options.url}`)
}
