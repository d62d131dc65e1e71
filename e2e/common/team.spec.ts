/*
 * Covers the statistics screens and the map and list of colleagues. Many tests hold back, delay or
 * fail an answer and then check that the screen shows neither outdated figures nor an empty result
 * in place of an error. Held answers are let go within the test, and failing rules are taken back
 * before the retry that has to succeed. The recorded calls tell which cycle, time range or page
 * was asked for, and how often.
 */
import type { Page } from '@playwright/test'
import { TOWN } from '../../simulator/place'
import { behave, calls, expect, holdBack, login, test } from '../app'

// Gives each test here a position from the start, which the distances and the map need. TOWN holds
// longitude first, so the indexes are swapped.
test.use({ geolocation: { latitude: TOWN[1], longitude: TOWN[0] }, permissions: ['geolocation'] })

/**
 * The heading has to match exactly, because 工单 is also part of 移动工单 and 工单占比 and would otherwise
 * find several cards.
 */
const card = (page: Page, title: string) =>
  page.locator('section').filter({ has: page.getByRole('heading', { name: title, exact: true }) })

async function openSummary(page: Page) {
  await login(page)
  await page.getByText('统计', { exact: true }).tap()
  await expect(page).toHaveURL(/coSummary$/)
}

const BASE = '/tolvar/app/census/baseAnalyze'

test('the figures are those of the chosen cycle and time, however late an older answer comes', async ({
  page,
}) => {
  await login(page)
  // Set after the login and before the statistics open, so that the first request for figures is
  // the slow one. Its answer arrives when a cycle may already have been chosen.
  await behave(page, { path: BASE, delay: 2000, times: 1 })
  await page.getByText('统计', { exact: true }).tap()
  const safecheck = card(page, '入户安检')
  await safecheck.getByText('本安检周期').tap()
  await page.locator('.tz-picker:visible').getByText('上一安检周期').tap()
  await page.locator('.tz-picker:visible').getByText('确定').tap()
  await expect(safecheck).toContainText('计划户数2916')
  await expect(card(page, '工单')).toContainText('工单总数1286')
  await expect(safecheck).toContainText('计划户数2916')
  const asked = await calls(page, BASE)
  // The first call was sent before a cycle was chosen and has none. The fourth carries the chosen
  // cycle C1.
  expect(asked[0]).not.toHaveProperty('cycleId')
  expect(asked[3]).toMatchObject({ productCode: 'P0202', cycleId: 'C1', period: '本期' })

  await page.getByRole('button', { name: '搜索' }).tap()
  // Only the start of the range is set, which is refused with a message. Choosing 本周 then replaces
  // the half range: the request has WO as its type, and both dates are empty.
  await page.getByText('设置开始时间').tap()
  await page.locator('.tz-time-picker').getByText('确定').tap()
  await expect(page.locator('.tz-time-picker')).toBeHidden()
  await page.getByRole('button', { name: '确定' }).tap()
  await expect(page.getByText('请设置自定义时间段!')).toBeVisible()
  await page.getByRole('button', { name: '本周' }).tap()
  await page.getByRole('button', { name: '确定' }).tap()
  await expect(card(page, '工单')).toContainText('工单总数25')
  expect((await calls(page, BASE)).pop()).toMatchObject({ timesType: 'WO', startDate: '', endDate: '' })
})

test('a product shows its charts once its figures are there', async ({ page }) => {
  await openSummary(page)
  await expect(card(page, '移动工单')).toContainText('工单总数')
  // Holding the answer back makes the loading sign last long enough to be seen before the charts
  // replace it.
  const letGo = await holdBack(page, 'detailAnalyze')
  await card(page, '移动工单').tap()
  await expect(card(page, '渠道来源').locator('.van-loading')).toBeVisible()
  await letGo()
  await expect(card(page, '渠道来源').locator('canvas')).toBeVisible()
  await expect(card(page, '工单占比')).toContainText('维修78%')
  // Three equal shares are each rounded to 33%, so they add up to 99 and are not stretched to 100.
  await expect(card(page, '工单级别')).toContainText('普通33%紧急33%特急33%')

  // The way back goes step by step: from the product to the statistics, whose figures are still
  // there, and from there to the home screen.
  await page.getByRole('button', { name: '返回' }).tap()
  await card(page, '抄表').tap()
  await expect(card(page, '抄表情况')).toContainText('未抄表数1872')
  await page.getByRole('button', { name: '返回' }).tap()
  await expect(card(page, '工单')).toContainText('1286')
  await page.getByRole('button', { name: '返回' }).tap()
  await expect(page).toHaveURL(/coHome$/)
})

test('a product waits for its cycles', async ({ page }) => {
  await login(page)
  // Opening the product asks once more.
  const letGo = await holdBack(page, 'getSafecheckCycleList', 2)
  await page.getByText('统计', { exact: true }).tap()
  // The summary card shows its figures although the cycles are held back, but the charts of the
  // product have to wait for them.
  await expect(card(page, '入户安检')).toContainText('计划户数')
  await card(page, '入户安检').tap()
  await expect(card(page, '安检入户占比').locator('.van-loading')).toBeVisible()
  await letGo()
  await expect(card(page, '安检入户占比').locator('canvas')).toBeVisible()
})

test('a first question for the cycles that fails late hides no figures', async ({ page }) => {
  await login(page)
  await behave(page, { path: 'getSafecheckCycleList', outcome: 'error', delay: 5000, times: 1 })
  // Starts listening before the screen opens, so that the failed answer cannot be missed. It comes
  // after 5 seconds, when the charts are already drawn from the later, successful request.
  const failed = page.waitForResponse((answer) => answer.status() === 500)
  await page.getByText('统计', { exact: true }).tap()
  await card(page, '入户安检').tap()
  await expect(card(page, '安检入户占比').locator('canvas')).toBeVisible()
  await failed
  // Gives the page half a second to react to the failure. Without it the last check could pass
  // before the charts had a chance to vanish.
  await page.waitForTimeout(500)
  await expect(card(page, '安检入户占比').locator('canvas')).toBeVisible()
})

test('figures that could not be had are asked for again', async ({ page }) => {
  await openSummary(page)
  const work = card(page, '移动工单')
  await expect(work).toContainText('工单总数')
  // Every path with census in it now fails, the one for the summary included, so the retry text
  // also waits on the screen behind.
  await behave(page, { path: 'census', outcome: 'error' })
  await work.tap()
  const retry = page.getByText('加载失败，点击重试')
  await expect(retry).toBeVisible()
  await page.getByRole('button', { name: '返回' }).tap()
  await expect(retry.first()).toBeVisible()
  await behave(page)
  // The tap on the retry text must load the card again and not open the product, as the next tap
  // on the card does.
  await work.getByText('加载失败').tap()
  await expect(work).toContainText('工单总数')
  await work.tap()
  await expect(card(page, '工单占比')).toContainText('维修78%')
})

test('colleagues nearby are on the map, the others once it is moved', async ({ page }) => {
  await login(page)
  await page.getByRole('tab', { name: '协作' }).tap()
  const colleague = (name: string) => page.locator('.tz-map-marker', { hasText: name })
  await expect(colleague('何守田')).toBeVisible()
  await expect(colleague('高野')).toHaveCount(0)
  // This colleague lies outside the first view and gets a marker only after the map has been
  // dragged.
  await expect(colleague('顾长安')).toHaveCount(0)

  await page.mouse.move(60, 250)
  await page.mouse.down()
  await page.mouse.move(90, 280, { steps: 3 })
  await page.mouse.up()
  await expect(colleague('顾长安')).toHaveCount(1)

  await page.getByRole('button', { name: '全部', exact: true }).tap()
  await expect(colleague('高野')).toBeVisible()
  await expect(colleague('顾长安')).toHaveCount(0)
  await colleague('闻溪').tap()
  await expect(page.getByText('距离您4.2km')).toBeVisible()
  await expect(page.getByRole('link', { name: '拨打电话' })).toHaveAttribute('href', 'tel:13800000119')

  await page.getByRole('button', { name: '消息' }).tap()
  await expect(page).toHaveURL(/coMessage$/)
  await page.goBack()
  await expect(page.getByText('距离您4.2km')).toBeVisible()
  await expect(colleague('高野')).toBeVisible()
  // Two queries have to do for the whole visit, so neither the drag nor the return from the
  // messages may send another one.
  await expect.poll(() => calls(page, '/tolvar/cooperation/queryOnlineOutsideUser')).toHaveLength(2)
})

test('a slow answer for the other scope adds nobody to the map', async ({ page }) => {
  await login(page)
  // Holds back the first answer, the one for the own group, while the scope is switched to all,
  // back and to all again. The 11 markers must still be 11 after the late answer comes in.
  const letGo = await holdBack(page, 'queryOnlineOutsideUser')
  await page.getByRole('tab', { name: '协作' }).tap()
  await page.getByRole('button', { name: '全部', exact: true }).tap()
  await page.getByRole('button', { name: '本组' }).tap()
  await page.getByRole('button', { name: '全部', exact: true }).tap()
  await expect(page.locator('.tz-map-marker')).toHaveCount(11)
  await letGo()
  await expect(page.locator('.tz-map-marker')).toHaveCount(11)
})

test('the list pages through a department and finds a name', async ({ page }) => {
  await login(page)
  await page.getByRole('tab', { name: '协作' }).tap()
  await page.getByRole('button', { name: '列表', exact: true }).tap()
  const rows = page.getByRole('article')
  await expect(rows.first()).toBeVisible()
  while ((await rows.count()) < 12) await rows.last().scrollIntoViewIfNeeded()
  await expect(page.getByRole('tab', { name: '协作' })).toHaveAttribute('aria-selected', 'true')
  const asked = () => calls(page, '/tolvar/cooperation/queryOnlineOutsideUser')
  // The page size tells the list's requests from others to the same path. Twelve rows in pages of
  // five make three requests: 5, 5 and 2.
  expect((await asked()).filter(({ pageSize }) => pageSize === '5')).toHaveLength(3)

  await page.getByRole('button', { name: '栖川燃气' }).tap()
  await page.locator('.tz-picker').getByText('管网工程部').tap()
  await page.locator('.tz-picker').getByText('确定').tap()
  await expect(page.getByRole('button', { name: '管网工程部' })).toBeVisible()
  await expect(rows).toHaveCount(12)
  await page.getByPlaceholder('请输入员工名称').fill('野')
  await page.getByRole('button', { name: '搜索' }).tap()
  // A list of patterns checks number and order too: exactly two names contain 野, and the nearer
  // one, at 0.9 km, comes first.
  await expect(rows).toHaveText([/高野距离您有0.9km/, /秦牧野距离您有3.2km/])
  await page.getByRole('button', { name: '地图' }).tap()
  await expect(page).toHaveURL(/coTeam$/)
})

test('where nobody could be asked, nobody looks like nobody there', async ({ page }) => {
  await login(page)
  // Without the departments there is nobody to ask about, so both the map and the list have to
  // offer a retry and not look empty.
  await behave(page, { path: 'getDepartmentList', outcome: 'error' })
  await page.getByRole('tab', { name: '协作' }).tap()
  const retry = page.getByText('加载失败，点击重试')
  await expect(retry).toBeVisible()
  await page.getByRole('button', { name: '列表', exact: true }).tap()
  await expect(page.getByPlaceholder('请输入员工名称')).toBeVisible()
  await expect(retry).toBeVisible()
  await behave(page)
  // With the rule taken back, a search is enough to recover, even though the departments had
  // failed before.
  await page.getByRole('button', { name: '搜索' }).tap()
  await expect(page.getByRole('article').first()).toBeVisible()
})
