/*
 * Drives the patrol screens while chosen requests are lost, refused, held back or answered late,
 * and checks what the user still sees and what is finally sent. Each test opens a screen, arms a
 * failure for a path, performs the step that asks for it, and then looks at the page or at the
 * recorded calls. The order matters: a failure has to be armed after earlier requests for the same
 * path and before the step it should hit. Lost requests count among the recorded calls too, so the
 * expected numbers include them.
 */
import type { Page } from '@playwright/test'
import { behave, calls, choose, engineer, expect, holdBack, openScreen, test } from '../app'

const object = (page: Page, id: string) => page.locator(`[data-id="${id}"]`)
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
/**
 * The text is matched as a substring, so a part of a cell's label is enough. Cells marked is-bare
 * are left out, so the same words in such a cell cannot make the match ambiguous.
 */
const field = (page: Page, name: string) => page.locator('.tz-cell:not(.is-bare)', { hasText: name })
const dialog = (page: Page) => page.locator('.van-dialog').filter({ visible: true })
const confirm = (page: Page) => dialog(page).getByRole('button', { name: '确认' }).tap()
/**
 * The failure is used up by a single request. The next one for the same path gets through, which
 * lets a test tap the same button again and see the recovery.
 */
const loseOnce = (page: Page, path: string) => behave(page, { path, outcome: 'error', times: 1 })

/**
 * Opens a screen from inside the running app, without loading the page anew, so what earlier
 * screens have fetched can still be there. The name and params cross into the browser and
 * therefore have to be serialisable.
 */
const open = (page: Page, name: string, params: object = {}) =>
  page.evaluate((target) => (window.ulmic.rootView as any).ulmOpenPage(target), { name, params })

test('a form opens only when it is known which, and its dangers go out with all that they need', async ({
  page,
}) => {
  await openScreen(page, 'PATaskExecute', { taskId: 'K3' }, engineer)
  await object(page, 'W1').tap()
  // The first tap on 执行 loses the list of templates, so only the network message may appear. The
  // second tap has to ask again before a template can be chosen.
  await loseOnce(page, 'subTemplateList')
  await button(page, '执行').tap()
  await expect(page.getByText('网络')).toBeVisible()
  // Armed before the second tap, so the form has to open although this list is missing. The danger
  // below must still go out with a name and a priority.
  await loseOnce(page, 'issueConfigList')
  await button(page, '执行').tap()
  await page.getByText('阀井保养', { exact: true }).tap()
  // Several popups can be in the page at once, so the visible one that comes last in the document
  // is confirmed.
  await page.locator('.van-popup').filter({ visible: true }).last().getByText('确定').tap()
  await field(page, '阀门启闭').getByRole('switch').tap()
  await page.getByPlaceholder('请输入需要描述的问题').fill('阀杆卡涩')
  await button(page, '提交').tap()
  await page.getByText('取消', { exact: true }).tap()
  const [{ issue }] = await calls(page, '/app/record/finishPatrol')
  // The issues travel as a JSON string. Matching against an array also fixes its length, so
  // exactly one danger may be in it, while further properties of that danger are allowed.
  expect(JSON.parse(issue)).toMatchObject([{ issueName: '设备故障', issueDesc: '阀杆卡涩', priority: '2' }])
})

test('what a form can do without never keeps it shut', async ({ page }) => {
  await openScreen(page, 'PAIndex', {}, engineer)
  // Each row names the request that gets no answer, the screen to open with its params, and a
  // selector for something that the usable screen shows.
  const places: [question: string, screen: string, params: object, shown: string][] = [
    ['getDistrictList', 'PATaskExecute', { taskId: 'K3' }, '[data-id="W1"]'],
    ['getPointInfoById', 'PAPointHandle', { taskId: 'K1', id: 'D1' }, 'text=位置描述'],
    ['staffList', 'PADangerReport', {}, 'text=隐患描述'],
    ['staffList', 'PADangerCheck', { issueId: 'H1' }, 'text=验收结果'],
    ['staffList', 'PAAddConstructionCare', {}, 'text=工地名称'],
    ['queryAllDic', 'PAConstructionCareUpdate', { type: 'warningBoardLaying', id: 'S1' }, 'text=铺设说明'],
    ['car/fuelType', 'PACarExec', { id: 'A1', type: 'oiling', name: '加油' }, 'text=加油量'],
  ]
  for (const [question, screen, params, shown] of places) {
    // The server answers nothing as long as anybody waits, and then refuses.
    await behave(page, { path: question, outcome: 'fail', delay: 60_000 })
    await open(page, screen, params)
    // With a delay of 60 000 ms, far beyond Playwright's default wait of 5 s, this passes only if
    // the screen appears without the answer. Screens are opened one after another without going
    // back, hence the filter for visible ones. The question is passed as the message, so a failure
    // tells which row it was.
    await expect(page.locator(shown).filter({ visible: true }).first(), question).toBeVisible()
  }
})

test('a picker whose options could not be had asks for them again', async ({ page }) => {
  await openScreen(page, 'PAIndex', {}, engineer)
  const pickers: [question: string, screen: string, params: object, name: string][] = [
    ['/app/car/fuelType', 'PACarExec', { id: 'A1', type: 'oiling', name: '加油' }, '类型'],
    ['/app/staffList', 'PAAddConstructionCare', {}, '看护责任人'],
    // Without a choice this step takes no explanation at all.
    [
      '/app/queryAllDic',
      'PAConstructionCareUpdate',
      { type: 'technicalInterpretation', id: 'S1' },
      '交底说明选择',
    ],
  ]
  for (const [path, screen, params, name] of pickers) {
    await loseOnce(page, path)
    await open(page, screen, params)
    // Waits until the lost request has been made. Otherwise the tap could come first and the loss
    // would hit the wrong request. As the count is exact, no earlier row may have asked for the
    // same path.
    await expect.poll(async () => (await calls(page, path)).length, screen).toBe(1)
    const picker = field(page, name).filter({ visible: true })
    await picker.tap()
    // The arrow in the cell stands for options that have arrived, which can only come from a
    // second request, since the first was lost.
    await expect(picker.locator('.tz-cell__arrow'), screen).toBeVisible()
  }
})

test('the form of a new event says that its lists are still to come', async ({ page }) => {
  await openScreen(page, 'PAIndex', {}, engineer)
  const answer = await holdBack(page, 'getEventType')
  // The wait is set up before the screen is opened and awaited afterwards. Set up later, it could
  // miss a request that goes out while the screen is opening.
  const asked = page.waitForRequest(/getEventType/)
  await open(page, 'PAAddDealEvent')
  await asked
  const sign = page.locator('.van-toast--loading')
  await expect(sign).toBeVisible()
  // Releases the held answer. Until then the loading sign has to stay, and it may go only once the
  // lists are there.
  await answer()
  await expect(sign).toBeHidden()
})

test('a map whose marks could not be had does not look like one without any', async ({ page }) => {
  await openScreen(page, 'PAIndex', {}, engineer)
  const maps: [question: string, screen: string][] = [
    ['/app/care/pageConstructionCareList', 'PAConstructionCare'],
    ['/patrolIssue/app/pageIssueListGrupByLatLon', 'PADangerManage'],
  ]
  for (const [path, screen] of maps) {
    await loseOnce(page, path)
    await open(page, screen)
    const again = page.getByText('点击重试').filter({ visible: true })
    await again.tap()
    await expect(again, screen).toHaveCount(0)
    // Two calls are the lost one and the one made by tapping 点击重试. A screen that tried again by
    // itself would raise the number.
    await expect.poll(async () => (await calls(page, path)).length, screen).toBe(2)
  }
})

test('a device that the map has shown is inspected also when nothing more can be asked about it', async ({
  page,
}) => {
  await openScreen(page, 'PATaskExecute', { taskId: 'K10' }, engineer)
  // No limit is given here, so the failure is not used up by the first request as it is with
  // loseOnce.
  await behave(page, { path: 'queryPipeInfo', outcome: 'fail' })
  await expect(object(page, 'L15')).toBeAttached()
  // The position counts from the corner of the map element, not of the page. The tap has to fall
  // on the drawn pipe, so it depends on the size of the map and the part it shows. L15 itself is
  // only required to be attached.
  await page.locator('.tz-map').tap({ position: { x: 200, y: 153 } })
  await button(page, '执行').tap()
  await expect(page.locator('.tz-cell', { hasText: '设备名称' })).toContainText('学院街4段')
})

test('a record that the audit has sent back goes out again, also as it was', async ({ page }) => {
  await openScreen(page, 'PARecordList', { taskId: 'K2', templateId: 'T2' }, engineer)
  await page.getByRole('tab', { name: '已完成' }).tap()
  // Has to be set before the record is tapped, because its details are asked for on opening. These
  // two values put a finished record into the state of being sent back.
  await behave(page, { path: 'getRecordByIdMobile', result: { status: 4, auditStatus: 2 } })
  await page.getByRole('article').first().tap()
  await loseOnce(page, 'finishPatrol')
  // The same button is tapped twice with nothing changed in between: the first try meets the lost
  // request, the second succeeds with the unaltered record.
  for (const told of ['网络', '提交成功']) {
    await button(page, '提交').tap()
    await expect(page.getByText(told)).toBeVisible()
  }
  await expect.poll(() => calls(page, '/app/record/finishPatrol')).toHaveLength(2)
})

test('what a user may do stays when the question for it gets lost', async ({ page }) => {
  await openScreen(page, 'PATaskList', {}, engineer)
  // Seeing a task first makes sure that the list has loaded before the loss is armed.
  await expect(page.getByRole('article').first()).toBeVisible()
  await loseOnce(page, 'getJurisdiction')
  await open(page, 'PAScanDevice')
  // The message shows that the question was really lost. 新建任务 on the device screen then has to
  // rest on what was known before.
  await expect(page.getByText('网络')).toBeVisible()
  await open(page, 'PADeviceDetail', { id: 'QC-R1' })
  await button(page, '更多').tap()
  await expect(page.getByText('新建任务')).toBeVisible()
})

test('devices are listed, and those around the user asked for, by all types', async ({ page }) => {
  await openScreen(page, 'PATaskExecute', { taskId: 'K3' }, engineer)
  await expect(object(page, 'W1')).toBeVisible()
  const [{ devType }] = await calls(page, '/patrolIssue/app/issueAndDevCompList')
  // The types are sent as one string separated by spaces, so a single type would give a length of
  // 1 and fail.
  expect(devType.split(' ').length).toBeGreaterThan(1)

  await loseOnce(page, 'getDeviceTypeList')
  await open(page, 'PAHasDeviceTaskExecute', { taskId: 'K2' })
  await expect(object(page, 'R1')).toBeVisible()
  await button(page, '设备列表').tap()
  await expect(page.getByRole('article').first()).toBeVisible()
})

test('a task whose start got no answer is shown as started after the next try', async ({ page }) => {
  await openScreen(page, 'PATaskExecute', { taskId: 'K1' }, engineer)
  // With done the server carries out the start and only the answer is lost. The second try thus
  // meets a task that has already begun, and must still end in 任务已开始.
  await behave(page, { path: 'startTask', outcome: 'error', done: true, times: 1 })
  for (const told of ['网络', '任务已开始']) {
    await button(page, '开始').tap()
    await confirm(page)
    await expect(page.getByText(told)).toBeVisible()
  }
  await expect(button(page, '进行中')).toBeDisabled()
})

test('a record whose answer got lost is there once, with its danger', async ({ page }) => {
  await openScreen(page, 'PATaskExecute', { taskId: 'K3' }, engineer)
  await loseOnce(page, 'issueConfigList')
  await object(page, 'W1').tap()
  await button(page, '执行').tap()
  await page.locator('.van-popup').filter({ visible: true }).last().getByText('确定').tap()
  await expect(field(page, '井盖')).toBeVisible()
  await field(page, '井盖').getByRole('switch').tap()
  // The words for dangers did not come, and are asked for again.
  await field(page, '紧急程度').tap()
  // The default priority shows that the words have arrived. Only then is there something to choose
  // from.
  await expect(field(page, '紧急程度')).toContainText('一般')
  await choose(page, field(page, '紧急程度'), '紧急')
  await behave(page, { path: 'finishPatrol', outcome: 'error', done: true, times: 1 })
  await button(page, '提交').tap()
  // There is no second tap on 提交: although the answer was lost, the app must find out that the
  // record was written and go on to its next question.
  await button(page, '取消').tap()
  await expect(object(page, 'W1')).toContainText('已执行')
  const sent = await calls(page, '/app/record/finishPatrol')
  // Comparing the whole list checks two things at once: 紧急 goes out as '1', and the record was
  // sent a single time.
  expect(sent.map(({ issue }) => JSON.parse(issue)[0].priority)).toEqual(['1'])
})
