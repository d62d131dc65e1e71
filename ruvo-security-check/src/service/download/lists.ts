import { DownloadFailure, downloadPages, isNotKept } from '#framework'
import type { TenantFlagMap } from '#ui'
import { downloadReference, downloadRepairReference } from './reference'
import { clearList, markList } from './stored'

const SIZE = 100

interface List {
  name: string
  path: string
  params: object
  /** Takes the former copy away: only when the server answers, since without a network it is all there is. */
  clear: () => Promise<unknown>
}

async function downloadList({ name, path, params, clear }: List, onPage: () => void) {
  try {
    await downloadPages({ url: `/safecheck/mobile/${path}`, params, size: SIZE, onCount: clear, onPage })
  } catch (failure) {
    if (!(failure instanceof DownloadFailure) || isNotKept(failure)) throw failure
    console.log(name, failure.step, failure.message)
    const reason = failure.response ? '网络' : '无网'
    const step = failure.step === 'count' ? `（获取总数）（${reason}）` : '（下载队列）（总）'
    throw new Error(`${name}下载失败${step}`)
  }
}

/** The dangers that wait to be put right. */
export async function downloadProblem(onPage: () => void) {
  const list = {
    name: '未整改',
    path: 'problem/page',
    params: { handleState: 1 },
    clear: () => clearList('problems'),
  }
  await downloadList(list, onPage)
  await downloadRepairReference()
  await markList('problems')
}

/** The inspections that the audit has sent back. */
export async function downloadAuditReject(flags: TenantFlagMap, onPage: () => void) {
  const path = 'record/auditReject/page'
  const clear = () => clearList('rejected')
  await downloadList({ name: '审核驳回', path, params: { auditState: 3 }, clear }, onPage)
  await downloadReference(flags)
  await markList('rejected')
}
