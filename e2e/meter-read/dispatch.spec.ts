/*
 * Walks one plan through its handover to another reader, with a failed load and a reload on the
 * way. The choices made before the reload must still stand, and the server must end up with
 * exactly one handover request.
 */
import { behave, calls, expect, login, test } from '../app'

test('a plan is handed over to another reader', async ({ page }) => {
  await login(page)
  await page.getByText('任务转派', { exact: true }).tap()
  await page.getByRole('button', { name: '转单' }).tap()
  await expect(page.getByText('请确认抄表员的暂存数据已提交后再进行转派')).toBeVisible()
  await page.getByRole('button', { name: '确认' }).tap()
  await page.getByText('东篱小区').tap()
  // Just the first request for the readers fails, so the retry below has to bring the list.
  await behave(page, { path: '/getMeterReadUserList', outcome: 'fail', times: 1 })
  await page.getByRole('button', { name: '转派', exact: true }).tap()
  await page.getByText('点击重试').tap()
  await page.getByRole('radio').first().tap()
  // The phone ends the app: what was ticked and chosen is there again.
  await page.reload()
  await page.getByRole('button', { name: '转派', exact: true }).tap()
  await expect(page.getByRole('radio').first()).toBeChecked()
  await page.getByRole('button', { name: '确定', exact: true }).tap()
  await expect(page.getByText('转派成功')).toBeVisible()
  await expect.poll(() => calls(page, '/meterread/mobile/meterReadTaskDispatchToFront')).toHaveLength(1)
})
