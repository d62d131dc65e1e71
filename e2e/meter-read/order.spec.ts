/*
 * Covers two ways to order the customers of a plan: dragging rows and typing numbers. The first
 * counts the requests that save an order, so a mere swipe must cause none and a drag one. The
 * second checks that a typed number outlasts a reload until it is cancelled.
 */
import { calls, expect, happen, login, test } from '../app'

test('a reader drags the customers into the order in which he walks', async ({ page }) => {
  await happen(page, '抄表开关', { name: 'customSortFlag', value: 'true' })
  await login(page)
  await page.getByText('抄表计划', { exact: true }).tap()
  await page.getByText('东篱小区').tap()
  const names = page.locator('.mr-customer h3')
  await expect(names.nth(2)).toContainText('柳三月')
  // Rows can still be dragged after a look at the customers who are done.
  await page.getByRole('tab', { name: '已执行' }).tap()
  await expect(names).toHaveCount(0)
  await page.getByRole('tab', { name: '未执行' }).tap()
  await expect(names.nth(2)).toContainText('柳三月')

  const finger = await page.context().newCDPSession(page)
  // A touch swipe of 200 pixels is meant to scroll; if it counted as a drag, the order would
  // change here.
  const swipe = { x: 150, y: 500, yDistance: -200, gestureSourceType: 'touch' } as const
  await finger.send('Input.synthesizeScrollGesture', swipe)
  expect(await calls(page, '/meterread/mobile/changeSort')).toHaveLength(0)
  await expect(names.nth(2)).toContainText('柳三月')

  // The first row is dropped low on the third, so it lands in third place and the other two move
  // up.
  const below = { sourcePosition: { x: 60, y: 15 }, targetPosition: { x: 60, y: 60 } }
  await page.locator('.mr-customer').first().dragTo(page.locator('.mr-customer').nth(2), below)
  await expect(names.nth(2)).toContainText('钱塘')
  await expect.poll(() => calls(page, '/meterread/mobile/changeSort')).toHaveLength(1)
})

test('numbers that were typed for an order outlast a reload, and go with a "取消"', async ({ page }) => {
  await happen(page, '抄表开关', { name: 'enableRecordingFlag', value: 'true' })
  await login(page)
  await page.getByText('抄表计划', { exact: true }).tap()
  await page.getByText('东篱小区').tap()
  const number = page.getByPlaceholder('序号').first()
  const sort = async () => {
    await page.getByRole('button', { name: '更多' }).tap()
    await page.getByText('排序', { exact: true }).tap()
  }
  await expect(page.locator('.mr-customer').first()).toBeVisible()
  await sort()
  await number.fill('7.5')
  await page.reload()
  // The field is there without calling sort again, so the sorting mode itself has been kept.
  await expect(number).toHaveValue('7.5')
  await page.getByRole('button', { name: '取消' }).tap()
  await sort()
  await expect(number).not.toHaveValue('7.5')
})
