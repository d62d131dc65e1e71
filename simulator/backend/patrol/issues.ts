/*
 * Follows hidden dangers from the report through the traces left on them to their acceptance. The
 * handlers change the issue objects in the shared patrol work directly, so lists, spots and
 * details show a change at the next request. An issue with status 1 is open and lies on the map; a
 * passed acceptance sets it to 2, which takes it off.
 */
import { page } from '../pages.ts'
import { people } from '../staff.ts'
import { day } from '../time.ts'
import { failure, type SimServer } from '../types.ts'
import { dictionaries } from './records.ts'
import { patrolWork, type SimIssue } from './work.ts'

const EVENTS: Record<string, string> = {
  1: '日常看护',
  2: '警示牌铺设（第三方施工）',
  3: '协议签订（第三方施工）',
  4: '管道挖出（第三方施工）',
  5: '回填防腐层（第三方施工）',
  6: '警示带铺设（第三方施工）',
  7: '维修',
  8: '其他',
}

/** Open hidden dangers by the spot where they lie. */
export function issueSpots(issues: SimIssue[]) {
  const spots = new Map<string, any>()
  for (const issue of issues.filter(({ status }) => status === 1)) {
    const { id, lon, lat, issueName } = issue
    // Issues share a spot when their coordinates are exactly equal. The spot takes its id and name
    // from the first of them, and list holds them all.
    const place = `${lon},${lat}`
    if (!spots.has(place)) spots.set(place, { id, lon, lat, issueName, list: [] })
    spots.get(place).list.push(issue)
  }
  return [...spots.values()]
}

/** Hidden dangers from the report to the acceptance. */
export const server: SimServer = (world) => {
  const work = world.share(patrolWork)
  const { issues, network } = work
  const find = (id: unknown) => issues.find((known) => known.id === String(id))
  const now = () => `${day()} 10:00:00`

  const shown = (issue: SimIssue) => {
    const { deviceName, deviceCode } = network.deviceOf(issue.deviceId) ?? {}
    const priorityDesc = dictionaries.issuePriority.find(({ id }) => id === issue.priority)?.dicValue
    // The fields of the acceptance lie over those of the issue; before there is one, nothing is
    // added. Traces are left out, as they have a route of their own.
    return { ...issue, ...issue.accepted, traces: undefined, deviceName, deviceCode, priorityDesc }
  }

  return {
    '/patrolIssue/app/issueMessageConfigList': () =>
      dictionaries.issuePriority.map(({ id, dicValue: issuePriorityName }, at) => ({
        id,
        issuePriorityName,
        receiverIds: people[at + 4].accountNo,
        receiverNames: people[at + 4].userName,
      })),
    '/patrolIssue/app/add': ({ params }) => {
      for (const given of JSON.parse(params.issue)) {
        const { pointId, deviceId = '', lon, lat, ...issue } = given
        // The position comes from the device if it is known, else from the point of the round,
        // else from the coordinates sent. pointId serves this lookup and is not stored.
        const place = network.deviceOf(deviceId) ?? work.points.find(({ id }) => id === pointId)
        work.addIssue({
          ...issue,
          deviceId,
          lon: place?.lon ?? Number(lon),
          lat: place?.lat ?? Number(lat),
          priority: String(issue.priority),
          createTimeFmt: now(),
        })
      }
    },
    '/patrolIssue/app/pageIssueList': ({ params }) => {
      // An issueType of '1' keeps issues at a device, another non-empty value those without one,
      // and no value keeps both.
      const rows = issues.filter(
        ({ status, issueName, deviceId }) =>
          status === Number(params.status) &&
          issueName.includes(params.issueName ?? '') &&
          (!params.issueType || (params.issueType === '1') === !!deviceId),
      )
      // map has made a new array, so reverse turns that one and the shared issues keep their
      // order.
      return page(rows.map(shown).reverse(), params, { total: rows.length })
    },
    '/patrolIssue/app/pageIssueListGrupByLatLon': () => issueSpots(issues),
    '/patrolIssue/app/getIssueById': ({ params }) => {
      const issue = find(params.id)
      return issue ? shown(issue) : failure('隐患不存在')
    },
    '/patrolIssue/app/TraceCountByIssueId': ({ params }) => find(params.issueId)?.traces.length ?? 0,
    '/patrolIssue/app/traceList': ({ params }) => find(params.issueId)?.traces ?? [],
    '/patrolIssue/app/accept': ({ params }) => {
      const issue = find(params.id)
      if (!issue) return failure('隐患不存在')
      const isFine = params.acceptanceConclusion === '1'
      issue.accepted = {
        ...params,
        acceptanceConclusionDesc: isFine ? '通过' : '不通过',
        updateTimeFmt: now(),
      }
      // A failed acceptance is noted but leaves the issue open, so it can be accepted again; the
      // next conclusion replaces the one before.
      if (isFine) issue.status = 2
    },
    '/patrolIssue/app/trace': ({ params }) => {
      const issue = find(params.issueId)
      if (!issue) return failure('隐患不存在')
      const eventTypeDesc = EVENTS[params.eventType]
      // The newest trace stands first. An eventType of 7 gets the text from EVENTS, a code outside
      // 1 to 8 gets none.
      issue.traces.unshift({ ...params, eventTypeDesc, createTimeFmt: now(), handlerName: '周雨桐' })
    },
  }
}
