/*
 * Checks that after one login the app fetches enough in advance for the menus of the home screen
 * and the attendance screen to open offline.
 */
import { expect, login, test } from '../app'

test('what was never opened before opens without a network', async ({ page, context }) => {
  let lastRequest = Date.now()
  page.on('request', () => (lastRequest = Date.now()))
  let missing = 0
  page.on('console', (message) => (missing += Number(message.text().startsWith('页面不存在'))))
  await login(page)
  await expect(page.locator('.co-menus [aria-disabled=true]')).toHaveCount(0)
  // A second and a half without any request is taken as the end of fetching ahead; going offline
  // sooner would cut it short.
  await expect.poll(() => Date.now() - lastRequest, { timeout: 40_000 }).toBeGreaterThan(1500)
  await context.setOffline(true)

  const home = page.url()
  // The manual is a web page elsewhere.
  const menus = page.locator('.co-menus button').filter({ hasNotText: '操作手册' })
  for (let at = 0; at < (await menus.count()); at++) {
    const before = missing
    await menus.nth(at).tap()
    // A menu either leads to another address or logs that its page doesn't exist. The latter stays
    // on the home screen, so there is nothing to go back from.
    await expect.poll(() => missing > before || page.url() !== home).toBe(true)
    if (page.url() === home) continue
    // The reader of chips is left once its fault was read.
    if (page.url().endsWith('mrScanNFC')) await page.getByText('知道了').tap()
    else await page.goBack()
    await expect(page).toHaveURL(home)
  }
  await page.getByRole('tab', { name: '我的' }).tap()
  await page.getByText('考勤管理').tap()
  await expect(page.getByRole('tab', { name: '打卡' })).toBeVisible()
})
