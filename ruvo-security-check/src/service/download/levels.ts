import { DownloadFailure, isNotKept, REQUEST_DROPPED } from '#framework'

/** How a part of a download has failed, for the log: where the server said no, and where nobody answered. */
function reasonOf(failure: unknown) {
  if (!(failure instanceof DownloadFailure)) return String((failure as Error).message ?? failure)
  const step = failure.step === 'count' ? '获取总数' : '下载队列'
  return `下载失败（${step}）（${failure.response ? '网络' : '无网'}）${failure.message}`
}

/** Runs a part of a download. What has failed within it is logged; the user reads which part it was. */
export async function part<T>(
  place: unknown[],
  name: string,
  run: () => Promise<T>,
  summary: (failure: unknown) => string = () => `${name}下载失败（下载队列）（总）`,
) {
  try {
    return await run()
  } catch (failure) {
    if (failure === REQUEST_DROPPED || isNotKept(failure)) throw failure
    const where = place.map((text) => text ?? '').join(' - ')
    console.log(`${where} : ${name}${reasonOf(failure)}`)
    throw new Error(`${where} : ${summary(failure)}`)
  }
}
