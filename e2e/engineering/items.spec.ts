/*
 * Drives a construction engineer's work in a real browser, from opening an item through its tasks,
 * households and fees to closing or paying for it. The tests type something, then disturb the flow
 * with a lost answer, an expired login, a reload or an app that ends. Afterwards they compare what
 * the screen shows with what the server received. Helpers that take a page also serve the new page
 * that crash returns. Answers set with behave have to be in place before the tap that causes the
 * request.
 */
import type { Locator, Page } from '@playwright/test'
import { behave, calls, crash, engineer, enter, expect, happen, login, meetCustomer, test } from '../app'
import { corrections } from '../corrections'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
/**
 * The number in the text picks the item out of the list. The locator is looked up anew at each
 * use, so it still holds after the list was left and drawn again.
 */
const card = (page: Page) => page.getByRole('article').filter({ hasText: '802' })

/**
 * Returns only once the form is there, so callers can fill it or go back at once.
 */
async function openItem(page: Page) {
  await login(page, engineer)
  await page.getByText('施工', { exact: true }).tap()
  await card(page).tap()
  await expect(page.getByLabel('施工人数')).toBeVisible()
}

/** Of a project that takes in a whole building. */
async function openHouseholds(page: Page) {
  await login(page, engineer)
  await page.getByText('施工', { exact: true }).tap()
  await page.getByRole('article').filter({ hasText: '401' }).tap()
  await button(page, '用户').tap()
}

test('an item is kept, found again, refused once and finished without leaving a draft', async ({ page }) => {
  await openItem(page)
  // Nothing has been typed yet, and an empty form is refused as a draft.
  await button(page, '暂 存').tap()
  await expect(page.getByText('请录入数据，暂存失败')).toBeVisible()
  await page.getByLabel('施工人数').fill('4')
  // Leaving is enough to keep the 4: the button for keeping a draft isn't tapped again.
  await page.goBack()
  await expect(card(page)).toContainText('已暂存')

  await card(page).tap()
  await expect(page.getByLabel('施工人数')).toHaveValue('4')
  // The date and the result of the check are still missing, so this tap must stop at the message.
  await button(page, '提 交').tap()
  await expect(page.getByText('请输入必填信息！')).toBeVisible()
  await page.getByText('施工日期', { exact: true }).tap()
  await page.locator('.van-popup').getByText('确定').tap()
  await page.getByText('合格', { exact: true }).tap()

  // A refusal that the user is told of, for one request only; the item stays open and can be sent
  // again.
  await behave(page, { path: 'updateFinish', outcome: 'fail', message: '服务维护中', times: 1 })
  await button(page, '提 交').tap()
  await expect(page.getByText('服务维护中')).toBeVisible()
  // The server closes the item, and nobody learns of it.
  await behave(page, { path: 'updateFinish', outcome: 'error', done: true, times: 1 })
  await button(page, '提 交').tap()
  await expect(page.getByText('结单成功')).toBeVisible()
  // The tab's count takes in the item just closed, and the card must have moved there.
  await page.getByRole('tab', { name: '已完成(2)' }).tap()
  await expect(card(page)).toBeVisible()
  // The first call is the refused one and is skipped; the second closed the item. The form travels
  // as a JSON string in reqJson and has to be parsed before it can be compared.
  const [, sent] = (await calls(page, '/eng/mobile/projectItem/updateFinish')).map(({ reqJson }) =>
    JSON.parse(reqJson),
  )
  // The 4 was typed before the screen was left, so this also shows that the draft came back whole
  // and was sent.
  expect(sent).toMatchObject({ id: 706, workers: '4', pressure: '1' })
})

test('a task that was only looked at leaves no draft, and one that was begun is not passed over', async ({
  page,
}) => {
  await openItem(page)
  const popup = page.locator('.tz-side-popup')
  // Waits for the place that the app fills in by itself. Going back before that would not show
  // whether a prefilled value is mistaken for something the user has typed.
  const open = async () => {
    await button(page, '阀门安装').tap()
    await expect(popup.getByLabel('安装位置')).toHaveValue('楼前阀井')
  }
  // Going back closes the popup first and leaves the item only at the next step. Without the wait,
  // the following step back could come while the popup is still closing.
  const close = async () => {
    await page.goBack()
    await expect(popup).toBeHidden()
  }
  await open()
  await close()
  await page.goBack()
  await expect(card(page)).toBeVisible()
  await expect(card(page)).not.toContainText('已暂存')

  await card(page).tap()
  await open()
  await popup.getByLabel('阀门型号').fill('Q41F DN20')
  await close()
  await page.getByText('施工日期', { exact: true }).tap()
  await page.locator('.van-popup').getByText('确定').tap()
  await page.getByText('合格', { exact: true }).tap()
  // The form itself is complete now, so only the begun task can hold up the sending.
  await button(page, '提 交').tap()
  await expect(page.getByText('阀门安装 有未保存的记录')).toBeVisible()
  await button(page, '返回查看').tap()
  await expect(popup.getByLabel('阀门型号')).toHaveValue('Q41F DN20')
  await button(page, '保 存').tap()
  await expect(popup.getByText('阀门安装1')).toBeVisible()
  // After saving, the label is there twice: index 0 is the blank form for another record, index 1
  // the saved record.
  const saved = popup.getByLabel('阀门型号').nth(1)
  await expect(saved).toHaveValue('Q41F DN20')
  // A change to a record that is already saved counts as unsaved again, and must stop the next
  // attempt to finish as well.
  await saved.fill('Q41F DN25')
  await close()
  await button(page, '提 交').tap()
  await button(page, '返回查看').tap()
  await expect(saved).toHaveValue('Q41F DN25')
  await button(page, '修 改').tap()
  // The tap returns before the request has arrived, hence the polling. Exactly one update is
  // expected: the saved record is changed, not saved a second time.
  await expect.poll(() => calls(page, '/eng/mobile/task/update')).toHaveLength(1)
  // While it is on its way nobody gets out.
  await expect(page.locator('[data-sending]')).toHaveCount(0)
  await close()
  await button(page, '提 交').tap()
  await expect(page.getByText('结单成功')).toBeVisible()
})

test('an item that was finished as the app ended comes back with what the office has corrected', async ({
  page,
}) => {
  await openItem(page)
  await page.getByLabel('备注').fill('现场已复核')
  await page.getByText('施工日期', { exact: true }).tap()
  await page.locator('.van-popup').getByText('确定').tap()
  await page.getByText('合格', { exact: true }).tap()
  // The server closes the item but no answer comes, so the app ends without knowing that its form
  // has arrived.
  await behave(page, { path: 'updateFinish', outcome: 'silent', done: true })
  await button(page, '提 交').tap()
  const next = await crash(page)
  // Without a rule the silence set above no longer applies, and the new page gets answers again.
  await behave(next)
  // The office sends the item back with another remark. The text typed before, 现场已复核, is now older
  // than what the server has.
  await happen(next, '审核驳回工程', { id: 706, remark: '阀门在楼后' })
  await login(next, engineer)
  await next.getByText('审核驳回', { exact: true }).tap()
  await expect(card(next)).toBeVisible()
  // A draft left over from the finished item would show here, and would then cover the office's
  // remark in the form.
  await expect(card(next)).not.toContainText('已暂存')
  await card(next).tap()
  await expect(next.getByLabel('备注')).toHaveValue('阀门在楼后')
})

/**
 * Shared by the cases in which the first try has already settled the matter on the server, so that
 * the correction can't follow it.
 */
const missed = (page: Page) => expect(page.getByText('之后的修改未提交')).toBeVisible()

// Each entry gives the steps for one kind of sending; the shared test runs them with the first
// answer lost. Either the correction arrives, as for a record of a task, or the user is told that
// it was left out.
corrections({
  'a record of a task': {
    enter: async (page) => {
      await openItem(page)
      await button(page, '阀门安装').tap()
      await page.getByLabel('阀门型号').fill('Q41F DN20')
    },
    send: (page) => button(page, '保 存').tap(),
    sending: 'task/save',
    asking: 'task/selectList',
    askedBefore: 1,
    unknown: '网络',
    correct: (page) => page.getByLabel('阀门型号').fill('Q41F DN25'),
    ends: async (page) => {
      await expect(page.getByText('阀门安装1')).toBeVisible()
      // The lost try has created the record, so the second one must change that record to DN25.
      await expect(page.getByLabel('阀门型号').nth(1)).toHaveValue('Q41F DN25')
      // A second record would mean that the retry was saved as something new.
      await expect(page.getByText('阀门安装2')).toHaveCount(0)
    },
  },
  'an item': {
    enter: async (page) => {
      await openItem(page)
      await page.getByText('施工日期', { exact: true }).tap()
      await page.locator('.van-popup').getByText('确定').tap()
      await page.getByText('合格', { exact: true }).tap()
    },
    send: (page) => button(page, '提 交').tap(),
    sending: 'updateFinish',
    asking: 'selectDetail',
    unknown: '网络',
    // The number of workers isn't needed for sending, so both tries are complete forms that differ
    // in this one value.
    correct: (page) => page.getByLabel('施工人数').fill('6'),
    ends: missed,
  },
  'a new household': {
    enter: async (page) => {
      await openHouseholds(page)
      await button(page, '新增').tap()
      await page.getByLabel('用户名称').fill('石磊')
      await page.getByLabel('用户地址').fill('滨河路9号')
      await page.getByText('厨房').tap()
    },
    send: (page) => button(page, '保 存').tap(),
    sending: 'projectUser/save',
    asking: 'projectUser/getList',
    askedBefore: 2,
    unknown: '网络',
    // The note is the only difference between the tries. The household exists since the first one,
    // and the note typed later is reported as not sent.
    correct: (page) => page.getByLabel('备注').fill('二楼'),
    ends: missed,
  },
  'the amount of a payment': {
    enter: async (page) => {
      await openItem(page)
      await button(page, '费用').tap()
      await page.locator('.stuff-row', { hasText: '球阀 DN20' }).getByLabel('增加').tap()
      await button(page, '结算').tap()
      // The amount is filled in from the fee. Waiting for 19.9 makes sure that the first try
      // charges this and not an empty field.
      await expect(page.getByPlaceholder('实收金额')).toHaveValue('19.9')
    },
    send: (page) => button(page, '收费').tap(),
    sending: 'pay/payment',
    asking: 'getPayState',
    // The look comes with the next tap.
    askedBefore: 2,
    unknown: '网络',
    correct: (page) => page.getByPlaceholder('实收金额').fill('15'),
    // The first try did charge 19.9. The 15 typed afterwards must not be charged on top, and the
    // message has to name the sum that was really taken.
    ends: (page) => expect(page.getByText('已按19.9元收费，之后的修改未提交')).toBeVisible(),
  },
})

test('what was typed last comes back after a look at the process and the end of the app', async ({
  page,
}) => {
  await openItem(page)
  await page.getByLabel('施工人数').fill('4')
  await button(page, '流程').tap()
  // The item has gone once the process is there.
  await expect(page.getByText('处理人：').first()).toBeVisible()
  await page.goBack()
  // The 4 has been sent by now, so two states exist. The later 6, known only to the device, has to
  // win after the reload.
  await page.getByLabel('施工人数').fill('6')
  await button(page, '阀门安装').tap()
  await page.getByLabel('阀门型号').first().fill('Q41F DN20')
  await page.reload()
  await expect(page.getByLabel('施工人数')).toHaveValue('6')
  // The popup stands open, as it was left.
  await expect(page.getByLabel('阀门型号').first()).toBeVisible()
  await expect(page.getByLabel('阀门型号').first()).toHaveValue('Q41F DN20')

  // Most phones forget the screens when they end the app; the item's draft has it all.
  const next = await crash(page)
  // Opened from the login on, since the new page knows nothing of the screens that were open.
  await openItem(next)
  await button(next, '阀门安装').tap()
  await expect(next.getByLabel('阀门型号').first()).toHaveValue('Q41F DN20')
})

test('what was changed in a saved record comes back to it after the end of the app', async ({ page }) => {
  await openItem(page)
  await button(page, '阀门安装').tap()
  // Takes the screen as a parameter because the same fields are looked up before and after the
  // crash.
  const models = (screen: Page) => screen.getByLabel('阀门型号')
  await models(page).fill('Q41F DN20')
  await button(page, '保 存').tap()
  await expect(models(page).nth(1)).toHaveValue('Q41F DN20')
  // Typed but not sent: the app ends before the button for changing the record is tapped.
  await models(page).nth(1).fill('Q41F DN25')

  const next = await crash(page)
  await openItem(next)
  await button(next, '阀门安装').tap()
  await expect(models(next).nth(1)).toHaveValue('Q41F DN25')
  // The change belongs to the saved record. Had it come back into the blank form, the next tap
  // would create a second record.
  await expect(models(next).first()).toHaveValue('')
  await button(next, '修 改').tap()
  await expect.poll(async () => (await calls(next, '/eng/mobile/task/update')).length).toBe(1)
  // The calls made before the crash are still listed, so the one save is the first page's and the
  // restored change went out as an update.
  await expect.poll(() => calls(next, '/eng/mobile/task/save')).toHaveLength(1)
})

test('why an item is given back is kept for that item until it has gone', async ({ page }) => {
  await login(page, engineer)
  await page.getByText('施工', { exact: true }).tap()
  const popup = page.locator('.tz-palette').filter({ visible: true })
  const open = async (item: Locator) => {
    await item.getByLabel('更多').tap()
    await item.getByText('退单', { exact: true }).tap()
  }
  await open(card(page))
  await popup.getByLabel('退单原因').fill('用户不在家')
  // Cancelling closes the popup but must not throw the reason away.
  await popup.getByText('取消').tap()
  await expect(popup).toBeHidden()
  // Another item's popup has to start empty, or one customer's reason would be sent for another.
  await open(page.getByRole('article').first())
  await expect(popup.getByLabel('退单原因')).toHaveValue('')
  await page.reload()
  await open(card(page))
  await expect(popup.getByLabel('退单原因')).toHaveValue('用户不在家')
  await popup.getByText('确定').tap()
  // The item leaves the list only after the confirmed return.
  await expect(card(page)).toHaveCount(0)
})

test('a customer who pays after the crew has left his code is not charged again', async ({ page }) => {
  await openItem(page)
  // The customer doesn't pay for now, so the code shown below stays open.
  await meetCustomer(page, 'nothing')
  await button(page, '费用').tap()
  for (const stuff of ['PE管 DN32', '不锈钢波纹管', '球阀 DN20']) {
    await page.locator('.stuff-row', { hasText: stuff }).getByLabel('增加').tap()
  }
  // One of each material comes to 59.7; the chosen materials must survive the reload.
  await expect(page.getByText('￥59.7')).toBeVisible()
  await page.reload()
  await expect(page.getByText('￥59.7')).toBeVisible()
  // The fee is stored although the answer is lost. The app has to go on to the payment without
  // storing it twice, which the count below checks.
  await behave(page, { path: 'fee/save', outcome: 'error', done: true, times: 1 })
  await button(page, '结算').tap()
  await expect(page.getByText('59.7元')).toBeVisible()
  await expect.poll(() => calls(page, '/eng/mobile/fee/save')).toHaveLength(1)
  await page.getByText('支付方式：').tap()
  await page.locator('.van-popup').getByText('微信扫码付').tap()
  await page.getByPlaceholder('实收金额').fill('55')
  await button(page, '收费').tap()
  // The code is closed unpaid and the screen is left, but the payment begun with 55 still stands
  // on the server.
  await button(page, '关闭').tap()
  await page.goBack()
  await button(page, '支付').tap()
  await expect(page.getByText('59.7元')).toBeVisible()

  await meetCustomer(page, 'pay')
  // The customer has paid by now, but the first question about it fails. While the state is
  // unknown, no new charge may be made.
  await behave(page, { path: 'pay/getPayState', outcome: 'fail', message: '查询失败', times: 1 })
  await button(page, '收费').tap()
  await expect(page.getByText('查询失败')).toBeVisible()
  await button(page, '收费').tap()
  await expect(page.getByText('刷码收费成功')).toBeVisible()
  await expect(page.getByRole('article')).toContainText('已收费')
  // One payment over the whole test: the later taps only asked about the first code.
  await expect.poll(() => calls(page, '/eng/mobile/pay/payment')).toHaveLength(1)
})

test('a fee that the office corrects after its code was shown is charged as corrected', async ({ page }) => {
  await openItem(page)
  await meetCustomer(page, 'nothing')
  await button(page, '费用').tap()
  await page.locator('.stuff-row', { hasText: '球阀 DN20' }).getByLabel('增加').tap()
  await button(page, '结算').tap()
  await expect(page.getByPlaceholder('实收金额')).toHaveValue('19.9')
  await page.getByText('支付方式：').tap()
  await page.locator('.van-popup').getByText('微信扫码付').tap()
  await button(page, '收费').tap()
  await button(page, '关闭').tap()
  await page.goBack()
  await page.route('**/fee/selectDetail', async (route) => {
    // Passes the request on and changes only the total of the first fee in the real answer, so the
    // app sees 9.95 in place of 19.9.
    const { result, ...rest } = await (await route.fetch()).json()
    await route.fulfill({ json: { ...rest, result: [{ ...result[0], totalCost: 9.95 }] } })
  })
  await button(page, '支付').tap()
  await expect(page.getByText('9.95元')).toBeVisible()
  await expect(page.getByPlaceholder('实收金额')).toHaveValue('9.95')
  await button(page, '收费').tap()
  await expect(page.getByText('现金收费成功')).toBeVisible()
  const charged = await calls(page, '/eng/mobile/pay/payment')
  // Two charges are right here: the unpaid code was for 19.9, and the corrected fee needs a new
  // one for 9.95.
  expect(charged.map(({ amountPay }) => amountPay)).toEqual(['19.9', '9.95'])
})

test('the chosen way to pay and the typed amount outlive a login that is over, and the end of the app', async ({
  page,
}) => {
  await openItem(page)
  await button(page, '费用').tap()
  await page.locator('.stuff-row', { hasText: '球阀 DN20' }).getByLabel('增加').tap()
  await button(page, '结算').tap()
  await page.getByText('支付方式：').tap()
  await page.locator('.van-popup').getByText('微信扫码付').tap()
  await page.getByPlaceholder('实收金额').fill('15')
  // The login runs out at the question that precedes the charge, just as the user taps.
  await behave(page, { path: 'pay/getPayState', outcome: 'expired', times: 1 })
  await button(page, '收费').tap()
  await enter(page, engineer)
  await expect(page.getByPlaceholder('实收金额')).toHaveValue('15')
  await page.reload()
  await expect(page.getByPlaceholder('实收金额')).toHaveValue('15')
  await meetCustomer(page, 'pay')
  await button(page, '收费').tap()
  await expect(page.getByText('刷码收费成功')).toBeVisible()
  const paid = await calls(page, '/eng/mobile/pay/payment')
  // A list of one also rules out a second payment from the tap that the login interrupted.
  expect(paid).toMatchObject([{ chargeType: '0103', amountPay: '15' }])
})

test('a household is taken, filled in around its materials, and saved', async ({ page }) => {
  await openHouseholds(page)
  await page.getByText('罗青禾').tap()
  await expect(page.getByText('该用户已被锁定，不能操作')).toBeVisible()
  await page.getByText('沈砚秋').tap()
  await button(page, '开始').tap()
  await expect(page.getByLabel('备注')).toBeVisible()
  // A household that was taken must still be open after a restart, without being taken again.
  await page.reload()
  await page.getByLabel('备注').fill('已通气')
  await button(page, '材料登记').tap()
  await page.locator('.stuff-row').first().getByLabel('增加').tap()
  await button(page, '登记').tap()

  // The note was typed before the materials were opened and had not been saved, so it has to
  // outlast that detour.
  await expect(page.getByLabel('备注')).toHaveValue('已通气')
  await page.getByText('厨房').tap()
  await button(page, '保 存').tap()
  await page.getByRole('tab', { name: '已执行' }).tap()
  await expect(page.getByText('沈砚秋')).toBeVisible()

  await button(page, '新增').tap()
  await page.getByLabel('用户名称').fill('石磊')
  await page.reload()
  await expect(page.getByLabel('用户名称')).toHaveValue('石磊')
  await page.getByLabel('用户地址').fill('滨河路9号')
  await page.getByText('厨房').tap()
  await behave(page, { path: 'projectUser/save', outcome: 'error', done: true, times: 1 })
  await button(page, '保 存').tap()
  await page.getByRole('tab', { name: '待执行' }).tap()
  // The lost answer must not lead to a second household with the same address.
  await expect(page.getByText('滨河路9号')).toHaveCount(1)
  // One save for each of the two households; a blind retry would make it three.
  await expect.poll(() => calls(page, '/eng/mobile/projectUser/save')).toHaveLength(2)
})
