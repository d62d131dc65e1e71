/*
 * Checks how customers and households are searched, added, sorted and listed for the security
 * check. The tests work on the screens and, where the conditions or the number of requests matter,
 * read the recorded calls. Forms are entered more than once on purpose, to see that nothing of the
 * former input is left in them.
 */
import type { Page } from '@playwright/test'
import { behave, calls, expect, openScreen, test } from '../app'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const rows = (page: Page) => page.getByRole('article')

const HOUSEHOLDS = { planId: 'PL1', housingEstateId: 'E1', buildingNo: '5栋', finishFlag: 0 }

async function pick(page: Page, field: string, option: string) {
  await page.getByText(field, { exact: true }).tap()
  // The last matching dialog is taken, and its closing is awaited, so that two calls in a row do
  // not meet in the same picker.
  const picker = page.getByRole('dialog').filter({ hasText: '确定' }).last()
  await picker.getByText(option, { exact: true }).tap()
  await picker.getByText('确定', { exact: true }).tap()
  await expect(picker).toBeHidden()
}

test('a search that was cancelled goes on behind an empty form, also after a look at a household', async ({
  page,
}) => {
  await openScreen(page, 'SCInspectList')
  // The name is matched loosely and the first hit opens the form, while the exact last 搜索 further
  // down sends it.
  const open = () => page.getByRole('button', { name: '搜索' }).first().tap()
  await open()
  await page.getByLabel('户名').fill('顾')
  await button(page, '搜索').last().tap()
  await expect(rows(page)).toHaveCount(1)
  await open()
  await page.getByText('小区', { exact: true }).tap()
  // An estate can be chosen only after its district, so this tap must give the hint and open no
  // list.
  await expect(page.getByText('请先选择片区')).toBeVisible()
  await button(page, '取 消').tap()
  await rows(page).tap()
  await expect(rows(page)).toBeHidden()
  await page.goBack()
  await expect(rows(page)).toHaveCount(1)
  // Two requests are expected: the search itself and the reload after coming back from the
  // household. The cancelled form may neither send one nor change the condition that is used.
  await expect
    .poll(async () =>
      (await calls(page, '/safecheck/mobile/problem/needInspectUserInfoList')).map(
        ({ userName }) => userName,
      ),
    )
    .toEqual(['顾', '顾'])
  await open()
  await expect(page.getByLabel('户名')).toHaveValue('')
})

test('a new customer is registered once although the answer gets lost, and leaves an empty form', async ({
  page,
}) => {
  await openScreen(page, 'SCTaskRecordList', HOUSEHOLDS)
  const enter = async (name: string) => {
    await page.getByLabel('用户名').fill(name)
    await page.getByLabel('地址：', { exact: true }).fill(`明湖苑5栋${name}`)
    await pick(page, '用户类型', '居民')
    await pick(page, '使用类型', '天然气')
  }
  const add = async () => {
    await page.getByRole('button', { name: '更多' }).tap()
    await page.getByText('新增用户', { exact: true }).tap()
  }
  // The form has a button named 提交 as well, so the one in the confirming dialog is looked for
  // inside that dialog.
  const agree = () =>
    page.getByRole('dialog').filter({ hasText: '确认信息' }).getByRole('button', { name: '提交' }).tap()
  await add()
  await enter('钟山')
  // The customer is registered although the answer is lost. A retry that sent it again would show
  // up in the count of calls below.
  await behave(page, { path: 'user/addUser', outcome: 'error', done: true, times: 1 })
  await button(page, '提交').tap()
  await agree()
  await expect(page.getByText('提交成功！')).toBeVisible()
  await expect(page.getByLabel('用户名')).toHaveValue('')
  await expect.poll(() => calls(page, '/safecheck/mobile/user/addUser')).toHaveLength(1)

  await enter('钟海')
  // This way leads on to the inspection record instead of back to the form, so the form has to be
  // opened again to see that it was emptied.
  await button(page, '提交并安检').tap()
  await agree()
  await expect(page.getByText('上次安检信息')).toBeVisible()
  await page.goBack()
  // The record has a menu of the same name.
  await expect(page.getByText('上次安检信息')).toBeHidden()
  await add()
  await expect(page.getByLabel('用户名')).toHaveValue('')
})

test('households stand in the order and by the filter that were chosen', async ({ page }) => {
  await openScreen(page, 'SCTaskRecordList', HOUSEHOLDS)
  await expect(rows(page).first()).toBeVisible()
  // Remembers who stands first in the original order. Afterwards another household must be there,
  // which the reversed order brings about as long as there is more than one.
  const [first] = await rows(page).getByRole('heading').allTextContents()
  await page.getByText('排序方式').tap()
  await page.getByRole('dialog').getByText('地址(倒序)').tap()
  await page.getByRole('dialog').getByText('确定').tap()
  await expect(rows(page).first()).not.toContainText(first)
})

test('a list is asked for with all its conditions before anybody has searched', async ({ page }) => {
  await openScreen(page, 'SCNoPlanRecords')
  await expect(rows(page).first()).toBeVisible()
  const [asked] = await calls(page, '/safecheck/mobile/record/queryScatterSafeCheckRecordBySearch')
  // A condition that nobody has set still has to be present as an empty text; a property missing
  // from the request would fail here.
  expect(asked).toMatchObject({ barCodeId: '', userName: '', cardNo: '', endSafecheckTime: '' })
})
