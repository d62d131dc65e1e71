import { askServer, type RequestOptions } from '#framework'

/**
 * What the patrol's server answers. It rejects without an answer: a form or list that needs it then says "加载失败".
 * Only what a screen can do without is asked with `.catch(tellFailure)`, and leaves what was there before.
 */
export const resultOf = async <T>(
  url: string,
  params: RequestOptions['params'] = {},
  method: RequestOptions['method'] = 'get',
): Promise<T> => (await askServer<T>({ url, params, method })).result

/** The same for a list; the server may answer nothing in place of an empty one. */
export const listOf = async <T>(...question: Parameters<typeof resultOf>) =>
  (await resultOf<T[] | null>(...question)) ?? []
