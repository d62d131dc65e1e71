import { ULMBase } from '#framework'
import type { EntryParams } from './entry'

type Params = Record<string, any>

/** Ids that are asked for at a time. */
export const STEP_PAGE = 10

const PATHS: Record<string, string> = {
  unFinished: 'record/page',
  finished: 'record/pageBySafecheckState',
  audit: 'record/auditReject/page',
  search: 'record/bySearch',
  abandoned: 'record/queryAbandonRecords',
}

const placeOf = ({ planId = '', housingEstateId = '', buildingNo = '', unitNo = '' }: Params) => ({
  planId,
  housingEstateId,
  buildingNo,
  unitNo,
})

/** For an opener that does not hand on what it has asked. */
function paramsOf(type: string, params: EntryParams, isOffline: boolean): Params {
  const online = isOffline ? {} : { online: true }
  const { safecheckState = '' } = params
  switch (type) {
    case 'unFinished':
      return { ...placeOf(params), unFinished: 1, ...online }
    case 'finished':
      return { ...placeOf(params), safecheckState, finished: 1, ...online }
    case 'audit':
      return { auditState: 3 }
    case 'abandoned':
      return { ...placeOf(params), safecheckState, unFinished: 1, isAbandoned: 1 }
    default:
      return ULMBase.tryGetJson(params.searchParams ?? '') || {}
  }
}

/** What the list that was left asks for its households; nothing for a record on its own. */
export function listRequest(params: EntryParams, isOffline: boolean) {
  const path = PATHS[params.type ?? '']
  if (!path) return undefined
  const asked = params.listParams ?? paramsOf(params.type!, params, isOffline)
  return { path, params: asked }
}

const WAYS = ['上一户', '下一户']

/** Before another household is opened over one that can still be edited. */
export const stepQuestion = (direction: number, isChanged: boolean) =>
  isChanged ? `即将进入${WAYS[direction]}，是否提交数据` : `未录入数据，是否进入${WAYS[direction]}`
