/*
 * Describes the two lists that are downloaded whole, each with its request and the function that
 * fetches it. The record type demands an entry for each WholeList key.
 */
import type { TenantFlagMap } from '#ui'
import { downloadAuditReject, downloadProblem } from '../../service/download/lists'
import type { WholeList } from '../../service/download/stored'

/** Work that is taken to the device as one list. */
export interface DownloadedList {
  key: WholeList
  name: string
  path: string
  params: Record<string, any>
  download: (flags: TenantFlagMap, arrived: () => void) => Promise<unknown>
}

export const lists: Record<WholeList, DownloadedList> = {
  problems: {
    key: 'problems',
    name: '整改列表',
    path: 'problem/page',
    params: { handleState: 1 },
    // Drops the flags, since downloadProblem takes the callback first; downloadAuditReject is
    // handed both arguments as they come.
    download: (_flags, arrived) => downloadProblem(arrived),
  },
  rejected: {
    key: 'rejected',
    name: '驳回列表',
    path: 'record/auditReject/page',
    params: { auditState: 3 },
    download: downloadAuditReject,
  },
}
