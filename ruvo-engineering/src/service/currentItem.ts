import { ULMBase, ULMStorage, ulmic } from '#framework'
import type { Id, ProjectItem } from '../record/types'

const NAME = 'currentProjectItem'

/** The item that is being opened from a list; its screens look into its row. */
export function setCurrentItem(item: ProjectItem) {
  ulmic.store.dispatch('engineering/setCurrentProjectItem', { ...item })
  ULMStorage.putSessionValue(NAME, item)
}

/** After a reload of the page the store has lost it. */
export async function needCurrentItem(id: Id) {
  if (!ULMBase.isEmptyObject(ulmic.store.getters['engineering/currentProjectItem'])) return
  const item = await new Promise<ProjectItem>((resolve) => ULMStorage.getSessionValue(NAME, resolve))
  if (String(item?.id) === String(id)) ulmic.store.dispatch('engineering/setCurrentProjectItem', item)
}
