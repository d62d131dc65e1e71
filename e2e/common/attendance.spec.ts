/*
 * Walks through clocking in and out, applying for leave and overtime, approving, and the
 * statistics of a month. Most journeys start at the user's own tab, and the servers' list of calls
 * shows whether something arrived once, twice or not at all. In between, behave makes single paths
 * slow, failing or expired, to check that the screen and the servers still agree afterwards. At
 * the end a table of steps for a clock-in is handed to corrections.
 */
import type { Page } from '@playwright/test'
import { behave, calls, engineer, enter, expect, login, test } from '../app'
import { corrections } from '../corrections'

// Holds for all tests here; the one without a position takes the permission back itself.
test.use({ geolocation: { latitude: 31.23, longitude: 121.47 }, permissions: ['geolocation'] })

const picture = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
  'base64',
)

/**
 * Needs the tabs in sight, so a test that is on another screen goes back first.
 */
async function open(page: Page, entry: '考勤管理' | '审批') {
  await page.getByRole('tab', { name: '我的' }).tap()
  await page.getByText(entry, { exact: true }).tap()
}

const back = (page: Page) => page.getByText('返回').tap()

/**
 * The entries come oldest first, each with its content as JSON text inside the parameters.
 */
const signs = async (page: Page) =>
  (await calls(page, '/tolvar/user/sign')).map(({ reqJson }) => JSON.parse(reqJson))

/** With the place and the records of the day. */
async function openClock(page: Page) {
  // Both waits matter before a tap on the clock: without a position it is put off, and without the
  // records of the day it sends nothing.
  await open(page, '考勤管理')
  await expect(page.getByText('已定位')).toBeVisible()
  await expect(page.getByText('加载中')).toHaveCount(0)
}

test('clocking in with a photo, and out though the records of the day did not come', async ({ page }) => {
  await login(page)
  await open(page, '考勤管理')
  const clockOn = page.getByRole('button', { name: '打卡' })
  await page.getByPlaceholder('说明内容').fill('直接到现场')
  await page.locator('input[type=file]').setInputFiles({
    name: 'gate.png',
    mimeType: 'image/png',
    buffer: picture,
  })
  await expect(page.getByAltText('照片', { exact: true })).toBeVisible()
  // The delay keeps the first call on its way while the second tap arrives, so the double tap is a
  // real trial.
  await behave(page, { path: '/user/sign', delay: 300 })
  await clockOn.dblclick()
  await expect(page.getByText('打卡成功！')).toBeVisible()
  await expect(page.getByText('直接到现场')).toBeVisible()
  await expect(page.getByPlaceholder('说明内容')).toHaveValue('')
  // An expected list of one entry also fails on two, which shows that the double tap clocked in
  // once.
  await expect
    .poll(() => signs(page))
    .toMatchObject([
      {
        signType: 1,
        remark: '直接到现场',
        lat: 31.23,
        photoList: [{ photoUrl: expect.stringContaining('/') }],
      },
    ])

  await back(page)
  await behave(page, { path: 'currentSignInfo', outcome: 'fail', message: '记录查询失败' })
  await open(page, '考勤管理')
  await page.getByPlaceholder('说明内容').fill('收工')
  await expect(page.getByText('已定位')).toBeVisible()
  await clockOn.tap()
  await expect(page.getByText('记录查询失败')).toBeVisible()
  // Still only the clock-in from before: the tap with failed records must not reach the server.
  await expect.poll(() => signs(page)).toHaveLength(1)

  await behave(page)
  await clockOn.tap()
  await expect(page.getByText('打卡成功！')).toBeVisible()
  // Now the same tap goes out as type 2, after type 1 in the morning's place, and with the remark
  // that outlived the failure.
  expect((await signs(page))[1]).toMatchObject({ signType: 2, remark: '收工' })
})

test('a clock-in without a position succeeds once there is one', async ({ page, context }) => {
  // Has to come before the screen is opened, which looks for the position by itself.
  await context.clearPermissions()
  await login(page)
  await open(page, '考勤管理')
  const clockOn = page.getByRole('button', { name: '打卡' })
  await expect(page.getByText('地址获取异常')).toBeVisible()
  await context.grantPermissions(['geolocation'])
  // This tap only makes the app look for the position again; the clock-in takes a second one, once
  // the place is found.
  await clockOn.tap()
  await expect(page.getByText('地址获取异常,请稍后尝试')).toBeVisible()
  await expect(page.getByText('已定位')).toBeVisible()
  await clockOn.tap()
  await expect(page.getByText('打卡成功！')).toBeVisible()
})

test('a leave that one user applies for is agreed to by another', async ({ page }) => {
  await login(page)
  await open(page, '考勤管理')
  await page.getByRole('tab', { name: '请假' }).tap()
  const popup = page.locator('.van-popup:visible')
  const submit = page.getByRole('button', { name: '提 交' })
  await submit.tap()
  await expect(page.getByText('请选择请假类型')).toBeVisible()
  await page.getByText('请假类型', { exact: true }).tap()
  await popup.getByText('病假').tap()
  await popup.getByText('确定').tap()
  // The locator means whichever popup is visible, so the old one must be gone before the next
  // opens.
  await expect(popup).toHaveCount(0)
  // With the type chosen, the next obstacle shows: start and end are the same until one of them is
  // changed.
  await submit.tap()
  await expect(page.getByText('开始与结束时间不能相同')).toBeVisible()
  await page.getByText('结束时间', { exact: true }).tap()
  // The fourth wheel holds the hours. Start and end were equal, so moving the end to 02 and
  // getting 2.00 hours means that the start stands at 00.
  const hours = popup.locator('.tz-wheel').nth(3)
  await hours.getByText('02').tap()
  await popup.getByText('确定').tap()
  await expect(page.getByLabel('时长（小时）')).toHaveValue('2.00')
  await page.getByLabel('请假原因').fill('复诊')
  await page.getByRole('button', { name: '添加审批人' }).tap()
  await popup.getByText('周雨桐').tap()
  await popup.getByText('确定').tap()
  await submit.tap()
  await expect(page.getByText('提交成功')).toBeVisible()
  await expect(page.getByLabel('请假原因')).toHaveValue('')
  // The chosen approver is cleared along with the reason, so the next application starts empty.
  await expect(page.getByText('周雨桐')).toBeHidden()
  const [{ reqJson }] = await calls(page, '/tolvar/user/apply')
  expect(JSON.parse(reqJson)).toMatchObject({
    applyType: 1,
    applySubType: 2,
    hours: '2.00',
    auditUserId: '8002',
  })

  await back(page)
  await page.getByText('设置').tap()
  await page.getByRole('button', { name: '退出登录' }).tap()
  await page.getByText('确认退出').tap()
  await enter(page, engineer)
  await page.getByRole('button', { name: '取消' }).tap()
  await open(page, '审批')
  await page.getByRole('tab', { name: '我审批的' }).tap()
  const request = page.locator('article').first()
  await expect(request).toContainText('林小舟的请假申请')
  await request.getByRole('button', { name: '同意' }).dblclick()
  await expect(request.getByText('已同意')).toBeVisible()
  // Two quick taps on the button must count as one decision.
  await expect.poll(() => calls(page, '/tolvar/user/apply/audit')).toHaveLength(1)
  await request.getByText('申请人').tap()
  await expect(page.getByText('复诊')).toBeVisible()
  await expect(page.getByText('已通过')).toBeVisible()
})

test('a month that could not be had is asked for again', async ({ page }) => {
  await login(page)
  await open(page, '考勤管理')
  // Set before the tab is opened, so that the first request for the current month is the one that
  // fails.
  await behave(page, { path: 'signMonthAnalyze', outcome: 'error' })
  await page.getByRole('tab', { name: '统计' }).tap()
  await expect(page.getByText('加载失败，点击重试')).toBeVisible()
  await behave(page)
  await page.getByRole('button', { name: '上个月' }).tap()
  await expect(page.locator('.allDay').first()).toBeVisible()
  await page.locator('.allDay').first().tap()
  await expect(page.getByText(/打卡2次，工时共计[\d.]+小时(加班|$)/)).toBeVisible()
  await page.getByRole('button', { name: '下个月' }).tap()
  const asked = async () =>
    (await calls(page, '/tolvar/user/sign/signMonthAnalyze')).map(({ month }) => month)
  await expect.poll(asked).toHaveLength(3)
  // The calls are the current month, which failed, the month before, and the current one again.
  // The middle one is left out, and the other two must name the same month.
  const [failed, , again] = await asked()
  expect(again).toBe(failed)
})

test('what was typed is there again after an expired login', async ({ page }) => {
  await login(page)
  await open(page, '考勤管理')
  await page.getByRole('tab', { name: '出差' }).tap()
  await page.getByLabel('出差原因').fill('支援青禾镇巡检')
  // Leaves a draft on one tab and starts another on the next, so both have to survive the login.
  await page.getByRole('tab', { name: '打卡' }).tap()
  await page.getByPlaceholder('说明内容').fill('门岗集合')
  await expect(page.getByText('已定位')).toBeVisible()
  await behave(page, { path: '/user/sign', outcome: 'expired' })
  await page.getByRole('button', { name: '打卡' }).tap()
  await expect(page.getByRole('tab', { name: '账号登录' })).toBeVisible()

  await behave(page)
  await enter(page)
  await expect(page.getByPlaceholder('说明内容')).toHaveValue('门岗集合')
  await page.getByRole('tab', { name: '出差' }).tap()
  await expect(page.getByLabel('出差原因')).toHaveValue('支援青禾镇巡检')
  await page.reload()
  // Found without a tap on its tab, so the reload keeps the chosen tab as well as the text.
  await expect(page.getByLabel('出差原因')).toHaveValue('支援青禾镇巡检')
})

test('a clock-in and an application whose answers got lost have arrived once', async ({ page }) => {
  await login(page)
  await openClock(page)
  // The clock-in takes effect although its answer is an error, so the app must end with one record
  // and not two.
  await behave(page, { path: '/user/sign', outcome: 'error', done: true, times: 1 })
  await page.getByRole('button', { name: '打卡' }).tap()
  await expect(page.getByText('打卡成功！')).toBeVisible()
  await expect.poll(() => signs(page)).toMatchObject([{ signType: 1 }])

  await page.getByRole('tab', { name: '加班' }).tap()
  const popup = page.locator('.van-popup:visible')
  // From top to bottom: the end goes along with a start that passes it.
  for (const [field, hour] of [
    ['开始时间', '02'],
    ['结束时间', '04'],
  ]) {
    await page.getByText(field, { exact: true }).tap()
    await popup.locator('.tz-wheel').nth(3).getByText(hour).tap()
    await popup.getByText('确定').tap()
    await expect(popup).toHaveCount(0)
  }
  // From 02 to 04 gives 2.00 hours.
  await expect(page.getByLabel('时长（小时）')).toHaveValue('2.00')
  await behave(page, { path: '/user/apply', outcome: 'error', done: true, skip: 1, times: 1 })
  await page.getByRole('button', { name: '提 交' }).tap()
  await expect(page.getByText('提交成功')).toBeVisible()
  await expect.poll(() => calls(page, '/tolvar/user/apply')).toHaveLength(1)
})

test('a decision whose answer got lost is shown as it is, and an application as far as it is known', async ({
  page,
}) => {
  await login(page, engineer)
  await open(page, '审批')
  await page.getByRole('tab', { name: '我审批的' }).tap()
  const request = page.locator('article').first()
  await behave(page, { path: 'apply/audit', outcome: 'error', done: true, times: 1 })
  await request.getByRole('button', { name: '拒绝' }).tap()
  await expect(request.getByText('已拒绝')).toBeVisible()
  // Once the decision is known, no button may offer to decide again.
  await expect(request.getByRole('button')).toHaveCount(0)

  await behave(page, { path: 'apply/detail', outcome: 'fail' })
  await request.getByText('申请人').tap()
  await expect(page.getByText('加载失败，点击重试')).toBeVisible()
  // Who applied is shown although the details failed, next to the offer to load them again.
  await expect(page.getByText('林小舟 发起申请')).toBeVisible()
})

corrections({
  'a clock-in': {
    // The remark typed here is the one that must turn up in the record; the later one from correct
    // must stay in the field, unsent.
    enter: async (page) => {
      await login(page)
      await openClock(page)
      await page.getByPlaceholder('说明内容').fill('门岗集合')
    },
    send: (page) => page.getByRole('button', { name: '打卡' }).tap(),
    sending: '/user/sign',
    asking: 'currentSignInfo',
    unknown: '网络超时',
    correct: (page) => page.getByPlaceholder('说明内容').fill('北门集合'),
    ends: async (page) => {
      await expect(page.getByText('之后的修改未提交')).toBeVisible()
      await page.getByRole('button', { name: '确认' }).tap()
      await expect(page.getByText('门岗集合')).toBeVisible()
      await expect(page.getByPlaceholder('说明内容')).toHaveValue('北门集合')
      // One clock-in, with the first remark: the correction must not send a second.
      await expect.poll(() => signs(page)).toHaveLength(1)
    },
  },
})
