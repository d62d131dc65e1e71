import { calls, choose, expect, holdBack, login, openScreen, test } from '../app'

test('an order is looked for, and given to a worker', async ({ page }) => {
  await openScreen(page, 'WODistributeOrder')
  const cards = page.locator('.wo-item')
  await expect(cards).toHaveCount(2)
  const sheet = page.locator('.van-popup--top').filter({ visible: true })
  await page.getByRole('button', { name: '搜索' }).tap()
  await sheet.locator('.tz-cell', { hasText: '户名' }).getByRole('textbox').fill('温庭玉')
  await sheet.getByRole('button', { name: '搜索' }).tap()
  await expect(cards).toHaveCount(1)

  await cards.getByRole('button', { name: '派工' }).tap()
  const assign = sheet.getByRole('button', { name: '派工', exact: true })
  await assign.tap()
  await expect(page.getByText('请选择转派人')).toBeVisible()
  await choose(page, sheet.locator('.tz-cell', { hasText: '派工对象' }), '沈知夏')
  await assign.tap()
  await expect(page.getByText('派工成功')).toBeVisible()
  await expect(cards).toHaveCount(0)
  await expect
    .poll(() => calls(page, '/workorder/mobile/order/assign'))
    .toMatchObject([{ acceptPersonId: '8006' }])
})

test('orders are listed while the names of their marks and the search form are on their way', async ({
  page,
}) => {
  const sendForm = await holdBack(page, 'templet/show')
  const sendNames = await holdBack(page, 'markList')
  await login(page)
  const loading = page.getByText('加载中...').filter({ visible: true })
  await expect(loading).toHaveCount(0)
  // It is there for a second only.
  const isTold = loading.waitFor()
  await page.getByText('我的工单', { exact: true }).tap()
  await isTold
  await page.locator('.wo-item').nth(4).scrollIntoViewIfNeeded()
  const card = page.locator('.wo-item', { hasText: '10110' })
  await expect(card).toBeVisible()
  await expect(card).not.toContainText('需带配件')
  await sendNames()
  await expect(card).toContainText('需带配件')
  await sendForm()
  await page.getByRole('button', { name: '搜索' }).tap()
  await expect(page.locator('.van-popup--top .tz-cell', { hasText: '户名' })).toBeVisible()
})
