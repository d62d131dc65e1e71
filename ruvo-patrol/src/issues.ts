import { ask } from '#ui'
import type { ComponentPublicInstance } from 'vue'
import type { Id, Issue } from './types'

/** A danger that has become an event can be accepted once that is dealt with; until then its event can be seen. */
export async function acceptIssue(
  screen: ComponentPublicInstance,
  { id: issueId, acceptance }: Issue,
  showEvent: (issueId: Id) => void,
) {
  if (acceptance) return screen.ulmOpenPage({ name: 'PADangerCheck', params: { issueId } })
  const message = '当前隐患关联事件未执行，不能验收！'
  if (await ask({ title: '提示', message, confirmButtonText: '查看事件' })) showEvent(issueId)
}
