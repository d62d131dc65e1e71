/*
 * Checks the task map: which device its window belongs to, how the filter and the device list work
 * with it, and how it behaves while a task or the position is missing. Devices are found by their
 * data-id on the map, and the window of a chosen one as a region bearing its name. Answers are
 * held back where a state in between has to be seen.
 */
import type { Page } from '@playwright/test'
import { behave, calls, engineer, expect, holdBack, openScreen, test } from '../app'

const object = (page: Page, id: string) => page.locator(`[data-id="${id}"]`)
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const view = (page: Page, name: string) => page.getByRole('region', { name, exact: true })

test('the window belongs to the device that was tapped last, however late the answers come', async ({
  page,
}) => {
  await openScreen(page, 'PATaskExecute', { taskId: 'K3' }, engineer)
  // Both devices are tapped while their details are held back, so the answer for W1 arrives when
  // W2 is already chosen. It must not take the window over.
  const release = await holdBack(page, '/app/queryDevInfo')
  await object(page, 'W1').tap()
  await object(page, 'W2').tap()
  await expect(view(page, '明湖路2号阀井')).toBeVisible()
  await release()
  await expect(view(page, '明湖路2号阀井')).toBeVisible()
  await button(page, '执行').tap()
  await expect(page.getByText('选择模板类别')).toBeVisible()
})

test('a filter is remembered, and a device from the list is found on the map', async ({ page }) => {
  await openScreen(page, 'PATaskList', {}, engineer)
  await page.getByRole('tab', { name: /执行中/ }).tap()
  await page.getByText('调压箱巡查（城东）').tap()
  await expect(object(page, 'R1')).toBeVisible()
  await button(page, '筛选').tap()
  // More than one button can bear this name, so the last one is meant, here and in the check at
  // the end.
  await button(page, '已完成').last().tap()
  await page.getByRole('switch', { name: '记住我' }).tap()
  await button(page, '确定').tap()
  await expect(object(page, 'R1')).toHaveCount(0)

  await button(page, '设备列表').tap()
  await expect(page.getByRole('article')).toHaveCount(4)
  await page.getByRole('article').last().getByText('地图定位').tap()
  await expect(page.getByRole('region', { name: '枫林路21号调压器' })).toContainText('查看')
  await page.goBack()
  // Holding the task back keeps the loading state long enough to see that 筛选 is disabled until the
  // task is there.
  const release = await holdBack(page, 'getTaskRelevantInfoById')
  await page.getByRole('article').getByText('调压箱巡查（城东）').tap()
  await expect(button(page, '筛选')).toBeDisabled()
  await release()
  await button(page, '筛选').tap()
  await expect(button(page, '已完成').last()).toHaveAttribute('aria-pressed', 'true')
})

test('a task that could not be loaded can be asked for again', async ({ page }) => {
  await openScreen(page, 'PATaskList', {}, engineer)
  await behave(page, { path: 'getTaskRelevantInfoById', outcome: 'fail', message: '服务维护中', times: 1 })
  await page.getByText('阀井巡查', { exact: true }).tap()
  await page.getByText('加载失败，点击重试').tap()
  await expect(button(page, '完成')).toBeVisible()
})

test('the map is there before the position, and a device under a danger can be tapped', async ({ page }) => {
  // Init scripts run before the page's own on navigation, so this has to come before openScreen.
  // The replacement calls neither callback, as if the position never came.
  await page.addInitScript(() => {
    navigator.geolocation.getCurrentPosition = () => {}
  })
  await openScreen(page, 'PATaskExecute', { taskId: 'K3' }, engineer)
  await expect(object(page, 'W1')).toBeVisible({ timeout: 10_000 })
  await page.locator('.tz-map').hover({ position: { x: 180, y: 250 } })
  await page.mouse.down()
  // These are viewport coordinates, whereas the hover above counts from the map's corner. If the
  // map starts at y = 0, the drag goes from 250 to 420, which is 170 px down; an offset of 50
  // leaves 120. The steps produce moves in between, as a real drag does.
  await page.mouse.move(180, 420, { steps: 4 })
  await page.mouse.up()
  // Playwright taps only where the element itself receives the event, so at this point of W6 the
  // mark of the danger must not intercept it.
  await object(page, 'W6').tap({ position: { x: 11, y: 4 } })
  await expect(view(page, '文庙街6号阀井')).toBeVisible()
  await expect(button(page, '执行')).toBeVisible()
})

test('the first inspection of a pipeline goes out with its name', async ({ page }) => {
  await openScreen(page, 'PATaskExecute', { taskId: 'K10' }, engineer)
  await expect(object(page, 'L15')).toBeAttached()
  await page.locator('.tz-map').tap({ position: { x: 200, y: 153 } })
  await expect(view(page, '学院街4段')).toBeVisible()
  await button(page, '执行').tap()
  await expect(page.locator('.tz-cell', { hasText: '设备名称' })).toContainText('学院街4段')
  await button(page, '提交').tap()
  await page.getByText('取消', { exact: true }).tap()
  const [sent] = await calls(page, '/app/record/finishPatrol')
  // The id alone would not do: the name shown in the form has to be in the very first record of
  // the pipe as well.
  expect(sent).toMatchObject({ deviceId: 'L15', deviceName: '学院街4段' })
})
