/*
 * Pays what a customer owes, in cash and by a scanned code, under the conditions that tempt an app
 * to charge twice: a lost answer, a double tap, a reload and a missing network. Each test ends by
 * counting the calls to the payment service. One call is expected for one payment, and a second
 * only once the first order has been settled.
 */
import type { Page } from '@playwright/test'
import { behave, calls, choose as chooseIn, expect, login, meetCustomer, openScreen, test } from '../app'

const item = { userNo: '10017', custName: '顾南星', addrDes: '明湖苑3栋2单元201' }
const pay = (page: Page) => page.getByRole('button', { name: '缴费', exact: true }).tap()
const payments = (page: Page) => calls(page, '/tolvar/payCharge/pay')

const choose = (page: Page, method: string) =>
  chooseIn(page, page.locator('.van-cell', { hasText: '支付方式：' }), method)

test('a customer found by name pays what he owes in cash, once, and his history shows it', async ({
  page,
}) => {
  await login(page)
  await page.getByText('欠费查询', { exact: true }).tap()
  // Part of the name is enough: 顾南 finds 顾南星.
  await page.getByRole('textbox').first().fill('顾南')
  await page.locator('.tz-palette').getByRole('button', { name: '搜索' }).tap()
  await page.getByText('顾南星 (10017)').tap()
  await expect(page.getByText('123.24').first()).toBeVisible()
  await page.getByRole('button', { name: '200', exact: true }).tap()
  // Has to stand before the taps: the one payment they cause is carried out but answered with an
  // error.
  await behave(page, { path: 'payCharge/pay', outcome: 'error', done: true, times: 1 })
  // Two fingers at once ask for one payment.
  await page
    .getByRole('button', { name: '缴费', exact: true })
    .evaluate((button) => [1, 2].forEach(() => (button as HTMLElement).click()))
  await page.getByRole('button', { name: '确认' }).tap()
  // No answer came, but the money is booked: what is due is asked for before anything can be paid again.
  await expect(page.getByText('支付时间')).toBeVisible()
  await expect(page.getByRole('button', { name: '缴费', exact: true })).toBeHidden()
  await page.getByRole('button', { name: '历史记录' }).tap()
  await expect(page.getByText('¥200.00')).toBeVisible()
  await expect.poll(() => payments(page)).toHaveLength(1)
})

test('a payment made while its order is being closed is recognised, also after a reload', async ({
  page,
}) => {
  await openScreen(page, 'COArrearsDetail', { item })
  await choose(page, '支付宝扫码支付')
  // The customer's behaviour is set before paying, so that the payment falls into the closing of
  // the order.
  await meetCustomer(page, 'payAtClose')
  await pay(page)
  await expect(page.getByRole('button', { name: '关闭' })).toBeVisible()
  // The open order must survive the reload, or there would be no button left to close it with.
  await page.reload()
  await page.getByRole('button', { name: '关闭' }).tap()
  await page.getByRole('button', { name: '是', exact: true }).tap()
  await expect(page.getByText('缴费成功')).toBeVisible()
  await expect(page.getByRole('button', { name: '缴费', exact: true })).toBeHidden()
  // The screen leaves by itself.
  await expect(page.getByRole('button', { name: '安检任务' })).toBeVisible()
  await expect.poll(() => payments(page)).toHaveLength(1)
})

test('a code that has had its time holds nobody without a network, and is settled before the next one', async ({
  page,
}) => {
  await openScreen(page, 'COArrearsDetail', { item })
  await choose(page, '支付宝扫码支付')
  // The clock is replaced before the payment starts, so that the timers of the code run on it and
  // can be moved forward by hand.
  await page.clock.install()
  await pay(page)
  const close = page.getByRole('button', { name: '关闭' })
  await expect(close).toBeVisible()
  await page.context().setOffline(true)
  // Lets 72 seconds of timers run without waiting for them, all while offline. After that the code
  // can be closed although no server answers.
  await page.clock.runFor(72_000)
  await close.tap()
  await page.getByRole('button', { name: '是', exact: true }).tap()
  await expect(close).toBeHidden()

  await page.context().setOffline(false)
  // Back online, the first tap only settles the old order, and the count stays at one. The second
  // tap starts a new payment and makes it two.
  await pay(page)
  await expect(page.getByText('缴费订单已关闭')).toBeVisible()
  await expect.poll(() => payments(page)).toHaveLength(1)
  await pay(page)
  await expect(close).toBeVisible()
  await expect.poll(() => payments(page)).toHaveLength(2)
})
