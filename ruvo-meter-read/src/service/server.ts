import { askServer, type FailureTexts, type RequestOptions } from '#framework'
import { PREFIX } from '../state'

type CallOptions = RequestOptions & { texts?: FailureTexts }

/**
 * What the meter-reading server answers. While the user works offline, the device answers in its place what `urls.ts`
 * names; with `force` the server itself is asked for that, too. All else goes to the server anyhow.
 */
export const call = <T = any>(path: string, params: object = {}, { texts, ...more }: CallOptions = {}) =>
  askServer<T>(
    { url: `/meterread/mobile/${path}`, prefixName: PREFIX, params: { ...params }, ...more },
    texts,
  )
