import type { Page } from '@playwright/test'
import { behave, calls, expect, login, openScreen, test } from '../app'

const row = (page: Page, text: string) => page.getByRole('article').filter({ hasText: text })
const names = (page: Page) => page.getByRole('article').getByRole('heading').allTextContents()
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })

const PLACES = ['明湖苑年度安检', '明湖苑', '5栋']
/** The plan's name begins with that of its estate. */
const place = (page: Page, name: string) => page.getByRole('heading', { name, exact: true })

/** From the home screen down to the open households of a building. */
async function walkDown(page: Page) {
  await page.getByText('安检任务', { exact: true }).tap()
  for (const name of PLACES) await place(page, name).tap()
  await expect(row(page, '贺兰英')).toBeVisible()
}

/** Back to the home screen, as slowly as people are: each list is seen before it is left. */
async function walkUp(page: Page) {
  for (const name of [...PLACES].reverse()) {
    await page.goBack()
    await expect(place(page, name)).toBeVisible()
  }
  await page.goBack()
}

async function download(page: Page) {
  await page.getByText('一键下载', { exact: true }).tap()
  await row(page, '明湖苑年度安检').tap()
  await button(page, '一键下载').tap()
  await page.getByRole('button', { name: '默认排序' }).tap()
  await expect(page.getByText('任务下载成功')).toBeVisible()
  await expect(row(page, '明湖苑年度安检')).toContainText('已下载')
  await expect(page.getByText('任务下载成功')).toBeHidden()
  await page.goBack()
  await page.getByText('在线', { exact: true }).tap()
}

test('a plan opens with the very tap that leaves the search field', async ({ page }) => {
  await openScreen(page, 'SCPlanList')
  await page.getByPlaceholder('任务名称').tap()
  await row(page, '明湖苑年度安检').tap()
  await expect(row(page, '明湖苑年度安检')).toBeHidden()
  await expect(row(page, '明湖苑').first()).toBeVisible()
})

test('the same question gives the same households with a network and, once downloaded, without', async ({
  page,
}) => {
  await login(page)
  await walkDown(page)
  await row(page, '郭禾').scrollIntoViewIfNeeded()
  await expect(page.getByRole('article')).toHaveCount(12)
  const online = await names(page)
  await walkUp(page)

  await download(page)
  await page.context().setOffline(true)
  await walkDown(page)
  await row(page, '郭禾').scrollIntoViewIfNeeded()
  await expect(page.getByRole('article')).toHaveCount(12)
  expect(await names(page)).toEqual(online)
  await page.getByRole('tab', { name: '已执行' }).tap()
  await page.getByText('执行数：1').tap()
  await expect(row(page, '谢长青')).toBeVisible()
})

test('plans that are done can be looked up without a network, also after the download', async ({ page }) => {
  await openScreen(page, 'SCPlanList')
  await page.getByRole('tab', { name: '已完成' }).tap()
  await expect(row(page, '东篱小区灶具专项检查')).toContainText('6/6')
  await expect(row(page, '东篱小区上年度安检')).toBeHidden()
  await page.getByText('全部数据').tap()
  await expect(row(page, '东篱小区上年度安检')).toBeVisible()
  await page.goBack()
  await download(page)
  await page.context().setOffline(true)
  await page.getByText('安检任务', { exact: true }).tap()
  await expect(row(page, '明湖苑年度安检')).toContainText('已下载')
  await page.getByRole('tab', { name: '已完成' }).tap()
  await expect(row(page, '东篱小区灶具专项检查')).toBeVisible()
})

test('what was typed in the cellar is sent with one tap; what fails stays', async ({ page }) => {
  await login(page)
  await download(page)
  await page.context().setOffline(true)
  await walkDown(page)
  for (const name of ['贺兰英', '杜若']) {
    await row(page, name).tap()
    await page.getByPlaceholder('请输入备注').fill(`${name}家灶具已换新`)
    await page.goBack()
    await expect(row(page, name)).toContainText('已暂存')
  }

  await page.context().setOffline(false)
  await page.reload()
  await expect(row(page, '杜若')).toBeVisible()
  await openScreenHere(page, 'SCCacheList')
  await expect(page.getByRole('tab', { name: '可提交2条', exact: true })).toBeVisible()
  await behave(page, { path: 'recordProcess', outcome: 'fail', message: '服务维护中', times: 1 })
  await button(page, '一键提交').tap()
  await button(page, '是').tap()
  await expect(page.getByText('服务维护中')).toBeVisible()
  await expect(page.getByText('提交成功1条,失败1条')).toBeVisible()
  await expect(page.getByRole('tab', { name: '可提交1条', exact: true })).toBeVisible()
  const sent = (await calls(page, '/safecheck/mobile/recordProcess')).map(({ reqJson }) =>
    JSON.parse(reqJson),
  )
  expect(sent.map(({ remark }) => remark)).toEqual(['贺兰英家灶具已换新', '杜若家灶具已换新'])
})

const openScreenHere = (page: Page, name: string) =>
  page.evaluate((target) => (window.ulmic.rootView as any).ulmOpenPage(target), name)

test('a household with several venues is inspected place by place; a lost answer adds none twice', async ({
  page,
}) => {
  await openScreen(page, 'SCTaskRecordList', { planId: 'PL3', planType: 20, finishFlag: 0 })
  await row(page, '望溪酒店').tap()
  await button(page, '新增场所').tap()
  await page.getByLabel('场所名称').fill('西点房')
  await page.getByLabel('场所描述').fill('二楼东侧')
  await behave(page, { path: 'record/add', outcome: 'error', done: true, times: 1 })
  await button(page, '保 存').tap()
  await expect(row(page, '西点房')).toContainText('待安检')
  await row(page, '西点房').tap()
  await expect(page.getByText('望溪酒店')).toBeVisible()
  expect(
    await calls(page, '/safecheck/mobile/userGasConsumptionLocation/task/buildPlanTaskRecord'),
  ).toHaveLength(1)
})

test('a voided household that was searched for can only be looked at', async ({ page }) => {
  await openScreen(page, 'SCSearch', { finishFlag: 0 })
  await page.getByText('是', { exact: true }).tap()
  await page.getByLabel('户名').fill('卓玛')
  await button(page, '搜索').last().tap()
  await row(page, '卓玛').tap()
  await expect(page.getByText('户主电话')).toBeVisible()
  await expect(button(page, '提 交')).toBeHidden()
})
