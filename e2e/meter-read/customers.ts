import type { Page } from '@playwright/test'
import { expect, openScreen } from '../app'

/** Plans of the simulated server. */
export const TOWER = '8001'

const asked = { sortType: 1, orderBy: 0, unFinished: 1 }

/** The open customers of a plan, as its list hands them to the reading form. */
export async function openCustomers(page: Page, taskId = TOWER) {
  const answer = await page.request.post('/meterread/mobile/record/multiMeterNotExecList', {
    form: { taskId, ...asked, startNum: 0, pageSize: 50 },
  })
  const { result } = await answer.json()
  return result.map(({ innerUserNo, userNo, userName, taskRecordId, recordList }: any) => {
    const taskRecordIds = recordList.map((meter: any) => meter.taskRecordId).join()
    return { taskId, innerUserNo, userNo, userName, taskRecordId, taskRecordIds }
  })
}

/** The reading form with a customer of the tower's plan, and the others before and after him. */
export async function openReading(page: Page, userName: string, screen = 'MRTaskRecord') {
  const taskRecordIdList = await openCustomers(page)
  const currentIndex = taskRecordIdList.findIndex((one: any) => one.userName === userName)
  const params = { taskRecordIdList, currentIndex, type: 'unFinished', taskId: TOWER, ...asked }
  await openScreen(page, screen, params)
}

/** The facts of the household whose reading is shown. The form below has a phone number too: it waits for theirs. */
export async function openFacts(page: Page) {
  await page.getByRole('button', { name: /^信息采集/ }).tap()
  await expect(page.getByText('是否养狗')).toBeVisible()
}
