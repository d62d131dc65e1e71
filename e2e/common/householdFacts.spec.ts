/*
 * Tests the screen that collects facts about a household, opened directly with the parameters of a
 * visit. Answers are changed, added and deleted; on the way back, gaps hold the user up, while
 * complete answers are left in the local storage for the record.
 */
import type { Page } from '@playwright/test'
import { expect, openScreen, test } from '../app'

const visit = {
  isCanDoTask: 1,
  productCode: 'P0201',
  recordId: 'W1',
  recordIdType: 'P0201R001',
  userNo: '10015',
  userType: '1',
}

/** What the record that asked for the answers finds when it is shown again. */
const handedBack = (page: Page) =>
  page.evaluate(() => {
    // The key is known only in part; without such an entry the result is undefined.
    const key = Object.keys(localStorage).find((name) => name.includes('collectionCommonInfo'))
    return key ? JSON.parse(localStorage.getItem(key)!).value : undefined
  })

test('answers about a household are changed, taken back and handed to their record', async ({ page }) => {
  await openScreen(page, 'COCollection', visit)
  await page.getByRole('radio', { name: '空置' }).tap()
  await page.getByRole('button', { name: '新增燃气器具', exact: true }).tap()
  // The second appliance is already there, so the new one becomes number 3.
  const copy = page.locator('.co-collection-panel', { hasText: '燃气器具 新增3' })
  await page.getByText('返回').tap()
  await expect(page.getByText('请检查（燃气器具 新增3）内必填项')).toBeVisible()
  await page.getByRole('button', { name: '留在本页' }).tap()
  await copy.getByRole('button', { name: '删除燃气器具 新增3', exact: true }).tap()
  await page.getByRole('button', { name: '确定' }).tap()
  await expect(copy).toBeHidden()
  await page.getByRole('button', { name: '删除燃气器具 新增2', exact: true }).tap()
  await page.getByRole('button', { name: '确定' }).tap()

  await page.getByText('返回').tap()
  await page.getByRole('button', { name: '暂存提交' }).tap()
  await expect(page.getByRole('button', { name: '安检任务' })).toBeVisible()
  const answers = (await handedBack(page)).map((one: Record<string, string>) =>
    [one.collectionId, one.sortNo, one.collectionValue, one.oldCollectionValue].join(),
  )
  // Each text is id, number, new value and old value. C11 went from 2 to 3, C12 is handed over
  // unchanged, and the deleted appliance 2 keeps its old value beside an empty new one. Further
  // answers are allowed.
  expect(answers).toEqual(expect.arrayContaining(['C11,0,3,2', 'C12,0,1|3,1|3', 'C21,2,,2']))
})

test('answers outlive a reload, and so does what they still lack', async ({ page }) => {
  await openScreen(page, 'COCollection', visit)
  const stove = page.locator('.co-collection-panel', { hasText: '燃气器具' }).first()
  await stove.getByRole('switch').tap()
  await expect(stove.getByText('异常')).toBeVisible()
  await page.reload()
  await expect(stove.getByText('异常')).toBeVisible()
  await page.getByText('返回').tap()
  // The gaps are still named after the reload, so leaving remains blocked.
  await expect(page.getByText('请检查（燃气器具）内必填项')).toBeVisible()
})
