import type { TenantFlagMap } from '#ui'
import { downloadAuditReject, downloadProblem } from '../../service/download/lists'
import { countProblems, countRejected } from '../../service/download/stored'

/** Work that is taken to the device as one list. */
export interface DownloadedList {
  name: string
  url: string
  params: Record<string, any>
  count: () => Promise<number>
  download: (flags: TenantFlagMap, arrived: () => void) => Promise<unknown>
}

export const lists: Record<'problems' | 'rejected', DownloadedList> = {
  problems: {
    name: '整改列表',
    url: '/safecheck/mobile/problem/page',
    params: { handleState: 1 },
    count: countProblems,
    download: (_flags, arrived) => downloadProblem(arrived),
  },
  rejected: {
    name: '驳回列表',
    url: '/safecheck/mobile/record/auditReject/page',
    params: { auditState: 3 },
    count: countRejected,
    download: downloadAuditReject,
  },
}
