/*
 * Drives the fee and material screens of a work order and checks that nobody pays or orders twice
 * when time runs out, a query fails or an answer gets lost. A test opens a screen with its
 * parameters, arranges the failure just before the step it should hit, taps on, and then looks at
 * two things: what the screen says and how many requests went out. The count is needed because a
 * success text alone would also appear after a second payment. The cases given to corrections at
 * the end share one step that adds a piece of material.
 */
import type { Page } from '@playwright/test'
import { behave, calls, expect, holdBack, meetCustomer, openPicker, openScreen, test } from '../app'
import { corrections } from '../corrections'

test('who pays after the time is up is not charged again', async ({ page }) => {
  // The clock is replaced before the screen opens, so the countdown of the payment code runs on it
  // and runFor can move it later.
  await page.clock.install()
  await openScreen(page, 'WOFeeList', { workorderId: '5003', status: false, active: 0 })
  await page.getByRole('button', { name: '支付' }).tap()
  await openPicker(page.locator('.van-cell', { hasText: '支付方式：' }))
  await page.getByText('微信扫码付').tap()
  await meetCustomer(page, 'nothing')
  await page.getByRole('button', { name: '收费' }).tap()
  await expect(page.getByText('秒失效')).toBeVisible()
  // Runs the timers of 72 seconds without waiting for them. The countdown must be gone before the
  // customer pays, or this would be an ordinary payment in time.
  await page.clock.runFor(72_000)
  await expect(page.getByText('秒失效')).toBeHidden()
  await meetCustomer(page, 'pay')
  // He doesn't know that, and turns to cash.
  await page.locator('.van-cell', { hasText: '支付方式：' }).tap()
  await page.getByText('现金').tap()
  await page.getByRole('button', { name: '收费' }).tap()
  // Whether the payment or the look after it told so first.
  await expect(page.getByText('收费成功')).toBeVisible()
  await expect(page.getByText('已收费')).toBeVisible()
  // The second tap on 收费 chose cash, but the late payment already settles the order, so this path
  // is still counted once.
  await expect.poll(() => calls(page, '/mobile/workorder/pay')).toHaveLength(1)
})

test('a prepayment covers its part, and nothing is charged while it is not known', async ({ page }) => {
  // The failure holds for one query, so the tap on the retry text below gets a real answer.
  await behave(page, { path: 'queryFeeAmountPanel', outcome: 'fail', message: '预收款查询失败', times: 1 })
  await openScreen(page, 'WOFeeList', { workorderId: '5007', status: false, active: 0, prePayId: 'PP1' })
  await expect(page.getByText('加载失败，点击重试')).toBeVisible()
  await expect(page.getByRole('button', { name: '支付' })).toBeHidden()
  await page.getByText('加载失败，点击重试').tap()
  // Whose order it is may come later.
  const tellOrder = await holdBack(page, 'order/selectDetail')
  await page.getByRole('button', { name: '支付' }).tap()
  await expect(page.getByText('工单实际应收:78元')).toBeVisible()
  // The number is still -- while the order's detail is held back, yet the amount of 78 is already
  // there: the sum doesn't wait for the detail.
  await expect(page.getByText('工单编号：--')).toBeVisible()
  await tellOrder()
  await expect(page.getByText('工单编号：--')).toBeHidden()
  await page.getByRole('button', { name: '收费' }).tap()
  await expect(page.getByText('预收费抵扣：50')).toBeVisible()
})

test('an answer that gets lost leads to no second order and no second payment', async ({ page }) => {
  await openScreen(page, 'WOFeeList', { workorderId: '5001', status: false, active: 0 })
  await page.locator('.stuff-row').first().getByRole('button').last().tap()
  // The order, the look at the fee list and the cash payment each lose one answer. With the list
  // lost too, the first tap on 结算 can't find out whether the order was saved, and the timeout is
  // shown.
  for (const path of ['saveWorkorderFee', 'queryWorkorderFeeList', 'cashPay'])
    await behave(page, { path, outcome: 'error', done: true, times: 1 })
  const buy = page.getByRole('button', { name: '结算' })
  await buy.tap()
  await expect(page.getByText('网络超时，请检查网络')).toBeVisible()
  await buy.tap()
  const charge = page.getByRole('button', { name: '收费' })
  await charge.tap()
  await expect(page.getByText('网络超时，请检查网络')).toBeVisible()
  const remark = page.getByLabel('备注：')
  // The remark is changed between a payment whose answer was lost and the next tap, so that tap
  // carries something the paid fee doesn't have.
  await remark.fill('找零 2 元')
  await charge.tap()
  await expect(page.getByText('该费用已收取，之后的修改未提交，请核对')).toBeVisible()
  // With the remark emptied there is no change left to report, and the tap ends in success without
  // another cashPay.
  await remark.fill('')
  await charge.tap()
  await expect(page.getByText('收费成功')).toBeVisible()
  await expect(page.getByText('流水号：')).toHaveCount(1)
  await expect.poll(() => calls(page, '/mobile/workorder/cashPay')).toHaveLength(1)
})

test('materials that were drawn, or charged under a project, without an answer are there once', async ({
  page,
}) => {
  // A locator is looked up anew at each use, so this one serves both screens although neither is
  // open yet.
  const more = page.locator('.stuff-row').first().getByRole('button').last()
  const lose = (path: string) => behave(page, { path, outcome: 'error', done: true, times: 1 })
  await openScreen(page, 'WOCollectList', { workorderId: '5003', active: 0 })
  await more.tap()
  await lose('pickOrder/save')
  await page.getByRole('button', { name: '下单' }).tap()
  await expect(page.getByText('下单成功')).toBeVisible()
  await expect(page.getByText('单号：')).toHaveCount(1)

  await openScreen(page, 'WOFeeList', { workorderId: '5001', status: false, active: 0, feeOptType: 3 })
  await more.tap()
  await page.getByRole('button', { name: '结算' }).tap()
  // Arranged after 结算 and before 收费, because on this screen the save that should lose its answer
  // goes out with the charge.
  await lose('saveWorkorderFee')
  await page.getByRole('button', { name: '收费' }).tap()
  await expect(page.getByText('收费成功')).toBeVisible()
  await expect(page.getByText('流水号：')).toHaveCount(1)
})

const more = (page: Page) => page.locator('.stuff-row').first().getByRole('button').last().tap()

corrections({
  'materials of a fee order': {
    async enter(page) {
      await openScreen(page, 'WOFeeList', { workorderId: '5001', status: false, active: 0 })
      await more(page)
    },
    send: (page) => page.getByRole('button', { name: '结算' }).tap(),
    sending: 'saveWorkorderFee',
    asking: 'queryWorkorderFeeList',
    unknown: '网络超时',
    correct: more,
    async ends(page) {
      // One tap in enter and one in correct make x2: the correction has to be in the order that is
      // left, and not in a second one beside it.
      await expect(page.getByText('数量：x2')).toBeVisible()
      await expect.poll(() => calls(page, '/workorder/mobile/fee/saveWorkorderFee')).toHaveLength(1)
    },
  },
  'materials that are drawn': {
    async enter(page) {
      await openScreen(page, 'WOCollectList', { workorderId: '5003', active: 0 })
      await more(page)
    },
    send: (page) => page.getByRole('button', { name: '下单' }).tap(),
    sending: 'pickOrder/save',
    asking: 'pickOrder/list',
    unknown: '网络超时',
    correct: more,
    async ends(page) {
      await expect(page.getByText('下单成功')).toBeVisible()
      // One row that is not yet issued means the materials were drawn once, whatever became of the
      // first answer.
      await expect(page.getByText('未出库')).toHaveCount(1)
    },
  },
})
