/*
 * Plays an engineer's work with dangers and building sites through the forms, with requests made
 * to fail at chosen moments. behave is set just before the action it should disturb, and times: 1
 * limits it to one request, so the next attempt goes through. Where done is set as well, the
 * server has stored the data although the page gets an error. The tests then count requests or
 * records to show that nothing was stored twice.
 */
import type { Page } from '@playwright/test'
import { behave, calls, engineer, expect, login, openScreen, test } from '../app'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const field = (page: Page, name: string) => page.locator('.tz-cell:not(.is-bare)', { hasText: name })
const confirm = (page: Page) =>
  page.locator('.van-dialog').filter({ visible: true }).getByRole('button', { name: '确认' }).tap()

/**
 * The picker must already be open. Waiting for it to disappear keeps the next tap off the closing
 * picker, and keeps the visible filter from finding two when another opens.
 */
async function pick(page: Page, option: string) {
  const picker = page.locator('.tz-picker').filter({ visible: true })
  await picker.getByText(option, { exact: true }).tap()
  await picker.getByText('确定').tap()
  await expect(picker).toBeHidden()
}

/**
 * at counts the file inputs over the whole page, so with two dangers on one form 1 means the photo
 * of the second.
 */
async function addPhoto(page: Page, at = 0) {
  const picture = { name: '现场.png', mimeType: 'image/png', buffer: await page.screenshot() }
  await page.locator('input[type=file]').nth(at).setInputFiles(picture)
}

test('two dangers are reported on a bad line, one followed and one accepted', async ({ page }) => {
  await openScreen(page, 'PADangerReport', { id: 'W1', markerType: 1 }, engineer)
  await expect(page.getByText('设备名称：滨河路1号阀井')).toBeVisible()
  await page.getByLabel('位置描述').fill('井口东侧')
  // entries yields 0 with 设施破损 and 1 with 第三方施工. The form starts with one danger, so index 0 skips
  // the adding step and only index 1 adds and confirms another. The same index picks the fields,
  // and at + 1 gives 第1处 and 第2处.
  for (const [at, kind] of ['设施破损', '第三方施工'].entries()) {
    if (at) {
      await page.getByText('添加隐患').tap()
      await confirm(page)
    }
    await field(page, '优先级').nth(at).tap()
    await pick(page, '紧急')
    await field(page, '隐患项').nth(at).tap()
    await pick(page, kind)
    await page
      .getByLabel('隐患描述')
      .nth(at)
      .fill(`第${at + 1}处`)
    await addPhoto(page, at)
  }
  await behave(page, { path: '/patrolIssue/app/add', outcome: 'error', times: 1 })
  await button(page, '提交').tap()
  await expect(page.getByText('网络')).toBeVisible()
  await button(page, '提交').tap()
  await expect(page.getByRole('heading', { name: /巡检/ }).first()).toBeVisible()
  // The last request is taken because the failed attempt may be listed before it. Both dangers
  // travel in one JSON string, each with the device the screen was opened for.
  const sent = JSON.parse((await calls(page, '/patrolIssue/app/add')).pop()!.issue)
  expect(sent.map(({ issueName, deviceId }: any) => `${issueName} ${deviceId}`)).toEqual([
    '设施破损 W1',
    '第三方施工 W1',
  ])

  await page.getByText('巡检', { exact: true }).tap()
  await page.getByText('隐患处理').tap()
  // A locator is looked up again at each use, so first means whichever entry is on top at that
  // moment. After the switch to 已验收 it is the top entry of that tab.
  const first = page.getByRole('article').first()
  await expect(first).toContainText('第三方施工')
  await first.getByText('跟踪').tap()
  await field(page, '跟踪事件').tap()
  await pick(page, '维修')
  await page.getByLabel('跟踪描述').fill('已通知施工方')
  // The phone may have ended the app while the user was at the camera.
  await page.reload()
  await addPhoto(page)
  // The event and the description are not entered again after the reload, so what is sent depends
  // on the screen having kept them.
  await button(page, '提交').tap()
  await first.getByText('验收').tap()
  await expect(page.getByText('隐患跟踪记录（1）')).toBeVisible()
  await page.getByLabel('隐患描述').fill('已恢复')
  await addPhoto(page)
  await button(page, '提交').tap()
  await page.getByRole('tab', { name: '已验收' }).tap()
  await first.tap()
  await expect(page.getByText('验收结果：通过')).toBeVisible()
})

test('a visit to a building site is timed across a reload, and ends once', async ({ page }) => {
  await login(page, engineer)
  await page.getByText('施工监护').tap()
  await page.locator('[data-id="S1"]').first().tap()
  await page.getByText('执行', { exact: true }).tap()
  await page.getByRole('button', { name: '开始看护' }).tap()
  // The start time is kept as text and compared after the reload, so a clock that began anew would
  // show up as a difference.
  const began = await page.getByText('看护开始时间').textContent()
  await page.reload()
  await expect(page.getByText('看护开始时间')).toHaveText(began!)
  await button(page, '去填写看护内容').tap()
  await page.getByLabel('工地现场看护说明').fill('围挡完好')
  // The visit is on the server, and nobody can tell: the next try belongs to it.
  await behave(page, { path: 'addRecord', outcome: 'error', done: true, times: 1 })
  // The question whether the visit arrived fails once too, so the page can only report the network
  // error and the user has to save again.
  await behave(page, { path: 'constructionRecordDetail', outcome: 'error', times: 1 })
  await button(page, '保存数据').tap()
  await expect(page.getByText('网络超时')).toBeVisible()
  await page.getByLabel('工地现场看护说明').fill('围挡已修')
  await button(page, '保存数据').tap()
  await expect(page.getByText('提交成功')).toBeVisible()
  // Waiting for the button to be enabled makes sure the save is over before the next disturbance
  // is set.
  await expect(button(page, '结束看护')).toBeEnabled()
  // This time only the answer to the sending is lost. The question about the record works again,
  // and a single tap has to be enough.
  await behave(page, { path: 'addRecord', outcome: 'error', done: true, times: 1 })
  await button(page, '结束看护').tap()
  await page.getByText('记录', { exact: true }).tap()
  // Three sends have reached the server by now, one of them with the old text. One entry with 围挡已修
  // shows that they all went to the same visit.
  await expect(page.getByText('工地现场看护说明：围挡已修')).toHaveCount(1)
  await expect(page.getByText('看护开始时间')).toHaveCount(1)
})

test('a new building site shows what is wrong with it, and is there once after a lost answer', async ({
  page,
}) => {
  await openScreen(page, 'PAAddConstructionCare', {}, engineer)
  await page.getByLabel('工地名称').fill('枫林路改造')
  await field(page, '看护等级').tap()
  await pick(page, '重点看护')
  // The hyphen makes the number unacceptable; the same digits without it pass further down.
  await page.getByLabel('联系人电话').fill('0571-88880000')
  await page.getByLabel('工地地址描述').tap()
  await button(page, '保存').tap()
  // toBeVisible would also pass for a message scrolled off the screen. This check requires the
  // form to bring it into view.
  await expect(page.getByText('请输入正确的联系人电话')).toBeInViewport()
  await page.getByLabel('联系人电话').fill('057188880000')
  await behave(page, { path: 'addConstructionCare', outcome: 'error', done: true, times: 1 })
  await button(page, '保存').tap()
  await expect(page.getByRole('heading', { name: /巡检/ }).first()).toBeVisible()
  // The save button was tapped once since the number was corrected, and the lost answer must not
  // lead to a second request.
  await expect.poll(() => calls(page, '/app/care/addConstructionCare')).toHaveLength(1)
})

test('whoever wants to pick what a danger is at sees it', async ({ page }) => {
  await openScreen(page, 'PADangerManage', {}, engineer)
  await button(page, '隐患上报').tap()
  await button(page, '选').tap()
  await page.locator('[data-id="N32"]').tap()
  await expect(page.getByText('确定并开始隐患上报')).toBeVisible()
})

test("a step's stored photos stay when its words can't be loaded", async ({ page }) => {
  await openScreen(page, 'PAConstructionCareUpdate', { type: 'warningBoardLaying', id: 'S1' }, engineer)
  await addPhoto(page)
  await button(page, '保存').tap()
  await expect(page.getByRole('heading', { name: /巡检/ }).first()).toBeVisible()
  // The form that was sent is still on its way out.
  await expect(page.getByLabel('铺设说明')).toHaveCount(0)
  const update = { type: 'warningBoardLaying', id: 'S1' }
  // Set before the screen is opened again, since the word list is requested while it loads and
  // only the first request fails.
  await behave(page, { path: 'queryAllDic', outcome: 'fail', message: '服务维护中', times: 1 })
  // The screen is opened from inside the running app. The function runs in the browser and can't
  // see update from the test, so it is passed as an argument.
  await page.evaluate(
    (params) => (window.ulmic.rootView as any).ulmOpenPage({ name: 'PAConstructionCareUpdate', params }),
    update,
  )
  // last picks the newest form, should an earlier one still be in the page.
  await page.getByLabel('铺设说明').last().fill('补设两块')
  await button(page, '保存').tap()
  await expect(page.getByRole('heading', { name: /巡检/ }).first()).toBeVisible()
  const [first, second] = await calls(page, '/app/care/updateTrace')
  // Without this check, a photo address missing from both requests would let the comparison below
  // pass. The second visit adds no photo, so it must send back the address stored by the first.
  expect(first.laySceneUrl).toBeTruthy()
  expect(second).toMatchObject({ laySceneUrl: first.laySceneUrl, layExplain: '补设两块' })
})
