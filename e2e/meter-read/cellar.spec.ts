/*
 * Plays through a meter reader's day without a network: a plan is downloaded, read offline, and
 * submitted after a restart. The steps build on each other, since the plan must be on the device
 * before the connection is cut. At the end the counts on the device are compared with what was
 * sent.
 */
import type { Page } from '@playwright/test'
import { calls, expect, happen, login, test } from '../app'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const menu = (page: Page, name: string) => page.getByText(name, { exact: true }).tap()
const back = (page: Page) => page.getByText('返回').tap()

async function read(page: Page, userName: string, figure: string) {
  // The name is checked before the figure is typed, so a reading can't land on the wrong customer
  // unnoticed.
  await expect(page.getByText(`[详情]${userName}`)).toBeVisible()
  await page.getByLabel('本次抄表').fill(figure)
  // Leaves the field, as a user would, before the next button is tapped.
  await page.getByLabel('本次抄表').blur()
}

test('a plan is read in the cellar, kept over a restart, and sent from above ground', async ({ page }) => {
  await happen(page, '抄表开关', { name: 'downloadMrdTaskByMonthFlag', value: 'true' })
  await happen(page, '抄表开关', { name: 'excludePhotoMustReadConditions', value: '"0"' })
  await login(page)
  await menu(page, '抄表下载')
  await page.getByText('东篱小区').tap()
  await button(page, '一键下载').tap()
  await expect(page.getByText('计划下载成功')).toBeVisible()
  await expect(page.getByText('已下载')).toBeVisible()
  await back(page)

  await page.getByText('在线', { exact: true }).tap()
  await page.context().setOffline(true)
  await menu(page, '抄表计划')
  // A plan that wasn't downloaded must not be offered offline.
  await expect(page.getByText('明湖苑3栋')).toBeHidden()
  await page.getByText('东篱小区').tap()
  await page.getByText('尹千帆').tap()
  await read(page, '尹千帆', '1610')
  // Who taps twice passes nobody over.
  await button(page, '下一户').dblclick()
  await read(page, '常乐', '1650')
  await button(page, '下一户').tap()
  // A card meter shows more than one figure.
  await read(page, '龙井生', '1690')
  await back(page)
  await expect(page.getByText('已暂存')).toHaveCount(3)

  await page.context().setOffline(false)
  // Starts the app anew; the three readings exist only on the device at this point.
  await login(page)
  await menu(page, '抄表提交')
  await expect(page.getByText('可提交2条', { exact: true })).toBeVisible()
  await expect(page.getByText('不可提交1条')).toBeVisible()
  await button(page, '一键提交').tap()
  await expect(page.getByText('可提交0条', { exact: true })).toBeVisible()
  await expect.poll(() => calls(page, '/meterread/mobile/record/batchProcess')).toHaveLength(2)
  // The incomplete reading of the card meter is neither sent nor lost.
  await expect(page.getByText('不可提交1条')).toBeVisible()
  await back(page)

  // What the device shows follows what was sent.
  await page.getByText('在线', { exact: true }).tap()
  await menu(page, '抄表计划')
  // Two of six: the third reading is stored but not submitted, so it doesn't count.
  await expect(page.getByRole('article').filter({ hasText: '东篱小区' })).toContainText('2/6')
})
