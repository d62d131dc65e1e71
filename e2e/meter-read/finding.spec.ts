import { calls, expect, login, test } from '../app'

test('any customer is found with his meters, bills and payments', async ({ page }) => {
  await login(page)
  await page.getByText('用户查询', { exact: true }).last().tap()
  await page.getByLabel('户名').fill('邵一帆')
  await page.getByRole('button', { name: '搜索', exact: true }).last().tap()
  await page.getByText('邵一帆').last().tap()
  await expect(page.getByText('累计用量').first()).toBeVisible()
  await page.locator('.mr-user__meter').first().tap()
  await expect(page.locator('.mr-user__meter')).toHaveCount(0)
})

test('a reading outside all plans is recorded and listed', async ({ page }) => {
  await login(page)
  await page.getByText('抄表补录', { exact: true }).tap()
  await page.getByText('邵一帆').first().tap()
  await page.getByLabel('本次抄表').fill('390')
  await page.getByLabel('本次抄表').blur()
  const picture = { name: 'meter.png', mimeType: 'image/png', buffer: await page.screenshot() }
  await page.locator('input[type=file]').last().setInputFiles(picture)
  await expect(page.getByAltText('照片', { exact: true }).last()).toBeVisible()
  await page.getByRole('button', { name: '提 交' }).tap()
  await expect(page.getByText('提交成功')).toBeVisible()
  await page.getByRole('tab', { name: '已补录记录' }).tap()
  await expect(page.getByText('邵一帆')).toBeVisible()
  const [{ reqJsonArray }] = await calls(page, '/meterread/mobile/record/supplementProcess')
  expect(JSON.parse(reqJsonArray)).toEqual([
    expect.objectContaining({ thisMeterNum: 390, userName: '邵一帆' }),
  ])
})
