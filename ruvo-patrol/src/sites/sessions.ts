import { ULMStorage } from '#framework'
import type { Id } from '../types'

const KEY = 'constructionTimeValue'

/** The visits that are under way: when each began, in milliseconds, by its site; 0 once it is over. */
type Sessions = Record<string, number>

const read = () =>
  new Promise<Sessions>((resolve, reject) =>
    ULMStorage.getSavedValue(KEY, (saved: Sessions | '', isRead) => {
      if (isRead === false) reject(new Error('读取看护时间失败，请重试'))
      else resolve(saved || {})
    }),
  )

export const sessionStart = async (siteId: Id) => (await read())[siteId] ?? 0

/** The visits to other sites stay as they are. */
export async function keepSession(siteId: Id, start: number) {
  const sessions = { ...(await read()), [siteId]: start }
  await new Promise<void>((resolve, reject) =>
    ULMStorage.putSavedValue(KEY, sessions, (isWritten) =>
      isWritten ? resolve() : reject(new Error('暂存失败')),
    ),
  )
}

const SECOND = 1000
const [MINUTE, HOUR, DAY] = [60 * SECOND, 3600 * SECOND, 86_400 * SECOND]

export const durationText = (ms: number) =>
  `${Math.floor(ms / DAY)}天${Math.floor((ms % DAY) / HOUR)}小时` +
  `${Math.floor((ms % HOUR) / MINUTE)}分${Math.floor((ms % MINUTE) / SECOND)}秒`
