import type { Page } from '@playwright/test'
import { behave, calls, drawSignature, expect, happen, holdBack, openScreen, test } from '../app'
import { drafts } from './drafts'

test.use({ geolocation: { latitude: 30.28, longitude: 120 }, permissions: ['geolocation'] })

const PLACE = { planId: 'PL1', housingEstateId: 'E1', buildingNo: '5栋', unitNo: '' }
const HELAN = '70024'
const DU = '70025'

/** As the list of a building's open households opens it. */
const openRecord = (page: Page, taskRecordIdList: string[], more: Record<string, unknown> = {}) =>
  openScreen(page, 'SCTaskRecord', {
    type: 'unFinished',
    currentIndex: 0,
    taskRecordIdList,
    ...PLACE,
    ...more,
  })

const remark = (page: Page) => page.getByPlaceholder('请输入备注')
const submit = (page: Page) => page.getByRole('button', { name: '提 交' })
const answer = (page: Page, text: string) => page.getByRole('dialog').getByText(text, { exact: true }).tap()
const sent = async (page: Page) =>
  (await calls(page, '/safecheck/mobile/recordProcess')).map(({ reqJson }) => JSON.parse(reqJson))

async function leave(page: Page) {
  await page.getByText('返回').tap()
  await expect(page.getByRole('heading', { name: '入户安检' })).toBeVisible()
}

test('a household is sent on the way to the next one, and none is skipped', async ({ page }) => {
  await openRecord(page, [HELAN, DU], { loadMore: true, total: 13 })
  await expect(page.getByText('贺兰英')).toBeVisible()
  await remark(page).fill('灶具已换新')
  await expect.poll(() => drafts(page)).toBe(1)
  await page.getByRole('button', { name: '下一户' }).tap()
  await expect(page.getByText('即将进入下一户，是否提交数据')).toBeVisible()
  await answer(page, '确认')
  await expect(page.getByText('杜若')).toBeVisible()
  await expect(remark(page)).toHaveValue('')
  const remarked = { taskRecordId: HELAN, remark: '灶具已换新', safecheckState: '1' }
  await expect
    .poll(() => sent(page))
    .toMatchObject([{ ...remarked, execTime: expect.stringMatching(/^\d{4}-/) }])
  await expect.poll(() => drafts(page)).toBe(0)

  // Without the one that was sent, the server's list has moved up by a place.
  await page.getByRole('button', { name: '下一户' }).tap()
  await answer(page, '确认')
  await expect(page.getByText('司徒静')).toBeVisible()
})

test('an inspection does not wait for what customers can be told', async ({ page }) => {
  const bringNotices = await holdBack(page, 'getExcuteNotifyList')
  await openRecord(page, [HELAN])
  await remark(page).fill('灶具已换新')
  await bringNotices()
  await page.getByRole('checkbox', { name: '已讲解用气常识' }).tap()
  await submit(page).tap()
  await expect(page.getByText('提交成功')).toBeVisible()
  await expect.poll(() => sent(page)).toMatchObject([{ remark: '灶具已换新', notifyList: ['2'] }])
})

test('what was typed is there again, until it is taken back', async ({ page }) => {
  await openRecord(page, [HELAN])
  await remark(page).fill('门牌已更换')
  await expect.poll(() => drafts(page)).toBe(1)
  await page.reload()
  await expect(remark(page)).toHaveValue('门牌已更换')
  await leave(page)

  await openRecord(page, [HELAN])
  await expect(remark(page)).toHaveValue('门牌已更换')
  await remark(page).fill('')
  await leave(page)
  await openRecord(page, [HELAN])
  await expect(remark(page)).toHaveValue('')
  await page.getByRole('button', { name: '暂 存' }).tap()
  await expect(page.getByText('您还未录入数据，无需暂存')).toBeVisible()
  await expect.poll(() => drafts(page)).toBe(0)
})

test('who saves after a pause in his typing is told that it was kept', async ({ page }) => {
  await openRecord(page, [HELAN])
  await remark(page).fill('门牌已更换')
  await expect.poll(() => drafts(page)).toBe(1)
  await page.getByRole('button', { name: '暂 存' }).tap()
  await expect(page.getByText('暂存成功')).toBeVisible()
  await expect(page.getByRole('heading', { name: '入户安检' })).toBeVisible()

  // Now he knows.
  await openRecord(page, [HELAN])
  await expect(remark(page)).toHaveValue('门牌已更换')
  await page.getByRole('button', { name: '暂 存' }).tap()
  await expect(page.getByRole('heading', { name: '入户安检' })).toBeVisible()
  await expect(page.getByText('暂存成功')).toBeHidden()
})

test('a refused record stays as it was typed; one whose answer got lost is not sent twice', async ({
  page,
}) => {
  await openRecord(page, [HELAN])
  await remark(page).fill('阀门已更换')
  await behave(page, { path: 'recordProcess', outcome: 'fail', message: '系统繁忙', times: 1 })
  await submit(page).tap()
  await expect(page.getByText('记录提交失败,系统繁忙')).toBeVisible()
  await expect(remark(page)).toHaveValue('阀门已更换')

  await behave(page, { path: 'recordProcess', outcome: 'error', done: true, times: 1 })
  await submit(page).tap()
  await expect(page.getByText('提交成功')).toBeVisible()
  const [first, second, ...others] = await sent(page)
  expect(others).toEqual([])
  expect(second).toEqual(first)
})

test('a record that arrived while the app was being closed is no draft any more', async ({ page }) => {
  await openRecord(page, [HELAN])
  await remark(page).fill('门口遇雨')
  await behave(page, { path: 'recordProcess', outcome: 'silent', done: true, times: 1 })
  await submit(page).tap()
  await expect.poll(async () => (await sent(page)).length).toBe(1)

  await openRecord(page, [HELAN])
  await expect(page.getByText('门口遇雨')).toBeVisible()
  await expect(submit(page)).toBeHidden()
  await expect.poll(() => drafts(page)).toBe(0)
})

test('a full device is no reason to lose a record', async ({ page }) => {
  await openRecord(page, [HELAN])
  await remark(page).fill('地下室漏水')
  await page.evaluate(() => {
    IDBObjectStore.prototype.put = () => {
      throw new DOMException('', 'QuotaExceededError')
    }
  })
  await page.getByRole('button', { name: '暂 存' }).tap()
  await expect(page.getByText('暂存失败', { exact: true })).toBeVisible()
  await page.getByText('返回').tap()
  await answer(page, '取消')
  await expect(remark(page)).toHaveValue('地下室漏水')
})

test('a household whose arrears were only looked up counts as not inspected', async ({ page }) => {
  await openRecord(page, [HELAN])
  await page.getByRole('button', { name: '更多' }).tap()
  await page.getByText('欠费', { exact: true }).tap()
  await expect(page.getByText('欠费查询')).toBeVisible()
  await expect.poll(() => drafts(page)).toBe(1)
  await openScreen(page, 'SCCacheList')
  await expect(page.getByRole('tab', { name: '不可提交1条' })).toBeVisible()
  await expect(page.getByRole('tab', { name: '可提交0条', exact: true })).toBeVisible()

  await openRecord(page, [HELAN])
  await expect(page.getByText('贺兰英')).toBeVisible()
  await leave(page)
  await expect.poll(() => drafts(page)).toBe(0)
})

test('readings of a flowmeter are there again, though nobody asked to keep them', async ({ page }) => {
  await openRecord(page, [HELAN])
  await remark(page).fill('食堂')
  await page.getByRole('button', { name: '更多' }).tap()
  await page.getByText('流量计登记').tap()
  const total = page.getByLabel('流量计累积量')
  await total.first().fill('5120.5')
  await page.getByText('返回').last().tap()
  await page.getByRole('button', { name: '更多' }).tap()
  await page.getByText('流量计登记').tap()
  await expect(total.first()).toHaveValue('5120.5')
  // The last visit's total is still known.
  await expect(page.getByText('上次巡查')).toBeVisible()
  await total.first().fill('5130')
  await expect(page.getByText('3593.00')).toBeVisible()
})

test('where the signature tells the time of the inspection, it stays that of the signing', async ({
  page,
}) => {
  await happen(page, '安检开关', { name: 'signTimeIsETimeFlag', value: 'true' })
  await happen(page, '安检开关', { name: 'safeProtocolFlag' })
  await openRecord(page, [HELAN])
  await page.getByText('签名', { exact: true }).tap()
  await drawSignature(page)
  await page.getByRole('button', { name: '自 签' }).tap()
  await expect(page.getByText('自签', { exact: true })).toBeVisible()
  await leave(page)

  const tomorrow = Date.now() + 86_400_000
  await page.clock.setSystemTime(tomorrow)
  await openRecord(page, [HELAN])
  await remark(page).fill('次日提交')
  await submit(page).tap()
  await expect(page.getByText('提交成功')).toBeVisible()
  const [{ execTime }] = await sent(page)
  expect(Date.parse(`${execTime.replace(' ', 'T')}+08:00`)).toBeLessThan(tomorrow - 80_000_000)
})
