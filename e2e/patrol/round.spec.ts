/*
 * Walks through whole rounds as a user would, from starting a task to finding it among the
 * finished ones. The first test begins at the login and goes through the map; the two heat station
 * tests start nearer to their subject and go through the list of points. After a submission the
 * result is looked up again in the app, and for the checked point also in the request that was
 * sent.
 */
import type { Page } from '@playwright/test'
import { calls, engineer, expect, login, openScreen, test } from '../app'

const object = (page: Page, id: string) => page.locator(`[data-id="${id}"]`)
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const dialog = (page: Page) => page.locator('.van-dialog').filter({ visible: true })
const confirm = (page: Page) => dialog(page).getByRole('button', { name: '确认' }).tap()

test('a round is started, a point checked, and the task completed with a remark', async ({ page }) => {
  await login(page, engineer)
  await page.getByText('巡检', { exact: true }).tap()
  await page.getByText('巡检执行').tap()
  await page.getByText('管线日常巡检', { exact: true }).tap()
  await button(page, '开始').tap()
  await confirm(page)
  await expect(button(page, '进行中')).toBeDisabled()

  await object(page, 'D1').tap()
  await button(page, '巡检').tap()
  await page.getByPlaceholder('请输入').last().fill('路面完好')
  // The photo is a screenshot handed over from memory, so the test needs no image file on disk.
  await page
    .locator('input[type=file]')
    .setInputFiles({ name: '现场.png', mimeType: 'image/png', buffer: await page.screenshot() })
  await button(page, '提交').tap()
  // One of three points is done: 1 / 3 gives 33.33%, and the two left are the 还有2项 that the dialog
  // names further down.
  await expect(page.getByText('33.33%')).toBeVisible()
  await expect(object(page, 'D1')).toHaveCount(0)
  const [sent] = await calls(page, '/app/updatePointDetail')
  expect(sent).toMatchObject({ id: 'D1', taskId: 'K1', staffAddressRemark: '路面完好' })
  // The address of the photo must not be empty and must not contain white space.
  expect(sent.photoUrl).toMatch(/^\S+$/)

  await button(page, '完成').tap()
  await expect(dialog(page)).toContainText('还有2项未完成')
  await confirm(page)
  // This dialog is found by its text, so the same locator fits both before and after the reload.
  const remark = page.locator('.van-dialog', { hasText: '填写备注' })
  await remark.getByPlaceholder('请输入留言').fill('两处施工，明日再查')
  // The phone may end the app before the remark is sent.
  await page.reload()
  // The reload comes before 确认, so both the open dialog and its text have to be restored from what
  // the app has kept.
  await expect(remark.getByPlaceholder('请输入留言')).toHaveValue('两处施工，明日再查')
  await remark.getByRole('button', { name: '确认' }).tap()
  await page.getByRole('tab', { name: '已完成(3)' }).tap()
  await expect(page.getByText('管线日常巡检', { exact: true })).toBeVisible()
})

test('a heat station is recorded from the list of points', async ({ page }) => {
  await openScreen(page, 'PATaskList', {}, engineer)
  await page.getByText('热力站巡检').tap()
  await button(page, '巡检点').tap()
  await page.getByText('1号热力站', { exact: true }).tap()
  await page.getByLabel('供水温度').fill('82')
  await button(page, '完成巡检').tap()
  await page.getByText('取消', { exact: true }).tap()
  await page.getByRole('tab', { name: '已巡检' }).tap()
  await page.getByText('1号热力站', { exact: true }).tap()
  await expect(page.getByText('供水温度（℃）：82')).toBeVisible()
})

test('heat figures that were typed go out with the record', async ({ page }) => {
  await openScreen(page, 'PAPatrolPointList', { taskId: 'K4' }, engineer)
  await page.getByText('1号热力站', { exact: true }).tap()
  await page.getByText('热电能耗统计').tap()
  await page.getByLabel('流量').fill('12.5')
  // The figures have no submission of their own here: closing their form must keep 12.5 so that
  // 完成巡检 sends it along.
  await button(page, '关闭').tap()
  await button(page, '完成巡检').tap()
  await page.getByText('取消', { exact: true }).tap()
  await page.getByRole('tab', { name: '已巡检' }).tap()
  await page.getByText('1号热力站', { exact: true }).tap()
  await page.getByText('热电能耗统计').tap()
  await expect(page.getByText('12.5')).toBeVisible()
})
