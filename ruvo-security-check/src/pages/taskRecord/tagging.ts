import { REQUEST_DROPPED, tellFailure, toast, type RequestFailure } from '#framework'
import { tagTexts } from '../../record/tags'
import { call } from '../../service/server'
import { isOffline } from '../../state'
import { keep, stopClock } from './keeping'
import type { Inspection } from './visit'

/** Tags belong to the customer; those that can't be sent now travel in the record's draft. */
async function keepTags(visit: Inspection, message: string) {
  const { ticked } = visit.tags
  const { tagIds, tags } = tagTexts(ticked, visit.reference?.lists[34] ?? [])
  Object.assign(visit.item, { offlineTagIds: tagIds, offlineTags: tags, tags })
  visit.tags.known = [...ticked]
  if (await keep(visit)) toast.success(message)
  else toast.fail('暂存失败')
}

/** Marks the customer with what was ticked. Answers whether the server has done so, or nothing where it refuses. */
export async function setTags(visit: Inspection) {
  const { item, tags } = visit
  if (isOffline()) {
    await keepTags(visit, '标记成功')
    return false
  }
  try {
    await call('editUserTags', { userId: item.userId, tagIds: tags.ticked.join(',') })
  } catch (failure) {
    if ((failure as RequestFailure).response) return void tellFailure(failure)
    if (failure !== REQUEST_DROPPED) await keepTags(visit, '网络异常，标记已暂存')
    return false
  }
  delete item.offlineTagIds
  delete item.offlineTags
  stopClock(visit)
  await keep(visit)
  toast.success('标记成功')
  return true
}
