/*
 * Drives the screens for gas devices: the device list with its filters, the alarm list, a single
 * device and the map. Most tests reach their screen through the menu helper, act on it, and then
 * read the recorded server calls to check which filter, page or time range was really asked for.
 * Lists load as they are scrolled, so the row helpers wait for each load before they go on.
 * Polling is used where a request may still be on its way when the screen has already changed.
 */
import type { Page } from '@playwright/test'
import { TOWN } from '../../simulator/place'
import { behave, calls, choose, expect, login, test } from '../app'

const SERVER = '/third/datasource/'

/**
 * Takes only the last part of the path: getIotDeviceList becomes
 * /third/datasource/getIotDeviceList.
 */
const asked = (page: Page, call: string) => calls(page, `${SERVER}${call}`)

async function open(page: Page, menu: string) {
  await login(page)
  await page.getByText(menu, { exact: true }).tap()
}

const rows = (page: Page) => page.getByRole('article')

/**
 * Scrolls to the last row until at least count rows are there. From 10 rows, a count of 20 takes
 * one turn if ten more arrive. If the list ends too early, the wait for a changed count times out
 * and fails the test, so the loop cannot run for ever.
 */
async function loadRows(page: Page, count: number) {
  await expect(rows(page).first()).toBeVisible()
  for (let held = await rows(page).count(); held < count; held = await rows(page).count()) {
    await rows(page).last().scrollIntoViewIfNeeded()
    // A second scroll before the rows are there could ask for one page more.
    await expect(rows(page)).not.toHaveCount(held)
  }
}

const openSearch = (page: Page) => page.locator('.tz-navigation').getByRole('button', { name: '搜索' }).tap()

/**
 * The navigation bar and the panel both have a button named 搜索, hence the search inside the panel.
 * Waiting until it is hidden makes sure the panel has closed before the rows are looked at.
 */
async function search(page: Page) {
  const button = page.locator('.tz-palette').getByRole('button', { name: '搜索' })
  await button.tap()
  await expect(button).toBeHidden()
}

test('devices are filtered by tile and panel', async ({ page }) => {
  await open(page, '设备列表')
  await expect(rows(page)).toHaveCount(10)
  await expect(page.getByRole('button', { name: '正常 22' })).toBeVisible()

  await page.getByRole('button', { name: '告警 10' }).tap()
  await expect(rows(page).first()).toContainText('压力超限')
  await openSearch(page)
  await choose(page, '告警类型', '泄漏浓度超标')
  await page.getByLabel('地址').fill('青石巷')
  await search(page)
  await expect(rows(page)).toHaveCount(1)
  // The tile gives the running state, the panel the alarm type and address, and all of them must
  // arrive in one request together with the paging. Fields not named here are ignored by the
  // comparison.
  expect((await asked(page, 'getIotDeviceList')).pop()).toMatchObject({
    orgCode: '1001',
    runningState: 'alarm',
    alarmType: '2',
    address: '青石巷',
    current: '1',
    size: '10',
  })

  await openSearch(page)
  // Text typed before a cancel must not stick: 城东 is dropped, and the reopened panel shows 青石巷,
  // the address last searched for.
  await page.getByLabel('地址').fill('城东')
  await page.locator('.tz-palette').getByRole('button', { name: '取 消' }).tap()
  await expect(page.locator('.tz-palette')).toBeHidden()
  await openSearch(page)
  await expect(page.getByLabel('地址')).toHaveValue('青石巷')
  // The alarm type belongs to the alarm state only. After the change to 故障 its field has to
  // vanish, and the value chosen earlier must not be sent along unseen, while the address stays.
  await choose(page, '运行状态', '故障')
  await expect(page.locator('.tz-cell', { hasText: '告警类型' })).toHaveCount(0)
  await search(page)
  // Read anew at each poll, since the last recorded call is still the former search until the new
  // one has been sent.
  const lastAsked = async () => (await asked(page, 'getIotDeviceList')).pop()
  await expect.poll(lastAsked).toMatchObject({ runningState: 'fault', address: '青石巷' })
  expect(await lastAsked()).not.toHaveProperty('alarmType')
  // The counts don't depend on any of this.
  await expect.poll(() => asked(page, 'getIotRunningStateCount')).toHaveLength(1)
})

test('a list is found again as it was left, and goes on behind its rows', async ({ page }) => {
  await open(page, '设备列表')
  await loadRows(page, 20)
  // A locator is resolved at each use, so after going back it means the sixteenth row of the
  // restored list. That row lies in the second page of ten and can only be in view if more than
  // the first page came back.
  const device = rows(page).nth(15)
  await device.scrollIntoViewIfNeeded()
  await device.tap()
  await expect(rows(page)).toHaveCount(0)
  await page.goBack()
  await expect(rows(page)).toHaveCount(20)
  await expect(device).toBeInViewport()
  await loadRows(page, 30)
  // Two pages of ten are loaded first. Coming back restores them with a single request for 20
  // rows, and scrolling then goes on with page 3 of ten, which is rows 21 to 30. A repeated 2/10
  // here would mean rows shown twice.
  const pages = (await asked(page, 'getIotDeviceList')).map(({ current, size }) => `${current}/${size}`)
  expect(pages).toEqual(['1/10', '2/10', '1/20', '3/10'])
})

test('a filter that could not be set up can be asked for again', async ({ page }) => {
  await login(page)
  // Fails one request only, so the tap on the retry text gets a proper answer.
  await behave(page, { path: 'getIotFirstCategory', outcome: 'fail', message: '服务维护中', times: 1 })
  await page.getByText('设备列表').tap()
  await expect(page.getByText('查询条件初始化失败，服务维护中')).toBeVisible()
  await expect(page.getByRole('button', { name: '搜索' })).toHaveCount(0)
  // Without its filter the list must not be asked for at all, not even unfiltered.
  expect(await asked(page, 'getIotDeviceList')).toHaveLength(0)
  await page.getByText('加载失败，点击重试').tap()
  await expect(rows(page)).toHaveCount(10)
})

test('past alarms tell whether they are over; the list comes back from a device', async ({ page }) => {
  await open(page, '告警设备')
  await expect(rows(page).first()).toBeVisible()
  await expect(page.getByText('已恢复')).toHaveCount(0)
  // The slow answer is still on its way while the tabs are switched away and back, so the past
  // alarms must appear even though their tab was left in between.
  await behave(page, { path: 'getIotBoardAlarmList', delay: 600, times: 1 })
  await page.getByRole('tab', { name: '历史告警' }).tap()
  await page.getByRole('tab', { name: '当前告警' }).tap()
  await page.getByRole('tab', { name: '历史告警' }).tap()
  await expect(page.getByText('已恢复').first()).toBeVisible()
  await loadRows(page, 20)
  await expect(page.getByText('未恢复').first()).toBeVisible()

  // The fifteenth row is beyond the first ten, so finding it in view again needs the tab, the
  // loaded rows and the scroll position to be restored.
  const more = rows(page).nth(14).getByRole('button', { name: '更多' })
  await more.tap()
  await expect(rows(page)).toHaveCount(0)
  await page.goBack()
  await expect(page.getByRole('tab', { name: '历史告警' })).toHaveAttribute('aria-selected', 'true')
  await expect(more).toBeInViewport()
  // A third page may have come on the way to the row.
  await expect
    .poll(async () => (await asked(page, 'getIotBoardAlarmList')).pop())
    .toMatchObject({ current: '1', size: expect.stringMatching(/^[23]0$/), alarmSeq: '1' })
})

test('a device shows its readings, their course over a chosen time, and its own alarms', async ({ page }) => {
  // The default range depends on today, so the clock is fixed before the screens open. At 15:00 on
  // 8 May the first request runs from 2027-05-01 to 2027-05-08, both at midnight.
  await page.clock.setFixedTime('2027-05-08T15:00:00+08:00')
  await open(page, '设备列表')
  await rows(page).nth(2).tap()
  const reading = (name: string) => page.locator('dl > div', { hasText: name }).locator('dd')
  await expect(reading('当日泄漏次数')).toHaveText('0次')
  await expect(reading('阀门状态')).toHaveText('开启')
  await expect(reading('信号强度')).toHaveText('-')
  await expect(page.locator('canvas')).toBeVisible()

  const range = page.getByRole('button', { name: '至' })
  await range.tap()
  const sheet = page.locator('.van-popup', { hasText: '自定义时间' })
  // Choosing April and cancelling changes the start on the button to 2027-04-01 but asks for no
  // data. The second request goes out only after the sheet is opened again and confirmed.
  await sheet.getByText('04', { exact: true }).first().tap()
  await sheet.getByRole('button', { name: '取消' }).tap()
  await expect(range).toContainText('2027-04-01 00:00:00')
  await expect.poll(() => asked(page, 'getIotBoardDataTable')).toHaveLength(1)
  await range.tap()
  await sheet.getByRole('button', { name: '确认' }).tap()
  // Both requests have to be recorded before they are compared, because a list only matches one of
  // the same length.
  await expect.poll(() => asked(page, 'getIotBoardDataTable')).toHaveLength(2)
  await expect
    .poll(() => asked(page, 'getIotBoardDataTable'))
    .toMatchObject([
      { startTime: '2027-05-01 00:00:00', endTime: '2027-05-08 00:00:00', iotDeviceId: 'IOT-7003' },
      { startTime: '2027-04-01 00:00:00', endTime: '2027-05-08 00:00:00' },
    ])

  await page.getByRole('tab', { name: '告警记录' }).tap()
  // The alarms of the device itself come as plain rows without buttons, unlike the rows of the
  // alarm list, which have 更多 and 地图.
  await expect(rows(page)).toHaveCount(3)
  await expect(rows(page).getByRole('button')).toHaveCount(0)
})

/** Moves the map by a finger's width. */
async function drag(page: Page) {
  // Presses at 40/500 and lets go at 60/540, 20 pixels to the right and 40 down. The steps send
  // moves in between, so the map sees a drag and not one jump.
  await page.mouse.move(40, 500)
  await page.mouse.down()
  await page.mouse.move(60, 540, { steps: 4 })
  await page.mouse.up()
}

test('the map loads the devices in sight, but nothing while one of them is looked at', async ({ page }) => {
  await open(page, '设备列表')
  await expect(rows(page)).toHaveCount(10)
  await page.getByRole('button', { name: '地图' }).first().tap()
  const pins = page.locator('.sim-marker')
  await expect(pins.first()).toBeVisible()
  const loads = () => asked(page, 'getIotDeviceGisTag')
  await expect.poll(loads).toHaveLength(1)
  // The first load carries no address, since none was searched for.
  expect((await loads())[0]).not.toHaveProperty('address')

  await pins.first().tap()
  const details = page.getByRole('button', { name: '查看详情' })
  await expect(details).toBeVisible()
  await expect(page.getByText('当日泄漏次数：0次')).toBeVisible()
  // With the details of a device open, neither this drag nor closing them may load again. The next
  // drag, with nothing open, brings the count to two.
  await drag(page)
  await page.getByRole('button', { name: '关闭' }).tap()
  await expect.poll(loads).toHaveLength(1)
  await drag(page)
  await expect.poll(loads).toHaveLength(2)

  await page.getByRole('button', { name: '告警 10' }).tap()
  await expect.poll(async () => (await loads()).pop()).toMatchObject({ runningState: 'alarm' })
  await expect(pins.first()).toBeVisible()
  await pins.first().tap()
  await details.tap()
  await expect(page.getByText('设备编号：')).toBeVisible()
  await page.goBack()
  // The map returns from the details with its tile still pressed, so the filter outlives the
  // visit.
  await expect(page.getByRole('button', { name: '告警 10' })).toHaveAttribute('aria-pressed', 'true')
  await expect(pins.first()).toBeVisible()
})

test('without a placed device the map opens where the user is', async ({ page, context }) => {
  // Permission and position must be set before the app opens and may ask for them.
  await context.grantPermissions(['geolocation'])
  await context.setGeolocation({ longitude: TOWN[0], latitude: TOWN[1] })
  await open(page, '设备列表')
  await openSearch(page)
  // A number that matches nothing leaves the list empty, so there is no device that the map could
  // open on.
  await page.getByLabel('设备编号').fill('没有')
  await search(page)
  await expect(page.getByRole('img', { name: '暂无数据' })).toBeVisible()
  await page.getByRole('button', { name: '地图' }).tap()
  await expect(page.locator('.sim-marker').nth(2)).toBeVisible()
  const { westLongitude, eastLongitude } = (await asked(page, 'getIotDeviceGisTag')).pop()!
  // The middle of the requested bounds has to be the user's longitude. Four digits allow a
  // difference of less than 0.00005 degrees.
  expect((Number(westLongitude) + Number(eastLongitude)) / 2).toBeCloseTo(TOWN[0], 4)
})

test('the way to an alarm is handed over, unless its address cannot be found', async ({ page }) => {
  await open(page, '告警设备')
  const found = rows(page).filter({ hasText: '文庙街' })
  await found.first().getByRole('button', { name: '地图' }).tap()
  await page.getByRole('button', { name: '导航（百度地图）' }).tap()
  await expect(page.getByText('该模式不支持导航模块')).toBeVisible()
  await page.goBack()

  // For an address without a position the screen says so and offers no button for navigation.
  await rows(page).filter({ hasText: '未知路段' }).first().getByRole('button', { name: '地图' }).tap()
  await expect(page.getByText('未解析出定位,请手动进行导航')).toBeVisible()
  await expect(page.getByRole('button', { name: '导航（百度地图）' })).toHaveCount(0)
})
