/*
 * Checks that what is typed in the popups of a reading survives when the app is killed, and that
 * it goes when the reader gives it up or finishes the record. For the former, crash reloads the
 * page without a last chance to save, so the values must have been stored while typing. For the
 * tests on tags, openFinished supplies a completed record.
 */
import type { Page } from '@playwright/test'
import { behave, expect, happen, openScreen, test } from '../app'
import { openFacts, openReading } from './customers'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const field = (page: Page, label: string) => page.getByLabel(label).filter({ visible: true }).last()
const close = (page: Page) => page.getByRole('button', { name: '关闭' }).filter({ visible: true }).tap()

/** The phone ends the app without notice, a moment after the last entry. */
async function crash(page: Page, lastEntry: string) {
  // Waits until the last entry stands in sessionStorage, since the crash must come after the app's
  // own saving. The spread turns the stored keys into a plain object that can be searched as one
  // string.
  await page.waitForFunction((text) => JSON.stringify({ ...sessionStorage }).includes(text), lastEntry)
  await page.evaluate(() => {
    // Capturing on window comes ahead of listeners on the document, so those don't get to save
    // anything on leaving.
    const silent = (event: Event) => event.stopImmediatePropagation()
    for (const name of ['pagehide', 'visibilitychange']) window.addEventListener(name, silent, true)
  })
  await page.reload()
}

test('facts of a household outlast a crash, and after their lost answer the reading still goes out', async ({
  page,
}) => {
  await happen(page, '抄表开关', { name: 'photoMustFlag' })
  await openReading(page, '邵一帆')
  await field(page, '本次抄表').fill('384')
  await field(page, '手机号').fill('13911112222')
  await openFacts(page)
  await field(page, '家庭电话').fill('88886666')
  await crash(page, '88886666')
  // The popup is open again by itself; closing and reopening it must keep the value too.
  await expect(field(page, '家庭电话')).toHaveValue('88886666')
  await close(page)
  await openFacts(page)
  await expect(field(page, '家庭电话')).toHaveValue('88886666')

  // The facts arrive, but neither their answer nor the later query comes through. The popup can
  // still be closed, and the reading is sent regardless.
  await behave(page, { path: 'updateCollectionInfo', outcome: 'error', done: true, times: 1 })
  await behave(page, { path: 'queryCollectionInfo', outcome: 'error', times: 1 })
  await button(page, '保存').tap()
  await expect(page.getByText('网络超时，请检查网络')).toBeVisible()
  await close(page)
  await button(page, '提 交').tap()
  await expect(page.getByText('提交成功')).toBeVisible()
})

async function chooseCondition(page: Page, name: string) {
  await page.getByRole('button', { name: /^抄表情况/ }).tap()
  await page.getByText(name, { exact: true }).filter({ visible: true }).last().tap()
  await page.getByText('确定', { exact: true }).filter({ visible: true }).tap()
}

test('corrections and a work order outlast a crash; what was given up does not come back', async ({
  page,
}) => {
  await openReading(page, '邵一帆')
  await button(page, '用户信息').tap()
  await field(page, '联系电话').fill('13911112222')
  await field(page, '防盗卡号').fill('FD778899')
  await crash(page, 'FD778899')
  await expect(field(page, '防盗卡号')).toHaveValue('FD778899')
  await expect(field(page, '联系电话')).toHaveValue('13911112222')
  await close(page)

  await chooseCondition(page, '表具故障')
  await field(page, '工单内容').fill('表不走字')
  await crash(page, '表不走字')
  await expect(field(page, '工单内容')).toHaveValue('表不走字')
  // Cancelling gives the order up. Going to another condition and back opens a fresh one, which
  // must be empty although the text had outlived the crash.
  await button(page, '取 消').tap()
  await chooseCondition(page, '正常')
  await chooseCondition(page, '表具故障')
  await expect(field(page, '工单内容')).toHaveValue('')
})

/** The reading of a customer whose meters are all done. */
async function openFinished(page: Page) {
  const form = { taskId: '8002', readCondition: '0', finished: 1, startNum: 0, pageSize: 1 }
  const answer = await page.request.post('/meterread/mobile/record/multiMeterExecListByReadCondition', {
    form,
  })
  const [{ taskId, innerUserNo, userNo, recordList }] = (await answer.json()).result
  const taskRecordIds = recordList.map((meter: any) => meter.taskRecordId).join()
  const taskRecordIdList = [{ taskId, innerUserNo, userNo, taskRecordIds }]
  await openScreen(page, 'MRTaskRecord', { taskRecordIdList, currentIndex: 0, type: 'finished' })
}

test('the tag of a finished meter stands in one line on a narrow phone', async ({ page }) => {
  await page.setViewportSize({ width: 320, height: 568 })
  await openFinished(page)
  // Height divided by line height gives the number of lines: 16 / 16 is 1, and a tag that wraps
  // gives 32 / 16, which is 2. The check is exact, so vertical padding on the tag would break it.
  const lines = () =>
    page.getByText('已审核').evaluate((tag) => tag.clientHeight / parseInt(getComputedStyle(tag).lineHeight))
  await expect.poll(lines).toBe(1)
})

test('tags of a finished record are set on the server, or the reader learns that they are not', async ({
  page,
}) => {
  await openFinished(page)
  await button(page, '标记').tap()
  await page.getByRole('checkbox', { name: '需预约' }).tap()
  await behave(page, { path: 'editUserTags', outcome: 'error', times: 1 })
  await button(page, '确认').tap()
  await expect(page.getByText('网络超时，请检查网络')).toBeVisible()
  await button(page, '确认').tap()
  await expect(page.getByText('标记成功')).toBeVisible()
  await page.reload()
  await expect(page.locator('.van-tag', { hasText: '需预约' })).toBeVisible()
})

test('facts that were typed and never saved do not stand in a finished record', async ({ page }) => {
  await happen(page, '抄表开关', { name: 'photoMustFlag' })
  // Keeps the form on the customer just sent, so his record can be looked at as finished.
  await happen(page, '抄表开关', { name: 'appAfterCommitStayOnCurrentPageFlag', value: 'true' })
  await openReading(page, '邵一帆')
  await field(page, '本次抄表').fill('384')
  await openFacts(page)
  await field(page, '家庭电话').fill('88886666')
  await close(page)
  await button(page, '提 交').tap()
  await expect(button(page, '提 交')).toBeHidden()
  await openFacts(page)
  // openFacts has waited for the facts to show, so a number that is hidden here is not merely
  // late.
  await expect(page.getByText('88886666')).toBeHidden()
})
