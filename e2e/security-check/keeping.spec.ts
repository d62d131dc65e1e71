/*
 * Checks what outlives a crash, a reload or a lost answer, and what must not. The tests enter
 * something in SCTaskRecord, break off in one of these ways and open the record again, or count
 * the requests and the drafts left on the device. Tenant switches and the answer of record/detail
 * are prepared before openRecord, so that the screen starts from them. The last tests use such
 * settings to check printing, an empty report and the section that opens by itself.
 */
import type { Page } from '@playwright/test'
import { behave, calls, crash, expect, happen, login, openScreen, test } from '../app'
import { drafts } from './drafts'

test.use({ geolocation: { latitude: 30.28, longitude: 120 }, permissions: ['geolocation'] })

/**
 * What is passed in more comes last and wins, so type: 'noPlan' replaces 'unFinished'.
 */
const openRecord = (page: Page, more: Record<string, unknown> = {}) =>
  openScreen(page, 'SCTaskRecord', {
    type: 'unFinished',
    currentIndex: 0,
    taskRecordIdList: ['70025'],
    ...more,
  })

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const submit = (page: Page) => button(page, '提 交')
const sent = async (page: Page) =>
  (await calls(page, '/safecheck/mobile/recordProcess')).map(({ reqJson }) => JSON.parse(reqJson))

async function choose(page: Page, field: string, option: string) {
  await page.getByText(field).locator('visible=true').first().tap()
  await page.locator('li', { hasText: option }).tap()
  await button(page, '确定').tap()
}

// One test for dangers and one for devices, with the same steps: the list, its section, the field
// and the answer.
for (const [list, section, field, option] of [
  ['问题登记', '灶具', '灶具连接管', '老化开裂'],
  ['信息采集', '灶具信息', '灶具类型', '嵌入式'],
]) {
  test(`an answer in ${list} outlives an app that ends without notice`, async ({ page }) => {
    await openRecord(page)
    await page.getByRole('button', { name: list }).tap()
    await page.getByText(section, { exact: true }).tap()
    await choose(page, field, option)
    // The screen isn't left and nothing is submitted before the crash, so the answer must have
    // been kept when it was chosen.
    const next = await crash(page)
    await openRecord(next)
    await next.getByRole('button', { name: list }).tap()
    await expect(next.locator('.sc-instance').getByText(option)).toBeVisible()
  })
}

test('what the device had no room for is there again after a reload', async ({ page }) => {
  await openRecord(page)
  const remark = page.getByPlaceholder('请输入备注')
  // The screen is up before storing starts to fail, so the failure meets the remark and not the
  // opening.
  await expect(remark).toBeVisible()
  // From here on put throws in this page, as on a full device. The replacement lives in the loaded
  // document only and is gone after the reload, so the remark can't have come back by way of a
  // successful put.
  await page.evaluate(() => {
    IDBObjectStore.prototype.put = () => {
      throw new DOMException('', 'QuotaExceededError')
    }
  })
  await remark.fill('地下室漏水')
  await page.reload()
  await expect(remark).toHaveValue('地下室漏水')
})

test('a correction that was not sent yet outlives a reload, and not its popup', async ({ page }) => {
  await openRecord(page)
  await button(page, '用户信息').tap()
  const phone = page.locator('.tz-cell', { hasText: '户主电话' }).locator('input')
  const meterNo = page.locator('.sc-folds').getByLabel('表钢号')
  // Remembers the number the server gave, to compare with once the popup has been closed.
  const before = await phone.inputValue()
  await phone.fill('13800138000')
  await page.locator('.sc-folds .van-collapse-item').first().tap()
  await meterNo.fill('QC-NEW')
  await page.reload()
  // Neither value was saved by a button, and the reload happens with the popup open, so both must
  // be there again.
  await expect(phone).toHaveValue('13800138000')
  await expect(meterNo).toHaveValue('QC-NEW')

  // Going back closes the popup and drops the corrections: opened anew, it shows the earlier phone
  // number and not QC-NEW.
  await page.goBack()
  await expect(phone).toBeHidden()
  await button(page, '用户信息').tap()
  await expect(phone).toHaveValue(before)
  await expect(meterNo).not.toHaveValue('QC-NEW')
})

test('a meter keeps what no list knows when its number is corrected', async ({ page }) => {
  // The type 77 and the direction 9 stand for values that no list offers. A form that sent back
  // only what it can show as a choice would lose them.
  const meter = { meterId: 'M10102', meterNo: 'QC-OLD', rfId: 'TAG', meterTypeId: '77', inletDirection: '9' }
  const result = { meterList: [{ ...meter, connectMaterial: 'GL3' }] }
  await behave(page, { path: 'record/detail', result })
  await happen(page, '安检开关', { name: 'showConnectMaterial', value: 'true' })
  await openRecord(page)
  await button(page, '用户信息').tap()
  await page.locator('.sc-folds .van-collapse-item').first().tap()
  // The material GL3 is shown by its name, so the lists have arrived before the number is changed.
  await expect(page.locator('.sc-folds').getByText('不锈钢波纹管')).toBeVisible()
  await page.locator('.sc-folds').getByLabel('表钢号').fill('QC-NEW')
  await page.locator('.sc-folds').getByRole('button', { name: '修 改' }).tap()
  await expect(page.getByText('修改成功')).toBeVisible()
  const [correction] = await calls(page, '/safecheck/mobile/editMeter')
  const same = { meterTypeId: '77', inletDirection: '9', connectMaterial: 'GL3' }
  // Only the number may differ; the other three values must go back just as they came.
  expect(correction).toMatchObject({ meterNo: 'QC-NEW', ...same })
  // Its form doesn't show the tag.
  expect(correction).not.toHaveProperty('rfId')
})

test('a slow print shows that it works', async ({ page }) => {
  await login(page)
  // As at a developer's desk, where a printer is pretended.
  await page.evaluate(() => {
    // Set before the record is opened, and through the running app, since a fresh load would lose
    // it.
    window.ulmic.runtime.env.isDev = true
    const params = { type: 'unFinished', currentIndex: 0, taskRecordIdList: ['70025'] }
    ;(window.ulmic.rootView as any).ulmOpenPage({ name: 'SCTaskRecord', params })
  })
  await submit(page).tap()
  // The delay of three seconds is in place before 是 starts the print, which leaves time to see the
  // loading message.
  await behave(page, { path: 'print/taskRecord', delay: 3000 })
  await button(page, '是').tap()
  await expect(page.locator('.van-toast--loading')).toBeVisible()
  await expect(page.getByText('打印成功')).toBeVisible()
  // The loading message must also go away, and not stay beside the success.
  await expect(page.locator('.van-toast--loading')).toBeHidden()
})

test('an untouched household whose answer got lost twice is sent once', async ({ page }) => {
  await openRecord(page)
  await expect(page.getByText('杜若')).toBeVisible()
  // The submission and the detail request after it both fail once, so the first try ends without
  // knowing whether the record arrived.
  await behave(page, { path: 'recordProcess', outcome: 'error', done: true, times: 1 })
  await behave(page, { path: 'record/detail', outcome: 'error', times: 1 })
  await submit(page).tap()
  await expect(page.getByText('记录提交超时')).toBeVisible()
  // The second try comes at least 1.5 seconds later, so it can't pass for the first by having the
  // same time.
  await page.waitForTimeout(1500)
  await submit(page).tap()
  await expect(page.getByText('提交成功')).toBeVisible()
  // Nothing was entered in this household, and still the two taps may give no more than one
  // record.
  await expect.poll(() => sent(page)).toHaveLength(1)
})

test('a visit outside any plan whose cancellation got lost lets the inspector go', async ({ page }) => {
  await openRecord(page, { type: 'noPlan' })
  // The remark gives the visit something to keep, so there is a draft that has to disappear.
  await page.getByPlaceholder('请输入备注').fill('家中无人')
  await behave(page, { path: 'scatter/cancelRecord', outcome: 'error', done: true, times: 1 })
  await page.getByText('返回').tap()
  await button(page, '确认').tap()
  await expect(page.getByRole('heading', { name: '入户安检' })).toBeVisible()
  // A draft written late would slip past an immediate count, so two seconds go by before 0 is
  // expected.
  await page.waitForTimeout(2000)
  await expect.poll(() => drafts(page)).toBe(0)
})

test('a state without a safety check reports none, also where no draft may be kept', async ({ page }) => {
  const extra = { list: [{ safecheckSate: '1', noTemporaryStorageTime: 24 }] }
  const value = JSON.stringify({ onOff: true, extra })
  await happen(page, '安检开关', { name: 'dataNoTemporaryStorageTime', value })
  // The first ten characters of the ISO time are the date, as 2026-01-01, so the last execution
  // counts as today's in UTC.
  const lastExecTime = new Date().toISOString().slice(0, 10)
  const result = { safecheckState: '1', lastExecTime: `${lastExecTime} 00:00:00`, securityCheckDone: true }
  await behave(page, { path: 'record/detail', result })
  await openRecord(page)
  await submit(page).tap()
  await expect(page.getByText('提交成功')).toBeVisible()
  // The list has to be present and empty, not left out.
  expect((await sent(page))[0].problemList).toEqual([])
})

test('where one section is open at a time, it is the one that still lacks an answer', async ({ page }) => {
  await happen(page, '安检开关', { name: 'childItemsAutoCollapseFlag', value: 'true' })
  // The requirement is JSON within JSON: it is turned into a string here and once more as part of
  // the value below.
  const required = JSON.stringify({ collectIds: '2302', safecheckStates: '1' })
  const value = JSON.stringify({ onOff: true, value: required })
  await happen(page, '安检开关', { name: 'deviceCollectionRequiredConfig', value })
  // 灶具类型, which is 2101, is answered already, so the required 2302 is what remains open.
  const answered = [{ collectionId: '2101', sortNo: 0, collectionValue: '21012' }]
  await behave(page, { path: 'record/detail', result: { deviceCollectionRecordList: answered } })
  await openRecord(page)
  await page.getByRole('button', { name: '信息采集' }).tap()
  // The section with 通风条件 has to be the open one; only then does the hidden 灶具类型 show that the
  // other stayed closed.
  await expect(page.getByText('通风条件', { exact: true })).toBeVisible()
  await expect(page.getByText('灶具类型')).toBeHidden()
})
