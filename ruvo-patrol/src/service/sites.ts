import { ULMStorage } from '#framework'
import type { TimelineMonth } from '../record/timeline'
import type { Id } from '../record/types'
import { listOf, resultOf } from './server'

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

/** Visits that are over, month by month. */
export const loadVisits = (id: Id) => listOf<TimelineMonth>('/app/care/careRecordList', { id })

export const endedVisits = async (id: Id) => (await loadVisits(id)).flatMap(({ records }) => records)

/** What is done to keep the pipes at a site safe, step by step. */
export const loadTrace = async (constructionCareId: Id) =>
  (await resultOf<Record<string, any> | null>('/app/care/traceDetail', { constructionCareId }, 'post')) ?? {}
