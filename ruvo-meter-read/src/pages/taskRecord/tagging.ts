import { REQUEST_DROPPED, tellFailure, toast, type RequestFailure } from '#framework'
import { isEditable, type Reading } from '../../record/reading'
import { tagTexts } from '../../record/tags'
import { call } from '../../service/server'
import { isOffline } from '../../state'
import { keep } from './visit'

/** For what is to go out with the readings. */
export async function keepAndTell(reading: Reading, message: string) {
  if (await keep(reading)) toast.success(message)
  else toast.fail('暂存失败')
}

/** Tags that can't be sent now go out with the readings. */
async function keepTags(reading: Reading, tagIds: string, texts: string[], message: string) {
  Object.assign(reading.item, { offlineTagIds: tagIds, offlineTags: texts.join() })
  reading.tags = { ticked: tagIds.split(',').filter(Boolean), texts }
  await keepAndTell(reading, message)
}

/**
 * Marks the customer, also without a network, and tells whether the dialog may close. Answers whether the server has
 * the tags.
 */
export async function setTags(reading: Reading, ticked: string[], answer: (mayClose: boolean) => void) {
  const { item } = reading
  const { tagIds, texts } = tagTexts(ticked, reading.tagOptions)
  if (isOffline() && isEditable(reading)) {
    answer(true)
    await keepTags(reading, tagIds, texts, '标记成功')
    return false
  }
  try {
    await call('user/editUserTags', { userNo: item.userNo, tagIds })
  } catch (failure) {
    // A finished record is not kept on the device: its tags need the server.
    const isLost = !!(failure as RequestFailure).response || !isEditable(reading)
    answer(!isLost)
    if (isLost) tellFailure(failure)
    else if (failure !== REQUEST_DROPPED) await keepTags(reading, tagIds, texts, '网络异常，标记已暂存')
    return false
  }
  answer(true)
  delete item.offlineTagIds
  delete item.offlineTags
  reading.tags = { ticked, texts }
  return true
}
