import { askServer, tellFailure, type RequestOptions } from '#framework'

/** Screens go on with what there is: a question that fails is told, and answers `empty`. */
export async function ask<T>(
  url: string,
  params: RequestOptions['params'],
  empty: T,
  method: RequestOptions['method'] = 'get',
): Promise<T> {
  try {
    return (await askServer<T>({ url, params, method })).result ?? empty
  } catch (failure) {
    tellFailure(failure)
    return empty
  }
}
