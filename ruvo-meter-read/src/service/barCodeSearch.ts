/*
 * Scans a meter's code and opens what the server finds for it. One match leads straight to its
 * reading page, several to a list to choose from, and none to a message.
 */
import { tellFailure, toast, ULMScan, type PageLocation } from '#framework'
import { tell } from '#ui'
import type { Customer, Id } from '../record/types'
import { readingPage } from './openReading'
import { call } from './server'

/**
 * The loading sign ends on failure too, and the error goes on to the caller. Without a task the
 * search isn't limited to one plan.
 */
async function find(barCode: string, taskId?: Id) {
  const endLoading = toast.loading()
  const params = { barCode, startNum: 0, endNum: 20, finishedFlag: false, taskId: taskId ?? '' }
  const more = { force: true, notRenew: true }
  const answer = call<Customer[] | null>('record/multiMeterSearchListNew', params, more)
  return (await answer.finally(endLoading)).result ?? []
}

/** Finds the customer who is still to be read by the code on his meter, in one plan or in all. */
export function barCodeSearch(open: (page: PageLocation) => void, taskId?: Id) {
  // Failures are caught inside the callback, since `barCodeSearch` hands its caller no promise to
  // wait for.
  ULMScan.doScan(async (barCode) => {
    if (!barCode) return
    try {
      const list = await find(barCode, taskId)
      if (list.length === 1) return open(readingPage(list, 0, { type: 'unFinished' }))
      if (list.length) return open({ name: 'MRSearchCode', params: { list } })
      await tell({ message: `没有找到条码为${barCode}的未执行记录，也可重新尝试对准条码进行扫描` })
    } catch (failure) {
      tellFailure(failure)
    }
  })
}
