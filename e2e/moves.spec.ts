/*
 * Checks that moving between screens keeps the page, the browser history and the address in step
 * when taps come too fast, code fails to load or a login expires. Most tests start from openMe,
 * which logs in and waits for the user's name, so later steps act on a settled page. After a move,
 * shows waits for the transition to finish before the next tap.
 */
import { behave, enter, expect, login, test } from './app'
import type { Locator, Page } from '@playwright/test'

/** Once the app runs, only screens still load their code. */
const screenCode = /assets\/.+\.js/

async function openMe(page: Page) {
  await login(page)
  await page.getByRole('tab', { name: '我的' }).click()
  await expect(page.getByText('林小舟')).toBeVisible()
}

/** Two taps of a thumb in the same place; the second hits whatever is there by then. */
async function doubleTap(page: Page, target: Locator) {
  // The box is measured once, before the first tap, so the second lands on the same point even if
  // the target has gone. A box at x 0 and y 100, 360 wide and 44 high, is tapped at 180, 122 both
  // times. An invisible target has no box and fails here.
  const { x, y, width, height } = (await target.boundingBox())!
  for (const pause of [80, 0]) {
    await page.touchscreen.tap(x + width / 2, y + height / 2)
    await page.waitForTimeout(pause)
  }
}

const title = (page: Page, text: string) => page.locator('.van-nav-bar__title', { hasText: text })

/** The screen has come to rest and takes taps. */
async function shows(page: Page, text: string) {
  await expect(page.locator('[class*="fold-"]')).toHaveCount(0)
  await expect(title(page, text)).toBeVisible()
}

test('a double tap opens a screen once and goes back once', async ({ page }) => {
  await openMe(page)
  await doubleTap(page, page.getByText('设置', { exact: true }))
  await shows(page, '设置')
  await doubleTap(page, page.getByText('意见反馈'))
  await shows(page, '意见反馈')
  // If the second tap also counted, it would go back from 设置 as well and the next check would
  // fail.
  await doubleTap(page, page.getByText('返回'))
  await shows(page, '设置')
  // One return is enough to reach the start, which shows that the double tap on 设置 left a single
  // entry behind.
  await page.getByText('返回').click()
  await expect(page.getByText('林小舟')).toBeVisible()
})

test("the browser's own buttons lead along the same way, also after a reload", async ({ page }) => {
  await openMe(page)
  await page.getByText('设置', { exact: true }).click()
  await shows(page, '设置')
  await page.getByText('意见反馈').click()
  await shows(page, '意见反馈')
  // The jump skips 设置 in one step, so the app must follow the history entry it lands on, not
  // assume a move by one.
  await page.evaluate(() => history.go(-2))
  await expect(page.getByText('林小舟')).toBeVisible()
  await page.evaluate(() => history.go(2))
  await shows(page, '意见反馈')
  await page.reload()
  await shows(page, '意见反馈')
  // Both steps are requested in one go, with no wait for the first to show its screen.
  await page.evaluate(() => (history.back(), history.back()))
  await expect(page.getByText('林小舟')).toBeVisible()
  await expect(page).toHaveURL(/coMe$/)
})

test('a screen whose code is lost on the way can be asked for again', async ({ page }) => {
  await openMe(page)
  await page.route(screenCode, (route) => route.abort())
  await page.getByText('设置', { exact: true }).click()
  await expect(page.getByText('页面加载失败，请检查网络')).toBeVisible()
  await page.unroute(screenCode)
  // The page is not reloaded in between, so a failed load must not be remembered as the result for
  // this screen.
  await page.getByText('设置', { exact: true }).click()
  await shows(page, '设置')
})

test('a login that expires while a screen loads comes first', async ({ page }) => {
  await openMe(page)
  // A handler that does nothing leaves the request open for good, so the screen keeps loading
  // while the expired answer arrives after 500 ms.
  await page.route(screenCode, () => {})
  await behave(page, { outcome: 'expired', delay: 500 })
  await page.getByRole('tab', { name: '首页' }).click()
  await page.getByText('公告').click()
  await expect(page.getByRole('tab', { name: '账号登录' })).toBeVisible()
  await behave(page)
  await enter(page)
  await expect(page.getByRole('button', { name: '安检任务' })).toBeVisible()
  // The code request is still held back, so the screen asked for before the login never opens, and
  // the address must be that of the home page.
  await expect(page).toHaveURL(/coHome$/)
})
