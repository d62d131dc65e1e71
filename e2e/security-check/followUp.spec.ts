/*
 * Covers the work that follows an inspection: rectifying dangers, turning them into work orders,
 * adding unknown customers and judging sampled inspections. The tests walk through the lists and
 * screens as an inspector would, then compare the messages shown with the requests that calls
 * recorded. Several make an answer fail once and try again, to see that one submission arrives and
 * not two. Switches of the tenant are set before the screen that depends on them is opened.
 */
import type { Page } from '@playwright/test'
import { behave, calls, expect, happen, login, openScreen, test } from '../app'
import { drafts } from './drafts'

test.use({ geolocation: { latitude: 30.28, longitude: 120 }, permissions: ['geolocation'] })

/**
 * Finds a card by a piece of its text. It serves for dangers and samplings too, such as 灶具连接管,
 * since their cards are articles as well.
 */
const customer = (page: Page, name: string) => page.locator('article').filter({ hasText: name })
/**
 * An exact name keeps a short one such as 是 from matching longer names that contain it.
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
/**
 * Looks inside the dialog only, so the same word elsewhere on the screen isn't tapped.
 */
const agree = (page: Page) => page.getByRole('dialog').getByText('确认', { exact: true }).tap()
/**
 * The body travels as a JSON string in reqJson and has to be parsed before its fields can be
 * compared.
 */
const sent = async (page: Page, path: string) =>
  (await calls(page, `/safecheck/mobile/${path}`)).map(({ reqJson }) => JSON.parse(reqJson))

test('dangers are put right, household by household', async ({ page }) => {
  await login(page)
  await page.getByText('整改', { exact: true }).tap()
  // Its next date is over: looking at it is no visit.
  await customer(page, '罗青禾').tap()
  await expect(page.getByText('未按照要求完成整改')).toBeVisible()
  await page.getByText('返回').tap()
  // The list has to be back first: on a screen that is still closing, the missing 已暂存 below would
  // prove nothing.
  await expect(customer(page, '罗青禾')).toBeVisible()
  await expect(page.getByText('已暂存')).toHaveCount(0)

  await customer(page, '顾南星').tap()
  // Submitting before the dangers are dealt with is refused with a message, and the household
  // stays open.
  await button(page, '提 交').tap()
  await expect(page.getByText('未完成所有整改项')).toBeVisible()
  await page.getByText('问题整改').tap()
  const states = page.getByRole('switch')
  // all() takes what is there at that moment and doesn't wait, so both switches must have appeared
  // before the loop.
  await expect(states).toHaveCount(2)
  for (const state of await states.all()) await state.tap()
  await button(page, '关闭').tap()
  await page.getByPlaceholder('请输入备注').fill('软管已更换')
  // No tap on 提 交 is needed here: going on to the next household, once agreed to, sends this one.
  await button(page, '下一户').tap()
  await agree(page)
  await expect(page.getByText('邵一帆')).toBeVisible()
  const [body] = await sent(page, 'problem/process')
  expect(body).toMatchObject({
    processState: '1',
    remark: '软管已更换',
    problemList: [{ finishState: 2 }, { finishState: 2 }],
  })

  // A remark alone, left by 返回, is enough to mark this household as kept, while the one already
  // sent is gone from the list.
  await page.getByPlaceholder('请输入备注').fill('下周再来')
  await page.getByText('返回').tap()
  await expect(customer(page, '邵一帆').getByText('已暂存')).toBeVisible()
  await expect(customer(page, '顾南星')).toHaveCount(0)
})

test('only a supervisor waits for the words of supervisions', async ({ page }) => {
  // Two failures are set up, so that one is left for the supervisor's screen even if the first
  // opening should use one.
  await behave(page, { path: 'rectificationEnumList', outcome: 'fail', message: '系统繁忙', times: 2 })
  await openScreen(page, 'SCRepair', { currentIndex: 0, taskRecordIdList: ['81003'] })
  await expect(page.getByText('问题整改')).toBeVisible()
  // The same record opened with isInspect now shows the failure of the list, where the first
  // opening reached 问题整改.
  await openScreen(page, 'SCRepair', { currentIndex: 0, taskRecordIdList: ['81003'], isInspect: true })
  await expect(page.getByText('督查字典初始化失败,系统繁忙').first()).toBeVisible()
})

test('a rectification whose answer got lost has arrived', async ({ page }) => {
  await openScreen(page, 'SCRepairList')
  await customer(page, '顾南星').tap()
  await page.getByText('问题整改').tap()
  for (const state of await page.getByRole('switch').all()) await state.tap()
  await button(page, '关闭').tap()
  await page.getByPlaceholder('请输入备注').fill('软管已更换')
  // Nobody answers any more, so the inspector has to try again.
  await behave(page, { path: 'problem/process', outcome: 'silent', done: true, times: 1 })
  // With the detail request failing as well, the first try ends in the timeout message, and the
  // second one has to clear up what happened.
  await behave(page, { path: 'problem/detail', outcome: 'error', times: 1 })
  // Writing to the device takes its time, so the draft is awaited before the submission starts.
  await expect.poll(() => drafts(page, 'RepairCacheModel')).toBe(1)
  await button(page, '提 交').tap()
  await expect(page.getByText('整改记录提交超时')).toBeVisible()
  await button(page, '提 交').tap()
  await expect(page.getByText('提交成功')).toBeVisible()
  await expect(customer(page, '邵一帆')).toBeVisible()
  await expect(customer(page, '顾南星')).toHaveCount(0)
  const execTime = expect.stringMatching(/^\d{4}-/)
  // An array in toMatchObject must have the same length, so this checks two things: one request
  // was sent, and its execTime starts with a year, as in 2026-.
  await expect.poll(() => sent(page, 'problem/process')).toMatchObject([{ execTime }])
})

test('so it has where the tenant allows no drafts, however late the second try', async ({ page }) => {
  // With the flag at false there is no draft to lean on, and the second try must still be
  // recognised as the same rectification.
  await happen(page, '安检开关', { name: 'dataTemporaryFlag', value: 'false' })
  await openScreen(page, 'SCRepairList')
  await customer(page, '顾南星').tap()
  await page.getByText('问题整改').tap()
  for (const state of await page.getByRole('switch').all()) await state.tap()
  await button(page, '关闭').tap()
  await behave(page, { path: 'problem/process', outcome: 'error', done: true, times: 1 })
  await behave(page, { path: 'problem/detail', outcome: 'error', times: 1 })
  await button(page, '提 交').tap()
  await expect(page.getByText('整改记录提交超时')).toBeVisible()
  // A pause of 1.5 seconds puts the two tries into different seconds, so they can't be taken for
  // one just because their times agree.
  await page.waitForTimeout(1500)
  await button(page, '提 交').tap()
  await expect(page.getByText('提交成功')).toBeVisible()
  await expect.poll(() => sent(page, 'problem/process')).toHaveLength(1)
})

test('who never logs out works by what the tenant has changed since', async ({ page }) => {
  await login(page)
  // The first start has to be through before the switch changes, or the app might read the new
  // value at once.
  await expect(page.getByRole('button', { name: '安检任务' })).toBeEnabled()
  await happen(page, '安检开关', { name: 'handlePhotoNumConfig', value: '{"onOff":true}' })
  // The wait is set up before the page loads, since a response that came earlier would be missed.
  // It is awaited before the household is opened, so that the renewed flags are there.
  const renewed = page.waitForResponse(/getTenantFlag/)
  await page.goto('/')
  await renewed
  await page.getByText('整改', { exact: true }).tap()
  await customer(page, '顾南星').tap()
  await page.getByText('问题整改').tap()
  for (const state of await page.getByRole('switch').all()) await state.tap()
  await button(page, '关闭').tap()
  await button(page, '提 交').tap()
  // The dangers are marked as finished, yet the changed switch now asks for photos before anything
  // is sent.
  await expect(page.getByText('请录入整改拍照')).toBeVisible()
})

test('a danger becomes a work order once', async ({ page }) => {
  await openScreen(page, 'SCHiddenDangerList')
  await customer(page, '罗青禾').tap()
  await button(page, '转单').tap()
  await customer(page, '灶具连接管').tap()
  await button(page, '转派').tap()
  await expect(page.getByText('维修一班')).toBeVisible()
  // Confirming without a type is refused, which shows that the type isn't filled in silently.
  await button(page, '确定').tap()
  await expect(page.getByText('请选择类型')).toBeVisible()
  await page.getByText('工单类型').tap()
  // Only the visible picker is meant, as others may wait hidden in the page. It is confirmed as it
  // opens, which gives 维修,上门 and the thirdTypeId 1-1 expected below.
  await page.locator('.tz-picker').filter({ visible: true }).getByText('确定', { exact: true }).tap()
  await expect(page.getByText('维修,上门')).toBeVisible()
  await button(page, '确定').first().tap()
  await agree(page)
  await expect(page.getByText('转单成功')).toBeVisible()
  await expect
    .poll(() => sent(page, 'hiddenDanger/turnDanger'))
    .toMatchObject([{ handlerGroupId: 'G1', thirdTypeId: '1-1', problemList: [{ objectId: '1101' }] }])
})

test('a customer whom nobody knows is added with the code of his meter', async ({ page }) => {
  await openScreen(page, 'SCNoPlanUserList')
  await button(page, '搜索').tap()
  // The name carries markup on purpose: it must come back below as the very same characters.
  await page.getByLabel('用户名').fill('<b>新客户</b>')
  // The search form has a button of the same name as the one that opened it; the last one is the
  // form's.
  await button(page, '搜索').last().tap()
  await expect(page.getByText('未找到该户，是否新增')).toBeVisible()
  await agree(page)
  await page.getByLabel('表钢号').fill('QC2099')
  // The camera has pushed the app out of the phone's memory.
  await page.reload()
  // Both must survive the reload: the code typed in this form and the name brought along from the
  // search.
  await expect(page.getByLabel('表钢号')).toHaveValue('QC2099')
  await expect(page.getByLabel('用户名')).toHaveValue('<b>新客户</b>')
  await button(page, '提交').tap()
  await expect(page.getByText('请检查必填信息')).toBeVisible()
})

test('a tap beside the menu of a customer starts no inspection', async ({ page }) => {
  await openScreen(page, 'SCNoPlanUserList')
  await button(page, '搜索').tap()
  await expect(page.getByLabel('地址')).toBeVisible()
  // Going back closes the search form and not the screen, so the same button can open it again.
  await page.goBack()
  await expect(page.getByLabel('地址')).toBeHidden()

  await button(page, '搜索').tap()
  await page.getByLabel('地址').fill('苑')
  await button(page, '搜索').last().tap()
  await button(page, '更多').first().tap()
  await expect(page.getByText('查看', { exact: true })).toBeVisible()
  // The heading belongs to a customer's card, so this tap could start an inspection; it may do no
  // more than close the menu.
  await page.locator('article h2').first().tap()
  await expect(page.getByText('查看', { exact: true })).toBeHidden()
  expect(await calls(page, '/safecheck/mobile/scatter/bulidPlanTaskRecord')).toEqual([])
})

test('a sampled inspection gets its result, which is then to be confirmed', async ({ page }) => {
  await openScreen(page, 'SCSamplingList')
  await customer(page, '明湖苑安检质量抽检').tap()
  await customer(page, '沈砚秋').tap()
  await page.getByText('抽检结果', { exact: true }).tap()
  // The picker's own preselection is accepted, so the result is whatever it offers first.
  await page.getByText('确定', { exact: true }).tap()
  await page.getByLabel('抽检备注').fill('照片清楚')
  await button(page, '提 交').tap()
  await expect(page.getByText('提交成功！')).toBeVisible()
  await expect(customer(page, '罗青禾')).toBeVisible()
  await expect(customer(page, '沈砚秋')).toHaveCount(0)
  // The sampled household leaves the open ones and turns up under the executed ones.
  await page.getByRole('tab', { name: '已执行' }).tap()
  await expect(customer(page, '沈砚秋')).toBeVisible()
})

test('a danger is put right in the cellar and sent from the street', async ({ page }) => {
  await login(page)
  await page.getByText('一键下载', { exact: true }).tap()
  await page.getByRole('tab', { name: '整改' }).tap()
  await button(page, '一键下载').tap()
  await expect(page.getByText('已下载')).toBeVisible()
  await page.goBack()
  // The app is switched to offline by hand while the network still works, and only then is the
  // network cut.
  await page.getByText('在线', { exact: true }).tap()
  await page.context().setOffline(true)

  await page.getByText('整改', { exact: true }).tap()
  await customer(page, '顾南星').tap()
  await page.getByText('问题整改').tap()
  for (const state of await page.getByRole('switch').all()) await state.tap()
  await button(page, '关闭').tap()
  await expect(button(page, '提 交')).toBeDisabled()
  await page.getByRole('button', { name: '用户信息' }).tap()
  await page.locator('.sc-folds .van-collapse-item').first().tap()
  await expect(page.locator('.sc-folds').getByText('IC卡金额表')).toBeVisible()
  // The number is saved twice on purpose: of the two, only 20260002 may reach the server at the
  // end.
  for (const meterNo of ['20260001', '20260002']) {
    await page.locator('.sc-folds input').fill(meterNo)
    await page.locator('.sc-folds').getByRole('button', { name: '保 存' }).tap()
    await expect(page.getByText('保存成功')).toBeVisible()
    // The message of the first save must be gone, or the second round would take it for its own.
    await expect(page.getByText('保存成功')).toBeHidden()
  }
  await page.goBack()
  // Without a network nobody is asked on the way to the next household.
  await button(page, '下一户').tap()
  await expect(page.getByText('邵一帆')).toBeVisible()
  await page.goBack()
  await expect(customer(page, '顾南星').getByText('已暂存')).toBeVisible()
  // One kept household and not two: 邵一帆 was opened on the way and nothing was entered there.
  await expect(page.getByText('已暂存')).toHaveCount(1)
  await page.goBack()

  // The network returns before the app is switched back, the reverse of the order above.
  await page.context().setOffline(false)
  await page.getByText('离线', { exact: true }).tap()
  await page.getByText('一键提交', { exact: true }).tap()
  await button(page, '一键提交').tap()
  await button(page, '是').tap()
  await expect(page.locator('.van-toast').getByText('提交成功')).toBeVisible()
  await expect
    .poll(() => sent(page, 'problem/process'))
    .toMatchObject([{ taskRecordId: '81003', problemList: [{ finishState: 2 }, { finishState: 2 }] }])
  // One correction is expected, although two were saved.
  await expect.poll(() => calls(page, '/safecheck/mobile/editMeter')).toMatchObject([{ meterNo: '20260002' }])
})
