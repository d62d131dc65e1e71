/*
 * Checks what the home screen keeps and how it recovers: working offline, reloading, going back
 * from a typed address, and loading again what failed at the first login. Failures are set before
 * the page is loaded, so that they meet its first requests.
 */
import { behave, expect, login, test } from '../app'

test('what was loaded can be worked with offline, also after a new start', async ({ page }) => {
  await login(page)
  await expect(page.getByText('今日高温，户外作业请错峰')).toBeVisible()
  // Going offline waits until no menu is disabled.
  await expect(page.locator('.co-menus [aria-disabled=true]')).toHaveCount(0)
  await page.getByText('在线', { exact: true }).tap()
  await expect(page.getByText('离线', { exact: true })).toBeVisible()

  await behave(page, { outcome: 'error' })
  // Listening starts before the reload, or the answer could slip by. Awaiting it afterwards makes
  // sure that the failed answer is in when the kept messages are checked.
  const messages = page.waitForResponse(/message\/front\/list/)
  await page.reload()
  await messages
  await expect(page.getByText('离线', { exact: true })).toBeVisible()
  await expect(page.getByText('栖川燃气')).toBeVisible()
  await expect(page.getByText('今日高温，户外作业请错峰')).toBeVisible()
  await expect(page.getByRole('button', { name: '安检任务' })).toBeEnabled()
  await expect(page.getByText('网络超时，请检查网络')).toHaveCount(0)

  await behave(page)
  await page.getByText('离线', { exact: true }).tap()
  await expect(page.getByText('在线', { exact: true })).toBeVisible()
})

test('a reload keeps the tab that is shown', async ({ page }) => {
  await login(page)
  await page.getByRole('tab', { name: '消息' }).tap()
  await expect(page).toHaveURL(/coMessageTab$/)
  await page.reload()
  await expect(page.getByRole('tab', { name: '消息' })).toHaveAttribute('aria-selected', 'true')
  await page.getByRole('tab', { name: '首页' }).tap()
  await expect(page.getByRole('button', { name: '安检任务' })).toBeVisible()
})

test('an address typed by hand opens its screen, and the way back leads to the one before', async ({
  page,
}) => {
  await login(page)
  await page.goto('/#/coMessage')
  await expect(page.getByText('返回')).toBeVisible()
  await page.getByText('返回').tap()
  await expect(page.getByRole('heading', { name: /安检/ }).first()).toBeVisible()
})

// Makes two tests: the first word names what is missing, the rest are the paths that fail
// together, one for the menus and three for the switches.
for (const [what, ...paths] of [
  ['menus', 'homepage/panel'],
  ['switches', 'getTenantFlag', 'querySysUserInfo', 'initConfigParam'],
])
  test(`${what} that did not come at the first login can be asked for again`, async ({ page }) => {
    for (const path of paths) await behave(page, { path, outcome: 'error' })
    // Doesn't use login, which only ends once a heading of the home screen is visible.
    await page.goto('/__simulator/enter?as=linxz')
    const retry = page.getByText('加载失败，点击重试')
    await expect(retry).toBeVisible()
    await expect(page.getByText('加载中，请稍后...')).toHaveCount(0)
    await behave(page)
    await retry.tap()
    await expect(page.getByRole('button', { name: '安检任务' })).toBeEnabled()
    await expect(retry).toBeHidden()
    await page.getByRole('button', { name: '安检任务' }).tap()
    await expect(page.getByText('返回')).toBeVisible()
  })
