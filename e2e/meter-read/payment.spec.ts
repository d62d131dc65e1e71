/*
 * Follows payments and collection visits whose answers can be lost, refused or late. The tests set
 * how the server or the customer behaves, tap through the payment, and judge it by what the reader
 * sees and by how many requests went out. After a lost answer, a repeated tap must find the
 * earlier payment instead of making another. payUnseen prepares a paid order that nothing
 * confirms, for the two tests that go on from there. The correction of a cash amount is handed to
 * corrections.
 */
import type { Page } from '@playwright/test'
import { behave, calls, expect, happen, meetCustomer, openScreen, test } from '../app'
import { corrections } from '../corrections'
import { openReading } from './customers'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const agree = (page: Page, name = '确认') => page.getByRole('dialog').getByRole('button', { name }).tap()

/** The account of somebody who owes. */
const account = { taskId: '8001', innerUserNo: '10017', userNo: '10017', userInfo: { userName: '顾南星' } }

async function choose(page: Page, method: string) {
  await page.getByText('支付方式：').tap()
  // The method can also be written on the page itself, so the last visible match is taken. Hidden
  // 确定 buttons are filtered out below because a tap on a locator with several matches throws.
  await page.getByText(method).filter({ visible: true }).last().tap()
  await page.getByText('确定', { exact: true }).filter({ visible: true }).tap()
}

test('who owes pays after his reading, and the form goes on to the next customer', async ({ page }) => {
  await openReading(page, '陈知微')
  await page.getByText('抄表情况', { exact: true }).tap()
  await page.getByText('到访不遇').tap()
  await page.getByText('确定', { exact: true }).filter({ visible: true }).tap()
  // The chosen condition fills in the reading by itself; the form is sent once that has happened.
  await expect(page.getByLabel('本次抄表')).not.toHaveValue('')
  await button(page, '提 交').tap()
  await agree(page, '是')
  await page.getByText('用户号：10023').tap()
  await button(page, '去缴费').tap()
  await agree(page)
  await expect(page.getByText('支付时间')).toBeVisible()
  // The first way back leads to the screen that now says 已缴费, the second to the form, which has
  // moved on to the next customer.
  await page.getByText('返回', { exact: true }).tap()
  await expect(page.getByText('已缴费')).toBeVisible()
  await page.getByText('返回', { exact: true }).tap()
  await expect(page.getByText('[详情]许怀瑾')).toBeVisible()
})

test('cash that was booked without an answer is seen to be paid, and is not taken twice', async ({
  page,
}) => {
  await openScreen(page, 'MRPayDetail', account)
  await expect(button(page, '去缴费')).toBeVisible()
  // The booking takes place but no answer comes. The app has to learn of it without a second pay
  // request.
  await behave(page, { path: 'taskUser/pay', outcome: 'silent', done: true, times: 1 })
  await button(page, '去缴费').tap()
  await agree(page)
  await expect(page.getByText('支付时间')).toBeVisible()
  await expect(button(page, '去缴费')).toBeHidden()
  await expect.poll(() => calls(page, '/meterread/mobile/taskUser/pay')).toHaveLength(1)
  await expect.poll(() => calls(page, '/meterread/mobile/taskUser/sendPaySuccessSms')).toHaveLength(1)
})

test('cash is not taken again while nobody knows whether it was booked', async ({ page }) => {
  await openScreen(page, 'MRPayDetail', account)
  await expect(button(page, '去缴费')).toBeVisible()
  // Two errors are set although one pay request is expected, so the second tap must find the
  // booking rather than book again.
  await behave(page, { path: 'taskUser/pay', outcome: 'error', done: true, times: 2 })
  await button(page, '去缴费').tap()
  await agree(page)
  await expect(page.getByText('网络超时，请检查网络')).toBeVisible()
  await button(page, '去缴费').tap()
  await agree(page)
  await expect(page.getByText('支付时间')).toBeVisible()
  await expect.poll(() => calls(page, '/meterread/mobile/taskUser/pay')).toHaveLength(1)
  await expect.poll(() => calls(page, '/meterread/mobile/taskUser/sendPaySuccessSms')).toHaveLength(1)
})

test('who has paid elsewhere meanwhile is not told that his cash was booked', async ({ page }) => {
  await openScreen(page, 'MRPayDetail', account)
  await expect(button(page, '去缴费')).toBeVisible()
  const elsewhere = { userNo: '10017', payType: '0000', payMoney: '1' }
  // Goes straight to the server, past the page, which has loaded the debt before and knows nothing
  // of this payment.
  await page.request.post('/meterread/mobile/taskUser/pay', { form: elsewhere })
  await button(page, '去缴费').tap()
  await agree(page)
  await expect(page.getByText('该用户无需缴费')).toBeVisible()
  await expect(page.getByText('支付时间')).toBeVisible()
  // Read once the payment is on screen; polling for zero would pass before the app had done
  // anything.
  expect(await calls(page, '/meterread/mobile/taskUser/sendPaySuccessSms')).toHaveLength(0)
})

test('a customer who pays in the moment in which his code is closed has paid', async ({ page }) => {
  // First the plain case: closing a code that nobody paid ends without a payment. The same taps
  // below then meet a customer who pays at that moment, and must end as paid.
  await meetCustomer(page, 'nothing')
  await openScreen(page, 'MRPayDetail', account)
  await choose(page, '微信扫码支付')
  await button(page, '去缴费').tap()
  await button(page, '关闭').tap()
  await expect(page.getByText('缴费已关闭，请重试')).toBeVisible()

  await meetCustomer(page, 'payAtClose')
  await button(page, '去缴费').tap()
  await button(page, '关闭').tap()
  await expect(page.getByText('支付时间')).toBeVisible()
  await expect.poll(() => calls(page, '/meterread/mobile/taskUser/sendPaySuccessSms')).toHaveLength(1)
})

/** A customer pays in WeChat, and neither his order nor any of his bills says so yet. */
async function payUnseen(page: Page) {
  await happen(page, '抄表开关', { name: 'payTypeList', value: '["0101"]' })
  await openScreen(page, 'MRPayDetail', account)
  await expect(button(page, '去缴费')).toBeVisible()
  // The unpaid bill is fetched before the payment and served from then on, so the page keeps
  // reading that he owes.
  const bill = await page.request.post('/meterread/mobile/taskUser/payDetail', { form: { userNo: '10017' } })
  const body = await bill.text()
  await page.route('**/taskUser/payDetail', (route) => route.fulfill({ body }))
  // The order really reaches the server; just the code for WeChat is replaced by an empty JSON
  // object, which the stub below does not read.
  await page.route('**/taskUser/pay', async (route) => {
    const answer = await route.fetch()
    const json = await answer.json()
    json.result.payInfo.prepayCode = '{}'
    await route.fulfill({ response: answer, json })
  })
  // Reports success at once without a real payment. It lives in the loaded page, so a reload drops
  // it, while the routes above stay.
  await page.evaluate(() => {
    window.ulmic.wx = { chooseWXPay: ({ success }: { success: () => void }) => success() }
  })
  // With the state query failing once and the bill frozen, nothing confirms the payment, hence the
  // timeout message.
  await behave(page, { path: 'taskUser/getPayState', outcome: 'error', times: 1 })
  await button(page, '去缴费').tap()
  await expect(page.getByText('网络超时，请检查网络')).toBeVisible()
}

test('who has paid in WeChat is not asked again while his bill still says that he owes', async ({ page }) => {
  await payUnseen(page)
  await button(page, '去缴费').tap()
  await expect(page.getByText('缴费成功')).toBeVisible()
  await expect(button(page, '去缴费')).toBeHidden()
  await expect.poll(() => calls(page, '/meterread/mobile/taskUser/pay')).toHaveLength(1)
  await expect.poll(() => calls(page, '/meterread/mobile/taskUser/sendPaySuccessSms')).toHaveLength(1)
})

test('a customer pays a code during a visit although the phone has reloaded the app meanwhile', async ({
  page,
}) => {
  await meetCustomer(page, 'nothing')
  const visit = { collTaskId: 'CT1', collRecordId: 'C1', collParams: { collResult: '现场缴费' } }
  await openScreen(page, 'MRPayDetail', { ...account, isCollection: true, ...visit })
  await choose(page, '微信扫码支付')
  await button(page, '去缴费').tap()
  await expect(page.getByText('秒后自动关闭')).toBeVisible()
  // The code is open and unpaid at this moment. Its countdown must be back after the reload, and
  // the single pay request at the end shows that no new code was ordered.
  await page.reload()
  await expect(page.getByText('秒后自动关闭')).toBeVisible()
  await meetCustomer(page, 'pay')
  await expect(page.getByText('缴费成功')).toBeVisible()
  await expect.poll(() => calls(page, '/meterread/mobile/collTaskRecord/syncCollRecord')).toHaveLength(1)
  await expect.poll(() => calls(page, '/meterread/mobile/taskUser/pay')).toHaveLength(1)
})

test('a visit whose answer got lost is recorded once, also after a reload', async ({ page }) => {
  await openScreen(page, 'MRCollectionPlanList')
  await page.getByText('城东片区催收').tap()
  await page.getByText('(10017)').tap()
  await page.getByText('催收结果').tap()
  await page.getByText('承诺月底前缴费').tap()
  await page.getByText('确定', { exact: true }).filter({ visible: true }).tap()
  // The visit is stored, but its answer and the query that could confirm it both fail. After the
  // reload the second tap must find the stored visit, so syncCollRecord is still called once.
  await behave(page, { path: 'syncCollRecord', outcome: 'error', done: true, times: 1 })
  await behave(page, { path: 'queryCollRecordList', outcome: 'error', times: 1 })
  await button(page, '催 收').tap()
  await expect(page.getByText('网络超时，请检查网络')).toBeVisible()
  await page.reload()
  await expect(page.getByText('承诺月底前缴费')).toBeVisible()
  await button(page, '催 收').tap()
  await expect(page.getByText('催收成功')).toBeVisible()
  await expect.poll(() => calls(page, '/meterread/mobile/collTaskRecord/syncCollRecord')).toHaveLength(1)
})

test('a visit that is paid ends behind its form, whatever is tapped, and looks like a success', async ({
  page,
}) => {
  await openScreen(page, 'MRCollectionPlanList')
  await page.getByText('城东片区催收').tap()
  await page.getByText('(10017)').tap()
  await page.getByText('催收结果').tap()
  await page.getByText('现场缴费').tap()
  await page.getByText('确定', { exact: true }).filter({ visible: true }).tap()
  await button(page, '催 缴').tap()
  // The payment itself succeeds; the message to the customer fails, and its reason is joined to
  // the success text.
  await behave(page, { path: 'sendPaySuccessSms', outcome: 'fail', message: '余额不足' })
  await button(page, '去缴费').tap()
  await agree(page)
  await expect(page.getByText('缴费成功，短信发送失败：余额不足')).toBeVisible()
  // The way back must lead to the list and not into the form of the finished visit.
  await page.goBack()
  await expect(page.getByText('用户列表')).toBeVisible()
  await expect(page.getByText('(10017)')).toBeHidden()
  await expect.poll(() => calls(page, '/meterread/mobile/collTaskRecord/syncCollRecord')).toHaveLength(1)
})

test('a customer who has paid is not held by a code that the server neither closes nor knows', async ({
  page,
}) => {
  await meetCustomer(page, 'payAtClose')
  await behave(page, { path: 'taskUser/getPayState', outcome: 'fail' })
  await openScreen(page, 'MRPayDetail', account)
  await choose(page, '微信扫码支付')
  await button(page, '去缴费').tap()
  await button(page, '关闭').tap()
  await expect(page.getByText('支付时间')).toBeVisible()
  await expect.poll(() => calls(page, '/meterread/mobile/taskUser/sendPaySuccessSms')).toHaveLength(1)
})

test('what a customer has paid for one bill settles no other', async ({ page }) => {
  await payUnseen(page)
  await page.getByText('返回', { exact: true }).tap()
  await expect(button(page, '去缴费')).toBeHidden()
  // The account that is paid stands above its bill, whoever opened the list.
  const params = { ...account, taskId: '8009', userInfo: { userName: '顾南星', userNo: '10001' } }
  // The app has ended meanwhile.
  await openScreen(page, 'MRPayDetail', params)
  await expect(page.getByText('顾南星（10017）')).toBeVisible()
  await button(page, '去缴费').tap()
  // The first bill is reported as paid while the button for this one stays: the earlier payment
  // must not count here.
  await expect(page.getByText('另一账单缴费成功')).toBeVisible()
  await expect(button(page, '去缴费')).toBeVisible()
  // The arrays must match in length too, so there is one message and it belongs to the first bill.
  await expect
    .poll(() => calls(page, '/meterread/mobile/taskUser/sendPaySuccessSms'))
    .toMatchObject([{ taskId: '8001' }])
})

corrections({
  'the amount of a payment in cash': {
    async enter(page) {
      await happen(page, '抄表开关', { name: 'prePayFlag', value: 'true' })
      await openScreen(page, 'MRPayDetail', account)
      await expect(button(page, '去缴费')).toBeVisible()
    },
    async send(page) {
      await button(page, '去缴费').tap()
      await agree(page)
    },
    sending: 'taskUser/pay',
    asking: 'taskUser/payDetail',
    unknown: '网络超时，请检查网络',
    correct: (page) => button(page, '500').tap(),
    ends: (page) => expect(page.getByText('之后的修改未提交')).toBeVisible(),
  },
})
