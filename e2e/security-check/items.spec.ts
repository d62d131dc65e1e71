/*
 * Fills in an inspection record with dangers, devices and materials, and checks what reaches the
 * server. Choices are made in pickers through choose, popups are shut with close, and sent gives
 * the parsed bodies of the submitted records. Uploads, price lists and payment questions are made
 * to fail once along the way, and the result must be the same as without the failure. Tenant
 * switches are set before openRecord, as they change which lists and buttons the record offers.
 */
import type { Page } from '@playwright/test'
import { behave, calls, expect, happen, openScreen, test } from '../app'

test.use({ geolocation: { latitude: 30.28, longitude: 120 }, permissions: ['geolocation'] })

/**
 * Built in memory, so the upload needs no file on disk.
 */
const picture = {
  name: 'pipe.png',
  mimeType: 'image/png',
  buffer: Buffer.from(
    'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
    'base64',
  ),
}

const openRecord = (page: Page) =>
  openScreen(page, 'SCTaskRecord', { type: 'unFinished', currentIndex: 0, taskRecordIdList: ['70025'] })

async function choose(page: Page, field: string, option: string) {
  // The same words may also stand in a section that is hidden, so the first visible match is
  // tapped.
  await page.getByText(field).locator('visible=true').first().tap()
  await page.locator('li', { hasText: option }).tap()
  await page.getByRole('button', { name: '确定', exact: true }).tap()
  // The picker must have closed before the next step, or its options could still lie over what is
  // tapped then.
  await expect(page.locator('li', { hasText: option })).toBeHidden()
}

/**
 * Several popups can have such a button at once; the visible one belongs to the popup in front.
 */
const close = (page: Page) => page.getByRole('button', { name: '关闭' }).locator('visible=true').tap()
const sent = async (page: Page) =>
  (await calls(page, '/safecheck/mobile/recordProcess')).map(({ reqJson }) => JSON.parse(reqJson))

test('a danger with its photo and a device go out with the record, also after a lost upload', async ({
  page,
}) => {
  await openRecord(page)
  await choose(page, '执行情况', '有隐患未处理')
  // The state claims a danger while none is registered yet, so this submission is refused.
  await page.getByRole('button', { name: '提 交' }).tap()
  await expect(page.getByText('请录入问题项')).toBeVisible()

  await page.getByRole('button', { name: '问题登记' }).tap()
  await page.getByText('灶具', { exact: true }).tap()
  await choose(page, '灶具连接管', '老化开裂')
  const missing = page.getByText('图片数不能小于1张', { exact: true })
  // Choosing 老化开裂 makes a photo compulsory, and the message goes away once the picture is there.
  await expect(missing).toBeVisible()
  // The first upload fails, yet the record further down has to carry a photoUrl with a path in it.
  await behave(page, { path: 'uploadCachePhoto', outcome: 'error', times: 1 })
  await page.locator('.sc-instance input[type=file]').first().setInputFiles(picture)
  await expect(missing).toBeHidden()
  await close(page)

  await page.getByRole('button', { name: '信息采集' }).tap()
  await page.getByText('灶具信息').tap()
  await choose(page, '灶具类型', '无灶具')
  // With 无灶具 the question about the brand disappears, so one device answer is all the record
  // holds.
  await expect(page.getByText('灶具品牌')).toBeHidden()
  await close(page)

  await page.getByRole('button', { name: '提 交' }).tap()
  await expect(page.getByText('提交成功')).toBeVisible()
  const [record] = await sent(page)
  expect(record.problemList).toMatchObject([
    { objectId: '1101', objectValue: '11011', recordPhotoList: [{ photoUrl: expect.stringContaining('/') }] },
  ])
  expect(record.deviceCollectionRecordList).toMatchObject([
    { collectionId: '2101', collectionValue: '21013' },
  ])
})

test('a tenant with one list for both finds dangers and devices in it', async ({ page }) => {
  await happen(page, '安检开关', { name: 'safeObjectAndCollectionFlag', value: 'true' })
  await openRecord(page)
  await page.getByRole('button', { name: '信息采集' }).tap()
  await page.getByText('灶具信息').tap()
  await choose(page, '灶具类型', '嵌入式')
  await close(page)
  await page.getByRole('button', { name: '提 交' }).tap()
  await expect(page.getByText('提交成功')).toBeVisible()
  // The answer goes out as a device and must not turn up among the dangers, though both come from
  // one list here.
  expect((await sent(page))[0]).toMatchObject({
    problemList: [],
    deviceCollectionRecordList: [{ collectionId: '2101', collectionValue: '21012' }],
  })
})

test('materials are paid by code although a question gets lost, and the order is the record’s', async ({
  page,
}) => {
  // Both lists fail on the first request, and the payment has to work all the same.
  for (const path of ['getStuffList', 'getPayTypeList']) {
    await behave(page, { path, outcome: 'error', times: 1 })
  }
  await openRecord(page)
  await page.getByText('收费').tap()
  const valve = page.locator('.stuff-row', { hasText: '自闭阀' })
  await valve.getByRole('button').last().tap()
  // Who clears a quantity in the cart types another one.
  await page.getByRole('button', { name: '已添加费用' }).tap()
  await page.getByRole('button', { name: '修改' }).tap()
  const quantity = page.locator('.cart-panel').getByLabel('数量')
  // The field is emptied first and must accept that for a moment without dropping the material
  // from the cart.
  await quantity.fill('')
  await quantity.fill('3')
  await page.goBack()
  await page.getByRole('button', { name: '结算' }).tap()
  // Three valves come to 59.7, which is 19.9 for one, so the total follows the quantity corrected
  // in the cart.
  await expect(page.getByText('￥59.7').last()).toBeVisible()
  await choose(page, '支付方式', '微信扫码付')
  // One failed question about the state of the payment must not end the waiting: 支付成功 still has to
  // appear.
  await behave(page, { path: 'getPayState', outcome: 'fail', times: 1 })
  await page.getByRole('button', { name: '收费' }).last().tap()
  await expect(page.getByText('秒失效')).toBeVisible()
  await expect(page.getByText('支付成功')).toBeVisible()
  // Back on the record, the entry opens the payment that was made, so the order belongs to the
  // record.
  await page.getByRole('button', { name: '收费：' }).tap()
  await expect(page.getByText('支付金额')).toBeVisible()
})

test('materials that are only written down are registered once, though the answer got lost', async ({
  page,
}) => {
  // With this switch on, the last step is a button 材料登记 and no payment is chosen.
  await happen(page, '安检开关', { name: 'safecheckMaterialFlowFlag', value: '{"onOff":true,"extra":{}}' })
  await openRecord(page)
  await page.getByText('收费').tap()
  await page.locator('.stuff-row', { hasText: '自闭阀' }).getByRole('button').last().tap()
  await page.getByRole('button', { name: '结算' }).tap()
  await behave(page, { path: 'buildStuffOrder', outcome: 'error', done: true, times: 1 })
  await page.getByRole('button', { name: '材料登记' }).tap()
  await expect(page.getByText('材料登记成功')).toBeVisible()
  // The success message could also follow a second order, so the requests are counted as well.
  await expect.poll(() => calls(page, '/safecheck/mobile/pay/handleStuff/buildStuffOrder')).toHaveLength(1)
})
