/*
 * Checks how a customer is found by name, by the code on a meter and by a chip, and how entries
 * made outside a plan are kept and sent. For the scans, hold alters what the search request asks
 * for on its way to the server. Two tests send data whose answer gets lost and expect a second tap
 * to settle it without a double entry. Both reload before sending, so what goes out is what the
 * app has kept.
 */
import type { Page } from '@playwright/test'
import { behave, calls, expect, login, openScreen, test } from '../app'

test('any customer is found with his meters, bills and payments', async ({ page }) => {
  await login(page)
  await page.getByText('用户查询', { exact: true }).last().tap()
  await page.getByLabel('户名').fill('邵一帆')
  await page.getByRole('button', { name: '搜索', exact: true }).last().tap()
  // Set after the search and before the customer is opened: his bills fail once while his usage
  // still shows, and the retry brings the payment.
  await behave(page, { path: '/billQuery', outcome: 'fail', times: 1 })
  await page.getByText('邵一帆').last().tap()
  await expect(page.getByText('累计用量').first()).toBeVisible()
  await page.getByText('点击重试').tap()
  await expect(page.getByText('微信')).toBeVisible()
  await page.locator('.mr-user__meter').first().tap()
  await expect(page.locator('.mr-user__meter')).toHaveCount(0)
})

test('a reading outside all plans survives a reload, is recorded and listed', async ({ page }) => {
  await login(page)
  await page.getByText('抄表补录', { exact: true }).tap()
  await page.getByText('邵一帆').first().tap()
  await page.getByLabel('本次抄表').fill('390')
  await page.getByLabel('本次抄表').blur()
  await page.reload()
  await expect(page.getByLabel('本次抄表')).toHaveValue('390')
  const picture = { name: 'meter.png', mimeType: 'image/png', buffer: await page.screenshot() }
  await page.locator('input[type=file]').last().setInputFiles(picture)
  await expect(page.getByAltText('照片', { exact: true }).last()).toBeVisible()
  // The reading is stored but no answer comes, and the list that could prove it fails too. The
  // first tap therefore ends in a timeout and the second must succeed; the single row in the list
  // shows that nothing was recorded twice.
  await behave(page, { path: 'supplementProcess', outcome: 'silent', done: true, times: 1 })
  await behave(page, { path: 'supplementRecordList', outcome: 'error', times: 1 })
  await page.getByRole('button', { name: '提 交' }).tap()
  await expect(page.getByText('记录提交超时')).toBeVisible()
  await page.getByRole('button', { name: '提 交' }).tap()
  await expect(page.getByText('提交成功')).toBeVisible()
  await page.getByRole('tab', { name: '已补录记录' }).tap()
  await expect(page.getByText('邵一帆')).toHaveCount(1)
  const [{ reqJsonArray }] = await calls(page, '/meterread/mobile/record/supplementProcess')
  expect(JSON.parse(reqJsonArray)).toEqual([
    expect.objectContaining({ thisMeterNum: 390, userName: '邵一帆' }),
  ])
})

test('a tap in the very moment in which the form appears sends no empty reading', async ({ page }) => {
  await login(page)
  await page.getByText('抄表补录', { exact: true }).tap()
  // Observer callbacks run right after the DOM has changed and before the next paint, so the click
  // comes earlier than a finger could. The set keeps each button to one click, since a click can
  // change the page and wake the observer again.
  await page.evaluate(() => {
    const tapped = new Set<Element>()
    new MutationObserver(() => {
      for (const one of document.querySelectorAll<HTMLElement>('.tz-footer button')) {
        if (!one.textContent!.includes('提 交') || tapped.has(one)) continue
        tapped.add(one)
        one.click()
      }
    }).observe(document.body, { childList: true, subtree: true })
  })
  await page.getByText('邵一帆').first().tap()
  await expect(page.getByText('请检查必填信息！')).toBeVisible()
  expect(await calls(page, '/meterread/mobile/record/supplementProcess')).toEqual([])
})

const SEARCH = '/meterread/mobile/record/multiMeterSearchListNew'

/** Any code and any chip that a phone for tests reads. */
const READ = '123456'

/** A phone whose scanner and reader answer, holding something with that text. */
async function hold(page: Page, text: string) {
  await page.evaluate(() => (window.ulmic.runtime.env.isDev = true))
  await page.unroute(`**${SEARCH}`)
  // The app goes on believing that it read 123456; the text is swapped in on the wire. That is why
  // the message about nothing found still names READ.
  await page.route(`**${SEARCH}`, (route) =>
    route.continue({ postData: route.request().postData()!.replace(READ, text) }),
  )
}

test('a customer is found by the code on his meter and by his chip', async ({ page }) => {
  await openScreen(page, 'MRPlanList')
  const found = await page.request.post(SEARCH, { form: { userName: '邵一帆' } })
  const [{ recordList }] = (await found.json()).result
  const scan = async () => {
    await page.getByRole('button', { name: '更多' }).tap()
    await page.getByText('扫码搜索').tap()
  }
  await hold(page, 'nothing like this')
  await scan()
  await expect(page.getByText(`没有找到条码为${READ}的未执行记录`)).toBeVisible()
  await page.getByRole('dialog').getByRole('button').tap()
  // The value comes from the search by name above, so the scan must lead to that same customer.
  await hold(page, recordList[0].meterSteelNo)
  await scan()
  await expect(page.getByText('[详情]邵一帆')).toBeVisible()

  await openScreen(page, 'MRPanel')
  // One that several customers have.
  await hold(page, 'F1001')
  await page.getByText('NFC扫描').tap()
  await expect(page.getByText('NFC扫描结果')).toBeVisible()
  await page.getByText('邵一帆').tap()
  await expect(page.getByText('[详情]邵一帆')).toBeVisible()
})

test('which appliances a customer has survives a reload, and is sent once', async ({ page }) => {
  await openScreen(page, 'MRCollectionDorvan')
  await expect(page.getByText('燃气具按用户登记')).toBeVisible()
  await expect(page.getByRole('button', { name: '提 交' })).toBeHidden()
  await openScreen(page, 'MRCollectionDorvan', { userNo: '10018' })
  for (const kind of [0, 1, 2, 3, 4]) await page.getByRole('radio', { name: '无' }).nth(kind).tap()
  await page.reload()
  await behave(page, { path: 'insertOrUpdateGasDevice', outcome: 'silent', done: true, times: 1 })
  await behave(page, { path: 'queryGasDevice', outcome: 'error', times: 1 })
  await page.getByRole('button', { name: '提 交' }).tap()
  await expect(page.getByText('网络异常，请稍后尝试！')).toBeVisible()
  await page.getByRole('button', { name: '提 交' }).tap()
  await expect(page.getByText('提交成功')).toBeVisible()
  const sent = await calls(page, '/mobileTessly/insertOrUpdateGasDevice')
  // One request with five entries, one for each kind ticked above; a second sending would make
  // this [5, 5].
  expect(sent.map(({ deviceInfo }) => JSON.parse(deviceInfo).length)).toEqual([5])
})
