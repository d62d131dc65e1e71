import { deliver, tellFailure, toast, type Attempt } from '#framework'
import type { Id } from '../record/types'
import { call, held } from './server'

type Open = (page: { name: string; params: Record<string, any> }) => unknown

/** Has the server make an inspection outside any plan, and opens it. */
export async function openOneOff(open: Open, params: Record<string, any>) {
  const endLoading = toast.loading()
  try {
    const { result } = await call<{ taskRecordId: Id }>('scatter/bulidPlanTaskRecord', params)
    endLoading()
    const { taskRecordId } = result
    open({
      name: 'SCTaskRecord',
      params: { currentIndex: 0, taskRecordIdList: [taskRecordId], type: 'noPlan' },
    })
  } catch (failure) {
    endLoading()
    tellFailure(failure)
  }
}

/** Has the server forget an inspection outside any plan that nobody wants to finish. */
export const cancelOneOff = (taskRecordId: Id, attempt: Attempt) =>
  deliver<unknown>({
    attempt,
    send: () => call('scatter/cancelRecord', { taskRecordId }),
    find: async () => !(await held('record/detail', { taskRecordId })),
  })
