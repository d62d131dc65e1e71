/*
 * Clears out drafts that are older than the tenant's limit in hours. The settings are asked first,
 * then the store is counted, and only then does the loading text appear and the drafts get read,
 * so a device without drafts shows nothing.
 */
import { openStore, toast } from '#framework'
import { flagOn, type TenantFlagMap } from '#ui'
import { TaskRecordCacheModel } from '../models'
import { dataTemporaryExpire } from '../record/access'
import { expiredFor } from '../record/expiry'

/** Deletes drafts that the tenant no longer takes. What fails stays for the next time. */
export async function cleanInvalidTempData(flags: TenantFlagMap) {
  const hours = dataTemporaryExpire(flags)
  if (!hours || !flagOn(flags, 'dataTemporaryExpireDel')) return
  // Stands in until a toast is shown, since `finally` calls it on the early return and after a
  // failure too.
  let endLoading = () => {}
  try {
    const store = openStore('safechecknew')
    if (!(await store.count(TaskRecordCacheModel))) return
    endLoading = toast.loading(`正在清理已暂存超${hours}小时的失效数据`)
    const drafts = await store.find<TaskRecordCacheModel>(TaskRecordCacheModel)
    const expired = drafts.filter((draft) => expiredFor(draft, flags))
    // One failed deletion ends the wait and is logged; the other deletions have been started
    // already and are not called back.
    await Promise.all(expired.map((draft) => store.delete(draft)))
  } catch (failure) {
    console.error(failure)
  } finally {
    setTimeout(endLoading, 1000)
  }
}
