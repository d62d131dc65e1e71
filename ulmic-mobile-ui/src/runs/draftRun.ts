import { REQUEST_DROPPED } from '#framework'
import { runEach } from './batchRun'

/** Where a draft stands in the run that sends all of them; its text is the one at that place. */
export const DraftState = { blocked: 0, ready: 1, sending: 2, sent: 3, failed: 4 } as const

const TEXTS = ['无法提交', '准备提交', '正在提交', '提交成功', '提交失败']

export const draftStateText = (state: number) => TEXTS[state] ?? ''

/**
 * Sends drafts one after another. `changed` is called whenever a row's state is another, with the number sent so
 * far: the rows of a long list are seldom watched.
 */
export function runDrafts<Draft extends { state: number }>(
  drafts: Draft[],
  send: (draft: Draft) => Promise<unknown>,
  changed: (sent: number) => void,
) {
  let sent = 0
  const enter = (draft: Draft, state: number) => {
    draft.state = state
    if (state === DraftState.sent) sent++
    changed(sent)
  }
  const sendOne = async (draft: Draft) => {
    enter(draft, DraftState.sending)
    try {
      await send(draft)
    } catch (failure) {
      enter(draft, failure === REQUEST_DROPPED ? DraftState.ready : DraftState.failed)
      throw failure
    }
    enter(draft, DraftState.sent)
  }
  return runEach(drafts, sendOne, undefined, '网络异常，是否继续提交')
}
