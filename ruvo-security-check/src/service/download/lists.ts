import { DownloadFailure, downloadPages } from '#framework'
import type { TenantFlagMap } from '#ui'
import { downloadReference, downloadRepairReference } from './reference'

const SIZE = 100

async function downloadList(name: string, path: string, params: object, onPage: () => void) {
  try {
    await downloadPages({ url: `/safecheck/mobile/${path}`, params, size: SIZE, onPage })
  } catch (failure) {
    if (!(failure instanceof DownloadFailure)) throw failure
    console.log(name, failure.step, failure.message)
    const reason = failure.response ? '网络' : '无网'
    const step = failure.step === 'count' ? `（获取总数）（${reason}）` : '（下载队列）（总）'
    throw new Error(`${name}下载失败${step}`)
  }
}

/** The dangers that wait to be put right. */
export async function downloadProblem(onPage: () => void) {
  await downloadList('未整改', 'problem/page', { handleState: 1 }, onPage)
  await downloadRepairReference()
}

/** The inspections that the audit has sent back. */
export async function downloadAuditReject(flags: TenantFlagMap, onPage: () => void) {
  await downloadList('审核驳回', 'record/auditReject/page', { auditState: 3 }, onPage)
  await downloadReference(flags)
}
