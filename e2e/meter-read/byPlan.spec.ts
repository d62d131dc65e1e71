/*
 * Stores one meter reading, then submits by plan and checks that just the chosen plan's reading
 * goes out.
 */
import { calls, expect, happen, login, test } from '../app'
import { openReading } from './customers'

test('only the saved readings of the ticked plan are sent', async ({ page }) => {
  // The value is itself JSON, so the inner quotes make it the text 0 and not a number.
  await happen(page, '抄表开关', { name: 'excludePhotoMustReadConditions', value: '"0"' })
  await openReading(page, '邵一帆')
  await page.getByLabel('本次抄表').filter({ visible: true }).fill('390')
  await page.getByText('返回').tap()
  await expect(page.getByLabel('本次抄表')).toBeHidden()
  await login(page)
  await page.getByText('抄表提交', { exact: true }).tap()
  await expect(page.getByText('可提交1条', { exact: true })).toBeVisible()
  await page.getByRole('button', { name: '更多' }).tap()
  await page.getByText('按计划').tap()
  await expect(page.getByText('暂存1条')).toBeVisible()
  await expect(page.getByRole('button', { name: '一键提交' })).toBeHidden()
  await page.getByRole('switch').tap()
  // The switch hides plans that have nothing to send, which leaves one to tick.
  await expect(page.getByText('暂存0条')).toHaveCount(0)
  await page.getByText('暂存1条').tap()
  await page.getByRole('button', { name: '一键提交' }).tap()
  await expect(page.getByText('可提交0条', { exact: true })).toBeVisible()
  // A single batch is enough for the one reading.
  expect(await calls(page, '/meterread/mobile/record/batchProcess')).toHaveLength(1)
})
