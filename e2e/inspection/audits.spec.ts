/*
 * Follows an auditor from the task list to a household, whose findings are recorded and closed,
 * and checks the search across tasks. The shared correction test is run for the audit as well.
 * Answers are lost on purpose after the server has done its work, and the app must still report
 * the true state.
 */
import type { Page } from '@playwright/test'
import { behave, engineer, expect, login, test } from '../app'
import { corrections } from '../corrections'

async function openHousehold(page: Page) {
  await login(page, engineer)
  await page.getByText('稽查任务').tap()
  await page.getByText('零用量用户稽查').tap()
  await page.getByText('沈砚秋').tap()
}

test('an auditor records what he has found at a household and closes it', async ({ page }) => {
  await openHousehold(page)
  await page.getByRole('button', { name: '计量表具', exact: true }).tap()
  const popup = page.locator('.tz-side-popup')
  await popup.getByLabel('表号').fill('QC20130195')
  await popup.getByLabel('表读数').fill('312.5')
  await popup.getByRole('button', { name: '保 存' }).tap()
  await expect(popup.getByText('计量表具1')).toBeVisible()
  // Closes only the popup; the household's form stays open beneath it.
  await page.goBack()
  await expect(popup).toBeHidden()

  await page.getByText('不一致').tap()
  // The audit is closed on the server but the answer is lost, so the success shown below has to
  // come from a look at the server's state.
  await behave(page, { path: 'updateRecord', outcome: 'error', done: true, times: 1 })
  await page.getByRole('button', { name: '提 交' }).tap()
  await expect(page.getByText('结单成功')).toBeVisible()
  await expect(page.getByText('罗青禾')).toBeVisible()
  // The closed household must leave the open list while its neighbour stays.
  await expect(page.getByText('沈砚秋')).toHaveCount(0)
  await page.getByRole('tab', { name: '已稽查' }).tap()
  await expect(page.getByText('沈砚秋')).toBeVisible()
})

test('households are searched in all tasks; without a condition nothing is asked', async ({ page }) => {
  await login(page, engineer)
  await page.getByText('稽查任务').tap()
  await page.getByRole('button', { name: '搜索' }).tap()
  // Limited to the palette, because the button that opened it has the same name.
  const search = page.locator('.tz-palette').getByRole('button', { name: '搜索' })
  await search.tap()
  await expect(page.getByText('请输入任一搜索条件')).toBeVisible()
  await page.getByLabel('用户名').fill('石磊')
  await search.tap()
  await expect(page.getByRole('article')).toHaveCount(1)
})

corrections({
  'an audit': {
    enter: async (page) => {
      await openHousehold(page)
      await page.getByText('不一致').tap()
    },
    send: (page) => page.getByRole('button', { name: '提 交' }).tap(),
    sending: 'updateRecord',
    asking: 'queryRecord',
    unknown: '网络',
    // Replaces the first finding with another. The audit is already closed with the first, so the
    // user must hear that the change was left out.
    correct: (page) => page.getByText('到访不遇').tap(),
    ends: (page) => expect(page.getByText('之后的修改未提交')).toBeVisible(),
  },
})
