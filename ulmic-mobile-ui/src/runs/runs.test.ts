/*
 * Tests the runs over drafts and plans without a screen: time is faked, toasts are silenced and
 * the question is a mock. A failed row holds a run up for `DefaultToastTime`, so a test starts the
 * run, moves the clock on and only then awaits the result; awaiting first would hang. The numbers
 * in the expected states are those of `DraftState`.
 */
import { DefaultToastTime, REQUEST_DROPPED, RequestFailure, toast } from '#framework'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { ask } from '../popups/ask'
import { tellCounts } from './batchRun'
import { runDrafts } from './draftRun'
import { downloadState, runDownloads } from './planDownload'

// Replaces the module for `batchRun` too, which would otherwise open a dialog and wait for a user.
vi.mock('../popups/ask', () => ({ ask: vi.fn() }))

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(toast, 'fail').mockImplementation(() => {})
  vi.spyOn(toast, 'show').mockImplementation(() => {})
  vi.spyOn(toast, 'success').mockImplementation(() => {})
})
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

const drafts = () => [1, 2, 3].map((id) => ({ id, state: 1 }))

test('drafts are sent one by one; a failure is read before the next one starts', async () => {
  const rows = drafts()
  const changed = vi.fn()
  const send = vi.fn(async ({ id }: { id: number }) => {
    if (id === 2) throw new Error('记录已变更')
  })
  const run = runDrafts(rows, send, changed)
  // One millisecond short of the reading time: the first draft is sent (3), the second has failed
  // (4) and the third is still ready (1) after two calls.
  await vi.advanceTimersByTimeAsync(DefaultToastTime - 1)
  expect([rows.map(({ state }) => state), send.mock.calls.length]).toEqual([[3, 4, 1], 2])
  expect(toast.fail).toHaveBeenCalledExactlyOnceWith('记录已变更')
  await vi.advanceTimersByTimeAsync(1)
  expect(await run).toEqual({ done: 2, failed: 1 })
  // The last call reports 2, as a failed draft doesn't add to the number sent.
  expect([rows.map(({ state }) => state), changed.mock.lastCall]).toEqual([[3, 4, 3], [2]])

  void tellCounts({ done: 2, failed: 1 }, '提交成功', '条')
  void tellCounts({ done: 3, failed: 0 }, '提交成功', '条')
  expect(toast.show).toHaveBeenCalledExactlyOnceWith('提交成功2条,失败1条')
  expect(toast.success).toHaveBeenCalledExactlyOnceWith('提交成功')
})

test('a run ends with the login, and what is left stays ready', async () => {
  const rows = drafts()
  const send = async ({ id }: { id: number }) => {
    if (id === 2) throw REQUEST_DROPPED
  }
  expect(await runDrafts(rows, send, () => {})).toBeUndefined()
  // The second draft was already being sent and goes back to ready; the third was never begun.
  expect(rows.map(({ state }) => state)).toEqual([3, 1, 1])
  expect(toast.fail).not.toHaveBeenCalled()
})

test('in a network that hangs the user is asked once whether the run goes on', async () => {
  const lost = async () => {
    throw new RequestFailure('网络超时，请检查网络')
  }
  const question = vi.mocked(ask)
  // With "no" the run stops after the first row, so one has failed. With "yes" all three fail, and
  // the later failures don't ask again.
  for (const [agreed, states, failed] of [
    [false, [4, 1, 1], 1],
    [true, [4, 4, 4], 3],
  ] as const) {
    question.mockReset().mockResolvedValue(agreed)
    const rows = drafts()
    const run = runDrafts(rows, lost, () => {})
    await vi.advanceTimersByTimeAsync(10 * DefaultToastTime)
    expect([await run, rows.map(({ state }) => state)]).toEqual([{ done: 0, failed }, states])
    expect(question).toHaveBeenCalledExactlyOnceWith({ message: '网络异常，是否继续提交' })
  }
})

// The four plans fail at different steps, or not at all: "gone" when the server is asked, "half"
// amid its rows, "lists" after the last row.
test('a plan keeps its rows until the server has answered, and is marked as whole only when nothing has failed', async () => {
  const held: Record<string, number> = { gone: 9, half: 9, lists: 9, whole: 9 }
  const plans = Object.keys(held).map((id) => ({ id, download: 9 }))
  const marks: Record<string, number> = {}
  const run = runDownloads(plans, {
    find: async ({ id }) => id === 'gone' && Promise.reject(new Error('网络超时')),
    clear: async ({ id }) => (held[id] = 0),
    fetch: async ({ id }, arrived) => {
      held[id] = 4
      arrived()
      if (id === 'half') throw new Error('下载失败')
      held[id] = 10
      if (id === 'lists') throw new Error('抄表情况初始化失败')
    },
    total: () => 10,
    count: async ({ id }) => held[id],
    mark: async ({ id, download }) => (marks[id] = download),
  })
  await vi.runAllTimersAsync()
  expect(await run).toEqual({ done: 1, failed: 3 })
  // "gone" fails before anything is cleared, so it keeps its 9 rows and gets no mark. "half" is
  // marked with the 4 that came. "lists" holds all 10 but is capped at total less one, 9, so that
  // it doesn't look whole.
  expect([held, marks]).toEqual([
    { gone: 9, half: 4, lists: 10, whole: 10 },
    { half: 4, lists: 9, whole: 10 },
  ])
})

// Nothing stored is looked at before equality, so 0 of 0 isn't "已下载"; a total that comes as text
// counts as its number.
test.each([
  [0, 0, '未下载'],
  [undefined, 5, '未下载'],
  [5, '5', '已下载'],
  [6, 5, '数据溢出'],
  [4, 5, '数据不全'],
])('%o of %o rows: %s', (stored, total, text) => expect(downloadState(stored, total).text).toBe(text))
