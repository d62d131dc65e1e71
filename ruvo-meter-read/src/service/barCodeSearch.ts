import { askServer, tellFailure, toast, ULMScan, type PageLocation } from '#framework'
import { tell } from '#ui'
import type { Customer, Id } from '../record/types'
import { PREFIX } from '../state'
import { readingPage } from './openReading'

async function find(barCode: string, taskId?: Id) {
  const endLoading = toast.loading()
  const { result } = await askServer<Customer[] | null>({
    url: '/meterread/mobile/record/multiMeterSearchListNew',
    prefixName: PREFIX,
    params: { barCode, startNum: 0, endNum: 20, finishedFlag: false, taskId: taskId ?? '' },
    force: true,
    notRenew: true,
  }).finally(endLoading)
  return result ?? []
}

/** Finds the customer who is still to be read by the code on his meter, in one plan or in all. */
export function barCodeSearch(open: (page: PageLocation) => void, taskId?: Id) {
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
