/*
 * Takes work orders through creation, audit, grabbing, putting back, handing over and card making,
 * with answers that are refused, late or lost along the way. The helpers at the top find things by
 * their visible text, and the tests chain them in the order a worker would tap. What the screen
 * says is checked first; where the content of a request matters, the recorded call is read and its
 * reqJson parsed. State on the server carries over from one openScreen to the next within a test,
 * so the order of the steps counts.
 */
import type { Page } from '@playwright/test'
import { behave, calls, choose, expect, happen, holdBack, openScreen, test } from '../app'
import { corrections } from '../corrections'

/**
 * calls is given the whole path, while behave and holdBack get by with a part of it, such as
 * insertWorkorder.
 */
const ORDER = '/workorder/mobile/order/'

/**
 * exact keeps 确定 from also matching 确定并执行, and 转派 from matching 转 派. The filter leaves out buttons
 * that are in the page but hidden.
 */
const button = (page: Page, name: string) =>
  page.getByRole('button', { name, exact: true }).filter({ visible: true })
const sheet = (page: Page) => page.locator('.van-popup--top').filter({ visible: true })
const dialog = (page: Page) => page.getByRole('dialog').filter({ visible: true })
/**
 * Matches any cell that contains the text and takes the first, so a name that also occurs in an
 * earlier cell would find that one instead.
 */
const field = (page: Page, name: string) => page.locator('.tz-cell', { hasText: name }).first()

test('an order is created for a customer who is looked up, and carried out at once', async ({ page }) => {
  await openScreen(page, 'WOCreateOrder', { workorderId: 1, orderType: 4 })
  await button(page, '确定').tap()
  await expect(page.getByText('请输入正确的表单信息')).toBeVisible()

  await field(page, '户名').locator('[aria-label*=搜索], [aria-label*=查询]').tap()
  await page.getByPlaceholder('请输入用户名').fill('沈砚秋')
  await sheet(page).getByText('搜索', { exact: true }).tap()
  await button(page, '回填').tap()
  // Nobody typed a phone number: it must have come with the customer who was filled in.
  await expect(field(page, '联系电话').getByRole('textbox')).not.toHaveValue('')
  await choose(page, '工单类型', '维修')
  await expect(field(page, '工单内容').getByRole('textbox')).toHaveValue('用户报修，请携带常用配件上门。')
  await field(page, '派给自己').getByRole('radio', { name: '是' }).tap()

  // There is such an order already, and the server fails once: nothing typed is lost.
  await behave(page, { path: 'insertWorkorder', outcome: 'fail', message: '系统繁忙', times: 1 })
  await button(page, '确定并执行').tap()
  // The question about the existing order comes with each attempt, so it is answered again after
  // the failure below.
  await button(page, '继续创建').tap()
  await expect(page.getByText('系统繁忙')).toBeVisible()
  await button(page, '确定并执行').tap()
  await button(page, '继续创建').tap()
  await expect(page.getByText('是否要开始工作')).toBeVisible()
  // Two requests: the one that was refused and the one that went through. The answer to the
  // question about the existing order sends none of its own.
  await expect.poll(() => calls(page, `${ORDER}insertWorkorder`)).toHaveLength(2)
})

test('a form that was refused is asked for again after a reload, and one without fields is not waited for', async ({
  page,
}) => {
  await behave(page, { path: 'templet/show', outcome: 'fail', times: 1 })
  await openScreen(page, 'WOCreateOrder', { workorderId: 1, orderType: 4 })
  await expect(page.getByText('点击重试')).toBeVisible()
  await page.reload()
  await expect(field(page, '户名')).toBeVisible()

  // A successful answer with no fields in it. The screen has to show its empty picture, since
  // waiting for a field to appear would leave it loading forever.
  await page.route('**/templet/show', (route) =>
    route.fulfill({ json: { responseCode: '100000', result: [] } }),
  )
  await openScreen(page, 'WOCreateOrder', { workorderId: 1, orderType: 4 })
  await expect(page.getByAltText('暂无数据')).toBeVisible()
  await expect(page.getByText('加载中')).toHaveCount(0)
})

test.describe('in the time zone of the servers', () => {
  // Gives the browser the zone of the process that runs the tests, so a time written on one side
  // means the same on the other. It holds for the corrections below as well.
  test.use({ timezoneId: Intl.DateTimeFormat().resolvedOptions().timeZone })

  test('an order whose answer got lost is found, and made once', async ({ page }) => {
    // Passed as parameters, the customer is in the form from the start and no search is needed.
    const customer = { userNo: '10024', userName: '许怀瑾', mobile: '13800001024', addressDesc: '明湖苑' }
    await openScreen(page, 'WOCreateOrder', { workorderId: 1, orderType: 4, ...customer })
    await choose(page, '工单类型', '隐患整改')
    await field(page, '工单内容').getByRole('textbox').fill('软管老化')
    await behave(page, { path: 'insertWorkorder', outcome: 'error', done: true, times: 1 })
    await button(page, '确定').tap()
    await expect(page.getByText('创建成功')).toBeVisible()
    // Success with a single request shows that the order was found after the lost answer, and not
    // sent again.
    await expect.poll(() => calls(page, `${ORDER}insertWorkorder`)).toHaveLength(1)
  })

  corrections({
    'a new work order': {
      async enter(page) {
        const customer = { userNo: '10024', userName: '许怀瑾', mobile: '13800001024', addressDesc: '明湖苑' }
        await openScreen(page, 'WOCreateOrder', { workorderId: 1, orderType: 4, ...customer })
        await choose(page, '工单类型', '隐患整改')
        await field(page, '工单内容').getByRole('textbox').fill('软管老化')
      },
      send: (page) => button(page, '确定').tap(),
      sending: 'insertWorkorder',
      asking: 'selectTaskList',
      unknown: '网络超时',
      // Any field would do as long as it differs from what was sent; here the phone changes from
      // 13800001024 to 13900001024.
      correct: (page) => field(page, '联系电话').getByRole('textbox').fill('13900001024'),
      async ends(page) {
        // The order exists with the old phone number. The user is told that the new one wasn't
        // sent, and no second order is made to carry it.
        await expect(page.getByText('工单已创建，之后的修改未提交，请核对')).toBeVisible()
        await expect.poll(() => calls(page, `${ORDER}insertWorkorder`)).toHaveLength(1)
      },
    },
  })
})

test('a customer who was the wrong one leaves nothing in the order for the right one', async ({ page }) => {
  // The second customer has neither a phone nor a meter, so a leftover of the first would be seen
  // as 13800001015 or QC1.
  const found = [
    { userNo: '10015', userName: '沈砚秋', userPhone: '13800001015', userAddress: '明湖苑', meterNo: 'QC1' },
    { userNo: '10024', userName: '许怀瑾', userAddress: '临江里' },
  ]
  await page.route(/queryUserList/, (route) =>
    route.fulfill({ json: { responseCode: '100000', result: found } }),
  )
  // The screen opens with a third customer, whose residentType neither of the found ones has. It
  // must not stay behind either.
  const opener = { userNo: '10016', userName: '罗青禾', residentType: '1' }
  await openScreen(page, 'WOCreateOrder', { workorderId: 1, orderType: 4, ...opener })
  const phone = field(page, '联系电话').getByRole('textbox')
  // Fills in the wrong customer and then the right one. For the second the default '' is expected,
  // so the first one's phone has to be cleared, not just left alone.
  for (const [at, { userPhone = '' }] of found.entries()) {
    await field(page, '户名').locator('[aria-label*=搜索], [aria-label*=查询]').tap()
    await page.getByPlaceholder('请输入用户名').fill('户')
    await sheet(page).getByText('搜索', { exact: true }).tap()
    await button(page, '回填').nth(at).tap()
    await expect(phone).toHaveValue(userPhone)
  }
  await phone.fill('13900001024')
  await choose(page, '工单类型', '隐患整改')
  await field(page, '工单内容').getByRole('textbox').fill('软管老化')
  await button(page, '确定').tap()
  await expect(page.getByText('创建成功')).toBeVisible()
  const [{ reqJson }] = await calls(page, `${ORDER}insertWorkorder`)
  // Cleared fields are expected as empty strings. toMatchObject fails on a missing key, so leaving
  // meterNo or residentType out of the request would not pass.
  const customer = { ...found[1], userPhone: '13900001024', meterNo: '', residentType: '' }
  expect(JSON.parse(reqJson)).toMatchObject(customer)
})

test('who closes a search finds nothing of it in the next one', async ({ page }) => {
  await openScreen(page, 'WOCreateOrder', { workorderId: 1, orderType: 4 })
  const find = async (name: string) => {
    await field(page, '户名').locator('[aria-label*=搜索], [aria-label*=查询]').tap()
    await page.getByPlaceholder('请输入用户名').fill(name)
    await sheet(page).getByRole('button', { name: '搜索' }).tap()
  }
  const answer = await holdBack(page, 'queryUserList')
  // The wait starts before the search and is awaited after it; started later, it could miss a
  // request that had already gone.
  const isAsked = page.waitForRequest(/queryUserList/)
  await find('沈砚秋')
  // The search may be closed only once its request is under way, or there would be no late answer
  // to deal with.
  await isAsked
  await sheet(page).getByRole('button', { name: '取消' }).tap()
  await expect(sheet(page)).toBeHidden()
  await find('许怀瑾')
  await expect(sheet(page)).toContainText('用户名：许怀瑾')
  // Now the answer to the closed search arrives, while the results of the second are on the
  // screen. The fill-in below must still give 许怀瑾.
  await answer()
  await button(page, '回填').first().tap()
  await expect(field(page, '户名').getByRole('textbox')).toHaveValue('许怀瑾')
})

test('an order for which the customer must have paid is bound to the payment', async ({ page }) => {
  const customer = { userNo: '10024', userName: '许怀瑾', mobile: '13800001024', addressDesc: '明湖苑' }
  await openScreen(page, 'WOCreateOrder', { workorderId: 1, orderType: 4, ...customer })
  await choose(page, '工单类型', '通气')
  await expect(page.getByText('预缴金额:160')).toBeVisible()
  // Tried without a choice first: the type 通气 asks for a prepayment, and the order is held up
  // until one is picked.
  await button(page, '确定').tap()
  await expect(page.getByText('请先选择待转单的预缴费记录')).toBeVisible()
  await page.getByText('预缴金额:160').tap()
  // The second choice replaces the first, so the request below has to carry 120 and its id, not
  // 160.
  await page.getByText('预缴金额:120').tap()
  await button(page, '确定').tap()
  await expect(page.getByText('创建成功')).toBeVisible()
  const [{ reqJson }] = await calls(page, `${ORDER}insertWorkorder`)
  // The screen was opened with orderType 4, but the order is sent with 1. The workorderId 1 from
  // the opening matches currentWoId.
  expect(JSON.parse(reqJson)).toMatchObject({
    ...{ userNo: '10024', userPhone: '13800001024', typeId: '3', currentWoId: 1 },
    ...{ prePayId: '100240', prePayableAmt: 120, orderType: 1 },
  })
})

test('an order passes its audit, is grabbed, and one that waited goes on with somebody else', async ({
  page,
}) => {
  await openScreen(page, 'WOExamineOrder')
  await button(page, '审核').tap()
  await sheet(page).getByText('审核', { exact: true }).tap()
  await expect(page.getByText('审核成功')).toBeVisible()
  await expect(page.getByText('陈知微（10023）')).toBeHidden()

  await openScreen(page, 'WOGrabOrder')
  // The same customer as in the audit above: the order that passed there is now waiting to be
  // grabbed.
  const card = page.locator('.wo-item', { hasText: '陈知微（10023）' })
  await card.getByRole('button', { name: '抢' }).tap()
  await expect(dialog(page)).toContainText('工单类型：通气')
  await dialog(page).getByRole('button', { name: '确认' }).tap()
  await expect(page.getByText('抢单成功')).toBeVisible()
  await expect(card).toBeHidden()

  await openScreen(page, 'WOSuspendOrder')
  // A locator that matches two buttons is an error when tapped, so this needs a list with a single
  // suspended order. The count of 0 at the end relies on that as well.
  await button(page, '更多').tap()
  await page.getByText('放回', { exact: true }).tap()
  await sheet(page).getByText('放回', { exact: true }).tap()
  await expect(page.getByText('放回成功')).toBeVisible()
  await expect(page.locator('.wo-item')).toHaveCount(0)
})

test('two orders are handed over at once', async ({ page }) => {
  await openScreen(page, 'WOTasksList')
  await button(page, '转派').tap()
  // 转派 starts the selection and 转 派, with a space, hands over what was selected. Tapped with
  // nothing selected, it only asks for orders.
  await button(page, '转 派').tap()
  await expect(page.getByText('请选择转派工单！')).toBeVisible()
  // 10016 is tapped before 10015, and the request joins the ids as 5002,5001 in one string.
  await page.locator('.wo-item', { hasText: '10016' }).tap()
  await page.locator('.wo-item', { hasText: '10015' }).tap()
  await button(page, '转 派').tap()
  await expect(sheet(page)).toContainText('转派数量2条')
  await sheet(page).getByRole('button', { name: '转派', exact: true }).tap()
  await expect(page.getByText('请选择转派人')).toBeVisible()
  await choose(page, '转派人', '沈知夏')
  await sheet(page).getByRole('button', { name: '转派', exact: true }).tap()
  await expect(page.getByText('转派成功')).toBeVisible()
  const [{ workorderIds, acceptPersonId }] = await calls(page, `${ORDER}batchRedeploy`)
  expect([workorderIds, acceptPersonId]).toEqual(['5002,5001', '8006'])
})

test('a card for a meter is made, paid and topped up', async ({ page }) => {
  await openScreen(page, 'WOMakeCardWait', { workorderId: '5003', userNo: '10017', adderssId: '' })
  await page.locator('.van-cell').first().tap()
  // A fraction is refused and the user stays on this step. The button 30 then replaces what was
  // typed, and the confirmation repeats that number.
  await page.getByLabel('购气量').fill('1.5')
  await button(page, '下一步').tap()
  await expect(page.getByText('购气量需为正整数')).toBeVisible()
  await button(page, '30').tap()
  await button(page, '下一步').tap()
  await button(page, '制卡').tap()
  await expect(dialog(page)).toContainText('当前购气量为30m3')
  await dialog(page).getByRole('button', { name: '确认' }).tap()
  // A browser has no card writer.
  await expect(page.getByText('该模式不支持读制卡模块')).toBeVisible()
  await page.getByText('返回').tap()
  // A purchase that was confirmed before keeps its quantity.
  await page.getByText('IC10017A').tap()
  await expect(page.getByText('购气量30')).toBeVisible()
  await page.getByText('返回').tap()
  await page.getByText('IC10017B').tap()
  await expect(page.getByText('应付金额：90元')).toBeVisible()
  const pay = async (way: string) => {
    await page.getByText('支付方式').tap()
    await page.locator('.van-popup').getByText(way).tap()
  }
  await pay('微信扫码付')
  // The way of payment was chosen but nothing was paid yet; it has to be there again after the
  // reload. Cash is chosen afterwards because it needs no customer with a phone to scan.
  await page.reload()
  await expect(page.locator('.van-cell', { hasText: '支付方式' })).toContainText('微信扫码付')
  await pay('现金')
  await button(page, '缴费').tap()
  await expect(page.getByText('制卡充值成功')).toBeVisible()
})

test('an order has the type whose form is shown, also when that was refused at first', async ({ page }) => {
  await happen(page, '工单开关', { name: 'woTemplateForWoTypeFlag', value: 'true' })
  // Holds for one request only, so it is called again before the second refusal further down.
  const refuse = () => behave(page, { path: 'templet/show', outcome: 'fail', times: 1 })
  await refuse()
  await openScreen(page, 'WOCreateOrder', { workorderId: 1, orderType: 4 })
  await page.getByText('点击重试').tap()
  const choice = page.locator('.van-cell', { hasText: '工单类型' }).first()
  // Looks the type up in the choice and in the form's field, since a form of one type under the
  // name of another would go unnoticed if only one were checked.
  const isRepair = async () => {
    for (const type of [choice, field(page, '工单类型').last()]) await expect(type).toContainText('维修')
  }
  await isRepair()

  // The form for 通气 can't be had, so the form for 维修 stays. The choice must go back with it, or
  // the order would be sent with a type that doesn't fit its fields.
  await refuse()
  await choose(page, choice, '通气')
  await expect(page.getByText('服务处理失败')).toBeVisible()
  await isRepair()
})

test('each type has its own form; what was typed outlives the app, and a photo and a suspended order go along', async ({
  page,
}) => {
  await happen(page, '工单开关', { name: 'woTemplateForWoTypeFlag', value: 'true' })
  const customer = { userNo: '10024', userName: '许怀瑾', mobile: '13800001024', addressDesc: '明湖苑' }
  await openScreen(page, 'WOCreateOrder', { workorderId: 1, orderType: 4, ...customer })
  const phone = field(page, '联系电话').getByRole('textbox')
  await expect(phone).toHaveValue('13800001024')
  // Differs from the number the customer came with, so the check after the change of type can tell
  // typed text from text that was filled in again.
  await phone.fill('13900001024')
  await choose(page, page.locator('.van-cell', { hasText: '工单类型' }).first(), '通气')
  await page.getByText('预缴金额:120').tap()
  await expect(phone).toHaveValue('13900001024')

  // Another customer can't use what this one has paid.
  await field(page, '户名').locator('[aria-label*=搜索], [aria-label*=查询]').tap()
  await page.getByPlaceholder('请输入用户名').fill('沈砚秋')
  await sheet(page).getByText('搜索', { exact: true }).tap()
  await button(page, '回填').tap()
  await expect(page.getByRole('radio', { name: /预缴金额/, checked: true })).toHaveCount(0)
  await page.getByText('预缴金额:120').tap()

  await field(page, '渠道客户').locator('[aria-label*=搜索], [aria-label*=查询]').tap()
  await page.getByPlaceholder('请输入客户名称').fill('临江')
  await sheet(page).getByText('搜索', { exact: true }).tap()
  await sheet(page).getByText('确定', { exact: true }).tap()
  await expect(field(page, '渠道客户')).toContainText('临江餐饮')

  await field(page, '工单内容').getByRole('textbox').fill('通气点火')
  // The phone has ended the app in the background.
  await page.reload()
  await expect(field(page, '工单内容').getByRole('textbox')).toHaveValue('通气点火')
  await field(page, '建单即挂起').getByRole('radio', { name: '是' }).tap()
  // Without times the upload goes on failing until behave is called without a rule below, so the
  // first 确定 can't get past it.
  await behave(page, { path: 'uploadCachePhoto', outcome: 'error' })
  // The screenshot is a PNG already in memory, so the test needs no picture file of its own.
  const photo = { name: '现场.png', mimeType: 'image/png', buffer: await page.screenshot() }
  await page.locator('input[type=file]').setInputFiles(photo)
  await button(page, '确定').tap()
  await expect(page.getByText('图片上传未完成，请稍后重试')).toBeVisible()
  await behave(page)
  await button(page, '确定').tap()
  await expect(page.getByText('确认挂起该工单吗？')).toBeVisible()
  await button(page, '确认').tap()
  await expect(page.getByText('挂起成功')).toBeVisible()
  // Takes the first order that was sent. Had one gone out while the photo was missing, it would be
  // this one, and the check of the photos would fail.
  const [{ reqJson }] = await calls(page, `${ORDER}insertWorkorder`)
  const order = JSON.parse(reqJson)
  // The prepayment of 120 was tapped for both customers. 100240 belongs to 10024 in the test
  // above; 100150 shows that the choice made for 10015 is the one that was sent.
  expect(order).toMatchObject({ userNo: '10015', typeId: '3', prePayId: '100150', tp_SuspendWoFlag: '1' })
  expect(order.channelUserId).toMatchObject({ label: '临江餐饮' })
  // An array is compared with its length, so exactly one photo is expected although its upload was
  // tried more than once.
  expect(order.photos).toMatchObject([{ photoUrl: expect.stringContaining('pictures') }])
})
