import { calls, expect, happen, test } from '../app'
import { openReading } from './customers'

test('a water meter is read, priced at once, and sent with what was corrected', async ({ page }) => {
  await happen(page, '抄表开关', { name: 'waterFlag', value: 'true' })
  await happen(page, '抄表开关', { name: 'photoMustFlag', value: '' })
  await openReading(page, '邵一帆', 'MRTaskRecordForWater')
  const reading = page.getByLabel(/本次$/)
  await reading.fill('x')
  await expect(reading).toHaveValue('')
  await reading.fill('5')
  await page.getByRole('button', { name: '提 交' }).tap()
  await expect(page.getByText(/本次表读数不能小于上次表读数/)).toBeVisible()

  // 18 m³ at 3.5, and the sewage.
  await reading.fill('384')
  await expect(page.getByText('77.4', { exact: true })).toBeVisible()
  await page.getByLabel(/安装位置$/).fill('阳台')
  await page.getByRole('button', { name: '提 交' }).tap()
  await expect(page.getByText('提交成功')).toBeVisible()
  const [{ reqJsonArray, userInfoReqJson }] = await calls(page, '/meterread/mobile/record/batchProcess')
  expect(JSON.parse(reqJsonArray)).toMatchObject([{ thisMeterNum: '384', usedQuantity: 18 }])
  expect(JSON.parse(userInfoReqJson)).toMatchObject({ totalPrice: 77.4, totalUsedQuantity: 18 })
  const [{ reqJson }] = await calls(page, '/meterread/mobile/updateUserMeterInfo')
  expect(JSON.parse(reqJson).meterInfoList).toMatchObject([{ installPosition: '阳台' }])
})
