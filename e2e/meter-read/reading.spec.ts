import type { Page } from '@playwright/test'
import { calls, expect, test } from '../app'
import { openReading } from './customers'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const title = (page: Page, userName: string) => page.getByText(`[详情]${userName}`)
const reading = (page: Page) => page.getByLabel('本次抄表').filter({ visible: true })

async function photograph(page: Page) {
  const picture = { name: 'meter.png', mimeType: 'image/png', buffer: await page.screenshot() }
  await page.locator('input[type=file]').last().setInputFiles(picture)
  await expect(page.getByAltText('照片', { exact: true }).last()).toBeVisible()
}

const sent = async (page: Page) =>
  (await calls(page, '/meterread/mobile/record/batchProcess')).map(({ reqJsonArray }) =>
    JSON.parse(reqJsonArray),
  )

test('a reading is checked, sent with its photo, and the next customer is there', async ({ page }) => {
  await openReading(page, '邵一帆')
  await expect(title(page, '邵一帆')).toBeVisible()
  await reading(page).fill('5')
  await reading(page).blur()
  await button(page, '否').tap()
  await expect(page.getByText('-361')).toBeVisible()
  await button(page, '提 交').tap()
  await expect(page.getByText('本次抄表不能小于上次抄表')).toBeVisible()

  await reading(page).fill('384')
  await reading(page).blur()
  await photograph(page)
  await button(page, '下一户').tap()
  await page.getByRole('dialog').getByRole('button', { name: '确认' }).tap()
  await expect(title(page, '叶知秋')).toBeVisible()
  expect(await sent(page)).toEqual([
    [
      expect.objectContaining({
        thisMeterNum: 384,
        usedQuantity: 18,
        thisReadCondition: '01',
        photoList: [{ photoKey: expect.anything(), photoUrl: expect.stringContaining('pictures') }],
      }),
    ],
  ])
})
