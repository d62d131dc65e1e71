/*
 * Drives the water meter form in a browser and compares what the page shows with the requests it
 * sent. Each test sets its switches through happen before a screen opens, then works on the form
 * by its labels. What was sent is read back with calls, where readings, totals and meter details
 * are JSON strings inside the request and must be parsed first.
 */
import { calls, expect, happen, openScreen, test } from '../app'
import { openReading } from './customers'

test('a water meter is read, priced at once, and sent with what was corrected', async ({ page }) => {
  await happen(page, '抄表开关', { name: 'waterFlag', value: 'true' })
  await happen(page, '抄表开关', { name: 'photoMustFlag', value: '' })
  await openReading(page, '邵一帆', 'MRTaskRecordForWater')
  const reading = page.getByLabel(/本次$/)
  // A letter leaves the field empty, so the form drops it on entry instead of reporting it at
  // submission.
  await reading.fill('x')
  await expect(reading).toHaveValue('')
  // With 384 counted as 18 used, the previous reading is 366, so 5 falls below it and the
  // submission is refused.
  await reading.fill('5')
  await page.getByRole('button', { name: '提 交' }).tap()
  await expect(page.getByText(/本次表读数不能小于上次表读数/)).toBeVisible()

  // 18 m³ at 3.5, and the sewage.
  await reading.fill('384')
  // The water comes to 18 × 3.5 = 63, which leaves 14.4 of the 77.4 for sewage. The price must
  // appear before anything is submitted.
  await expect(page.getByText('77.4', { exact: true })).toBeVisible()
  await page.getByLabel(/安装位置$/).fill('阳台')
  await page.getByRole('button', { name: '提 交' }).tap()
  await expect(page.getByText('提交成功')).toBeVisible()
  const [{ reqJsonArray, userInfoReqJson }] = await calls(page, '/meterread/mobile/record/batchProcess')
  // toMatchObject also compares array lengths, so this demands exactly one reading in the batch.
  expect(JSON.parse(reqJsonArray)).toMatchObject([{ thisMeterNum: '384', usedQuantity: 18 }])
  expect(JSON.parse(userInfoReqJson)).toMatchObject({ totalPrice: 77.4, totalUsedQuantity: 18 })
  // The changed installation place travels in a request of its own, apart from the reading.
  const [{ reqJson }] = await calls(page, '/meterread/mobile/updateUserMeterInfo')
  expect(JSON.parse(reqJson).meterInfoList).toMatchObject([{ installPosition: '阳台' }])
})

test('three water meters, one with a card, are read in two visits and sent together', async ({ page }) => {
  await happen(page, '抄表开关', { name: 'waterFlag', value: 'true' })
  await happen(page, '抄表开关', { name: 'photoMustFlag', value: '' })
  const open = () => openReading(page, '许怀瑾', 'MRTaskRecordForWater')
  const readings = page.getByLabel(/本次$/)
  const phone = page.getByLabel('手机号')
  await open()
  await readings.nth(0).fill('600')
  // The second round shows that a later number replaces the one already kept, not just that a
  // first one is stored.
  for (const number of ['13911112222', '13933334444']) {
    await phone.fill(number)
    await page.getByText('返回').tap()
    // Without this wait, the next steps could act on the form that is still leaving.
    await expect(phone).toBeHidden()
    await open()
    await expect(phone).toHaveValue(number)
  }
  // The reading was typed once, before the first return, so it has to survive both.
  await expect(readings.nth(0)).toHaveValue('600')
  const picture = { name: '表.png', mimeType: 'image/png', buffer: await page.screenshot() }
  await page.locator('.mr-water input[type=file]').nth(1).setInputFiles(picture)
  // The upload starts on its own after the file is chosen, hence the polling. The list must hold
  // one watermark, ending in the address of the second meter.
  await expect
    .poll(async () =>
      (await calls(page, '/meterread/mobile/uploadCachePhoto')).map(({ watermark }) => watermark),
    )
    .toEqual([expect.stringMatching(/用户地址：.*502地下室$/)])
  await page.getByRole('button', { name: '提 交' }).tap()
  await expect(page.getByText(/请输入表.*本次表读数/)).toBeVisible()
  await readings.nth(1).fill('1500')
  await readings.nth(2).fill('100000')
  await page.getByRole('button', { name: '提 交' }).tap()
  await expect(page.getByText('提交成功')).toBeVisible()
  const [{ reqJsonArray }] = await calls(page, '/meterread/mobile/record/batchProcess')
  const sent = JSON.parse(reqJsonArray)
  // The batch is not in screen order: the third field's 100000 is sent before the second field's
  // 1500. That makes sent[1] below the third meter on the screen.
  expect(sent.map(({ thisMeterNum }: any) => thisMeterNum)).toEqual(['600', '100000', '1500'])
  expect(sent[1]).toMatchObject({ thisMeterState: '1' })
})

test('a customer found by his code opens with the form for water, also after a reload', async ({ page }) => {
  await happen(page, '抄表开关', { name: 'waterFlag', value: 'true' })
  const form = { userName: '邵一帆' }
  // page.request shares the browser's cookies, so the list is a real answer for this session. It
  // is handed to the screen as a parameter and must still be there after the reload.
  const answer = await page.request.post('/meterread/mobile/record/multiMeterSearchListNew', { form })
  await openScreen(page, 'MRSearchCode', { list: (await answer.json()).result })
  await page.reload()
  await page.getByText('邵一帆').tap()
  await expect(page.getByLabel(/安装位置$/)).toBeVisible()
})
