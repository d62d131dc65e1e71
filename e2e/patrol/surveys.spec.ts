/*
 * Checks two forms whose fields depend on each other: an analysis that needs detection points
 * before it can be finished, and a refuelling whose model depends on the type of fuel. Both are
 * filled in through the screens, and then the request that was sent is compared with the input.
 */
import type { Page } from '@playwright/test'
import { behave, calls, choose, engineer, expect, openScreen, test } from '../app'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const dialog = (page: Page) => page.locator('.van-dialog').filter({ visible: true })

test('an analysis gets its points, keeps its verdict meanwhile, and is finished', async ({ page }) => {
  await openScreen(page, 'PAEthaneAnalysis', {}, engineer)
  await page.getByText('明湖路中压管').tap()
  await button(page, '完成检测').tap()
  await expect(page.getByText('请先执行相邻管沟！')).toBeVisible()
  // The verdict is chosen before the points are entered on another screen. It has to survive that
  // detour, as the last line of the test checks.
  await page.getByRole('radio', { name: '泄露' }).tap()
  await page.getByText('相邻管沟详情 (0)').tap()
  await page.getByLabel('检测点名称').fill('1号孔')
  await page.getByRole('radio', { name: '水泥' }).tap()
  await page.getByText('添加', { exact: true }).tap()
  await dialog(page).getByRole('button', { name: '确认' }).tap()
  await page.getByLabel('检测点名称').nth(1).fill('2号孔')
  await button(page, '提交').tap()
  await expect(page.getByText('相邻管沟详情 (2)')).toBeVisible()
  const [{ detectionPoints }] = await calls(page, '/app/ethaneAnalysis/addPoint')
  // Only the first two values of a point are compared, its name and its material. The second point
  // was given no material, so it goes out as an empty text.
  const texts = (point: { value: string }[]) => point.slice(0, 2).map(({ value }) => value)
  expect(JSON.parse(detectionPoints).map(texts)).toEqual([
    ['1号孔', '水泥'],
    ['2号孔', ''],
  ])
  await button(page, '完成检测').tap()
  await page.getByRole('tab', { name: '待审核' }).tap()
  await expect(page.getByRole('article').filter({ hasText: '明湖路中压管' })).toContainText('泄露判定：泄露')
})

test('a vehicle is refuelled with what its fuel offers', async ({ page }) => {
  await openScreen(page, 'PACarList', {}, engineer)
  await button(page, '加油').first().tap()
  await choose(page, '类型', '汽油')
  await choose(page, '型号', '95#')
  // Changing the fuel has to drop the model chosen for the former one: 95# must not stay, so
  // fuelModel is expected to be empty.
  await choose(page, '类型', '柴油')
  await page.getByLabel('金额').fill('320.5')
  // The server writes it down, and the answer gets lost.
  await behave(page, { path: 'addRefuel', outcome: 'error', done: true, times: 1 })
  await button(page, '提交').tap()
  await expect(page.getByText('提交成功')).toBeVisible()
  await expect(page.getByText('巡检车一号')).toBeVisible()
  const [sent, ...more] = await calls(page, '/app/car/addRefuel')
  // The answer was lost after the refuelling had been written down, so the success message must
  // come without a second request.
  expect(more).toHaveLength(0)
  expect(sent).toMatchObject({ carId: 'A1', fuelType: '2', fuelModel: '', cost: '320.5' })
})
