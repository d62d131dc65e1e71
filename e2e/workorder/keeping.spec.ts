/*
 * Checks what the app keeps of unfinished input on a work order, and when it lets go of it. The
 * tests type something, end or disturb the app by a crash, a reload, the back key or a lost
 * answer, and open the same order again to see what is there. A draft has to survive until it is
 * sent, saved or given up, and has to be gone after that. Where the status of an order decides,
 * the test changes it on the server between two visits.
 */
import type { Page } from '@playwright/test'
import { behave, calls, expect, happen, openPicker, openScreen, test } from '../app'

/**
 * Takes the first box in the cells that contain the name. After a record is saved there may be
 * more of them further down, which this leaves alone.
 */
const text = (page: Page, name: string) =>
  page.locator('.tz-cell', { hasText: name }).getByRole('textbox').first()
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })

test('what was typed in an order and in a part of it outlives an app that ends without notice', async ({
  page,
  context,
}) => {
  await openScreen(page, 'WOTaskDetails', { id: '5002', active: 0 })
  await button(page, '开始计时').tap()
  await text(page, '处理说明').fill('更换表具一块')
  await button(page, '维修').tap()
  await text(page, '维修内容').fill('更换灶前阀')
  await button(page, '关闭').tap()
  await button(page, '维修').tap()
  await expect(text(page, '维修内容')).toHaveValue('更换灶前阀')
  // A crash gives the page no event in which to save, so what was typed must have been stored
  // before it. The pause leaves time for that.
  await page.waitForTimeout(2000)
  const crash = page.waitForEvent('crash')
  const shell = await context.newCDPSession(page)
  // Not awaited, because the page dies before it can answer. The rejection that follows is
  // expected and dropped; the crash event tells when to go on.
  shell.send('Page.crash').catch(() => {})
  await crash

  // A new page in the same context shares its storage, which is where the drafts have to come
  // from.
  const next = await context.newPage()
  await openScreen(next, 'WOTaskDetails', { id: '5002', active: 0 })
  await expect(text(next, '处理说明')).toHaveValue('更换表具一块')
  await button(next, '维修').tap()
  await expect(text(next, '维修内容')).toHaveValue('更换灶前阀')

  // Once it is among the records, it is no longer being typed.
  await next.locator('.tz-cell', { hasText: '维修部位' }).first().tap()
  const picker = next.locator('.tz-picker').filter({ visible: true })
  await picker.getByText('阀门', { exact: true }).tap()
  await picker.getByText('确定').tap()
  await button(next, '保 存').tap()
  await expect(next.getByText('维修1')).toBeVisible()
  // The reload rules out that the form is empty only because it was just cleared on the screen:
  // the record is stored, and the draft isn't.
  await next.reload()
  await button(next, '维修').tap()
  await expect(next.getByText('维修1')).toBeVisible()
  await expect(text(next, '维修内容')).toHaveValue('')
})

test('a dialog about an order comes back as it was left, until it is sent or given up', async ({ page }) => {
  const dialog = page.locator('.van-popup--top').filter({ visible: true })
  const open = async () => {
    await page.locator('.wo-item', { hasText: '10016' }).getByRole('button', { name: '更多' }).tap()
    await page.getByText('备注', { exact: true }).first().tap()
  }
  await openScreen(page, 'WOTasksList')
  await open()
  await text(page, '备注').fill('下午三点后上门')
  // The dialog is still open at this point, neither sent nor cancelled.
  await page.reload()
  await open()
  await expect(text(page, '备注')).toHaveValue('下午三点后上门')
  // The answer is an error and, unlike in the tests with done, nothing says the remark arrived. So
  // the text has to stay for another try.
  await behave(page, { path: 'order/remark', outcome: 'error', times: 1 })
  await dialog.getByRole('button', { name: '备注' }).tap()
  await expect(page.getByText('网络超时，请检查网络')).toBeVisible()
  await open()
  await expect(text(page, '备注')).toHaveValue('下午三点后上门')
  // Cancelling gives the text up, and the next opening starts empty.
  await dialog.getByRole('button', { name: '取 消' }).tap()
  await open()
  await expect(text(page, '备注')).toHaveValue('')
})

test('an order that was suspended without an answer has left the list', async ({ page }) => {
  await openScreen(page, 'WOTasksList')
  const card = page.locator('.wo-item', { hasText: '10016' })
  await card.getByRole('button', { name: '更多' }).tap()
  await page.getByText('挂起', { exact: true }).tap()
  await openPicker(page.locator('.tz-cell', { hasText: '挂起原因' }))
  await page.locator('.tz-picker').filter({ visible: true }).getByText('确定').tap()
  // The path lacks its first letter, so it fits whether that is written large or small.
  await behave(page, { path: 'uspend', outcome: 'error', done: true, times: 1 })
  await button(page, '挂起').tap()
  await expect(card).toBeHidden()
})

test('a departure whose answer got lost keeps its time', async ({ page }) => {
  await openScreen(page, 'WOTasksList')
  const more = page.locator('.wo-item', { hasText: '10015' }).getByRole('button', { name: '更多' })
  const setOut = async () => {
    await more.tap()
    await page.getByText('出发', { exact: true }).tap()
    await button(page, '确认').tap()
  }
  await expect(more).toBeVisible()
  // Arranged only after the list is on the screen. The loading of the list would otherwise use up
  // the single failure meant for the look that follows the departure.
  await behave(page, { path: 'updateOrder', outcome: 'error', done: true, times: 1 })
  await behave(page, { path: 'selectDetail', outcome: 'error', times: 1 })
  // The list doesn't learn of it either.
  await behave(page, { path: 'selectTaskList', outcome: 'error', times: 1 })
  await setOut()
  await expect(page.getByText('网络超时，请检查网络')).toBeVisible()
  await setOut()
  // Opened a third time: 出发 is no longer offered, so the second attempt has recognised the first
  // departure, and updateOrder is counted once.
  await more.tap()
  await expect(page.getByText('出发', { exact: true })).toHaveCount(0)
  await expect.poll(() => calls(page, '/workorder/mobile/order/updateOrder')).toHaveLength(1)
})

test('the phone’s back key closes a dialog, and not its order too, when the app was reloaded', async ({
  page,
}) => {
  await openScreen(page, 'WOTaskDetails', { id: '5002', active: 0 })
  await expect(button(page, '标记')).toBeVisible()
  await page.reload()
  // The second round is the proof for the first: if the back key had left the order as well, there
  // would be no 标记 to tap.
  for (const tag of ['养犬', '拒访']) {
    await button(page, '标记').tap()
    await expect(page.getByText(tag)).toBeVisible()
    await page.goBack()
    await expect(page.getByText(tag)).toBeHidden()
  }
})

test('marks that could not be loaded stay with their order, and each condition of a search is told', async ({
  page,
}) => {
  await behave(page, { path: 'markList', outcome: 'error' })
  await openScreen(page, 'WOTasksList')
  await page.locator('.wo-item').nth(4).scrollIntoViewIfNeeded()
  await page.locator('.wo-item', { hasText: '10110' }).getByRole('button', { name: '更多' }).tap()
  await page.getByText('标记', { exact: true }).first().tap()
  await page.locator('.van-popup--top').getByRole('button', { name: '标记' }).tap()
  await expect(page.getByText('标记成功')).toBeVisible()
  const [sent] = await calls(page, '/workorder/mobile/order/mobileRemark')
  // No mark was chosen and the list of marks never loaded. The codes 1 and 2 are those the order
  // had already, and they must not be wiped by the sending.
  expect(sent).toMatchObject({ markCodes: '1|2' })
  // The first question doesn't wait for a search form that comes late.
  const search = async () => (await calls(page, '/workorder/mobile/order/selectTaskList')).at(-1)
  // Conditions that were not filled in are sent as empty strings; a request that left them out
  // would not match.
  await expect.poll(search).toMatchObject({ status: '201', userName: '', startTime: '', endTime: '' })
})

test('an order that was taken back keeps what was entered for its return; one that has ended does not', async ({
  page,
}) => {
  // Keys that are whole numbers are walked in ascending order, so 5002 goes first although 5003 is
  // written first. They arrive as strings, which is what the screen is given.
  const orders = { 5003: '100', 5002: '300' }
  for (const [id, status] of Object.entries(orders)) {
    await openScreen(page, 'WOTaskDetails', { id, active: 0 })
    await button(page, '开始计时').tap()
    await text(page, '处理说明').fill('阀门已关')
    await page.getByText('返回').tap()
    // The list has to be back before the status changes, so that the change happens while the
    // order is not open.
    await expect(page.getByRole('heading', { name: '入户安检' })).toBeVisible()
    await happen(page, '调度员修改工单', { id, status })
  }
  await openScreen(page, 'WOTasksList')
  await expect(page.getByText('未完成(5)')).toBeVisible()
  // Each was asked for when it was opened, and is again before its draft may go.
  await expect.poll(async () => (await calls(page, '/workorder/mobile/order/selectDetail')).length).toBe(4)
  // Both get the same status again, so only the one in between can make the difference: 100 for
  // 5003 keeps the draft, 300 for 5002 drops it.
  for (const id of Object.keys(orders)) await happen(page, '调度员修改工单', { id, status: '201' })
  await openScreen(page, 'WOTaskDetails', { id: '5003', active: 0 })
  await expect(text(page, '处理说明')).toHaveValue('阀门已关')
  await openScreen(page, 'WOTaskDetails', { id: '5002', active: 0 })
  // Work that can be started anew shows that the running time went with the draft, not just the
  // text.
  await expect(button(page, '开始计时')).toBeVisible()
})

test('what was corrected of a meter is there again when the phone has reloaded the app', async ({ page }) => {
  await openScreen(page, 'WOTaskDetails', { id: '5003', active: 0 })
  await button(page, '用户信息').tap()
  await page.getByText('表具1').tap()
  // Looked up anew after the reload, so the same locator can be used to type and to check.
  const place = page.locator('.van-collapse-item').getByRole('textbox').last()
  await place.fill('厨房左侧')
  await page.reload()
  await button(page, '用户信息').tap()
  await expect(place).toHaveValue('厨房左侧')
})
