/*
 * Sells an insurance through the form and checks that a lost answer neither doubles the sale nor
 * loses the reason typed for revoking it. The steps up to the save button are shared: the test
 * calls them directly, and the corrections table takes them as its way into the form. Both then
 * count the calls for a new record and expect exactly one.
 */
import type { Page } from '@playwright/test'
import { behave, calls, expect, openPicker, openScreen, test } from '../app'
import { corrections } from '../corrections'

const item = { userNo: '10017', addressId: 'A10017', custName: '顾南星' }

/** A new insurance, up to the tap that sells it. */
async function fillIn(page: Page) {
  await openScreen(page, 'COInsuranceDetail', { item })
  await page.getByRole('button', { name: '新增保险' }).tap()
  const popup = page.locator('.van-popup:visible')
  await openPicker(page.locator('.tz-cell', { hasText: '单价' }))
  await popup.getByText('家庭燃气险').tap()
  await popup.getByText('确定').tap()
  // The popup locator stands for whichever popup is visible, so the picker has to be gone before
  // the next tap on 确定 can mean another one.
  await expect(popup).toHaveCount(0)
  await page.getByLabel('数量').fill('2')
  await page.getByLabel('保险单号').fill('QCBX-7')
  await page.getByLabel('投保月数').fill('12')
  for (const date of ['投保日期', '收费日期']) {
    await page.getByText(date, { exact: true }).tap()
    await popup.getByText('确定').tap()
    await expect(popup).toHaveCount(0)
  }
}

test('an insurance whose answer got lost is sold once, and why it is revoked outlives a reload', async ({
  page,
}) => {
  await fillIn(page)
  // The rule must be set before the tap that sends the record.
  await behave(page, { path: 'addInsuredRecord', outcome: 'error', done: true, times: 1 })
  await page.getByRole('button', { name: '保存' }).tap()
  await expect(page.getByText('新增成功！')).toBeVisible()
  await expect.poll(() => calls(page, '/tolvar/insurance/addInsuredRecord')).toHaveLength(1)

  const sold = page.locator('article', { hasText: '投保金额 50元' })
  const remark = page.getByPlaceholder('请输入...')
  await sold.getByRole('button', { name: '撤销' }).tap()
  await remark.fill('客户已搬走')
  await page.reload()
  await expect(remark).toHaveValue('客户已搬走')
  // Unlike the reload, cancelling gives up the typed reason, so the reopened dialog is empty.
  await page.getByRole('button', { name: '取消' }).tap()
  await sold.getByRole('button', { name: '撤销' }).tap()
  await expect(remark).toHaveValue('')
  // What was revoked without an answer is shown as it is.
  await remark.fill('客户已搬走')
  await behave(page, { path: 'revokeInsuredRecord', outcome: 'error', done: true, times: 1 })
  await page.getByRole('button', { name: '确认' }).tap()
  await expect(page.getByText('网络异常,请重试')).toBeVisible()
  await page.getByRole('button', { name: '取消' }).tap()
  await expect(sold.getByText('已撤销')).toBeVisible()
})

corrections({
  'an insurance': {
    enter: fillIn,
    send: (page) => page.getByRole('button', { name: '保存' }).tap(),
    sending: 'addInsuredRecord',
    asking: 'getInsuredRecord',
    askedBefore: 1,
    unknown: '网络超时',
    // Raises the months from the 12 that fillIn typed to 24 after a sale with unknown result. The
    // change must be reported as not submitted, with still one call for the record.
    correct: (page) => page.getByLabel('投保月数').fill('24'),
    ends: async (page) => {
      await expect(page.getByText('修改未提交')).toBeVisible()
      await expect.poll(() => calls(page, '/tolvar/insurance/addInsuredRecord')).toHaveLength(1)
    },
  },
})
