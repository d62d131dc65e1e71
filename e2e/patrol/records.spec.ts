/*
 * Follows patrol records, temporary tasks and events from the form to the request and back to the
 * screens that show them. Drafts are tested across a reload, and submissions with lost requests or
 * lost answers. The tests distinguish the two: a request lost without done has to be sent again by
 * the user, while one with done was already carried out and must not appear twice. The recorded
 * calls are read at the end to settle how often and with what content something went out.
 */
import type { Page } from '@playwright/test'
import { unpack } from '../../simulator/backend/patrol/packing'
import { behave, calls, engineer, expect, login, openPicker, openScreen, test } from '../app'

const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const field = (page: Page, name: string) => page.locator('.tz-cell:not(.is-bare)', { hasText: name })
const dialog = (page: Page) => page.locator('.van-dialog').filter({ visible: true })
const confirm = (page: Page) => dialog(page).getByRole('button', { name: '确认' }).tap()

const open = (page: Page, name: string, params: object) =>
  page.evaluate((target) => (window.ulmic.rootView as any).ulmOpenPage(target), { name, params })

/** Chooses in the picker that is open. */
async function pick(page: Page, ...options: string[]) {
  const picker = page.locator('.tz-picker, .van-popup').filter({ visible: true }).last()
  // The options are tapped in the order given, so several can be marked before 确定, such as 桩体 and
  // 标识牌.
  for (const option of options) await picker.getByText(option, { exact: true }).tap()
  await picker.getByText('确定').tap()
  // A picker that is still closing could be taken for the next one or cover the field below it, so
  // its end is awaited.
  await expect(picker).toBeHidden()
}

test('an abnormal answer becomes one hidden danger, also when the first try got no answer', async ({
  page,
}) => {
  await openScreen(page, 'PATaskExecute', { taskId: 'K3' }, engineer)
  await page.locator('[data-id="W1"]').tap()
  await button(page, '执行').tap()
  await pick(page, '阀井保养')
  await field(page, '阀门启闭').getByRole('switch').tap()
  // The switch alone brings up the danger with a title and a priority already filled in; only the
  // description is typed.
  await expect(field(page, '隐患标题')).toContainText('设备故障')
  await expect(field(page, '紧急程度')).toContainText('一般')
  await page.getByPlaceholder('请输入需要描述的问题').fill('阀杆卡涩')

  // Without done the server has not taken the record, so the input has to stay in the form for a
  // second 提交.
  await behave(page, { path: 'finishPatrol', outcome: 'error', times: 1 })
  await button(page, '提交').tap()
  await expect(page.getByText('网络')).toBeVisible()
  await expect(page.getByPlaceholder('请输入需要描述的问题')).toHaveValue('阀杆卡涩')
  await button(page, '提交').tap()
  await page.getByText('取消', { exact: true }).tap()
  await expect(page.locator('[data-id="W1"]')).toContainText('滨河路1号阀井(已执行)')
  const sent = (await calls(page, '/app/record/finishPatrol')).map(({ deviceId, tempNameEn, issue }) => ({
    deviceId,
    tempNameEn,
    issues: JSON.parse(issue).map(({ issueDesc }: any) => issueDesc),
  }))
  const once = { deviceId: 'W1', tempNameEn: 'wellService', issues: ['阀杆卡涩'] }
  // Two equal requests are right here, since the first one was lost. Each carries the danger once,
  // so the retry has not added another to the list.
  expect(sent).toEqual([once, once])
  await expect(page.locator('[data-id="H3"]')).toBeVisible()
})

test('a task that is made at a device is begun, goes on later and is finished', async ({ page }) => {
  await openScreen(page, 'PATaskList', {}, engineer)
  await expect(page.getByRole('article').first()).toBeVisible()
  await open(page, 'PADeviceDetail', { id: 'QC-R1' })
  await button(page, '更多').tap()
  await page.getByText('新建任务').tap()
  await page.getByLabel('任务名称').fill('临时测桩')
  await page.getByLabel('执行时长').fill('2')
  await openPicker(field(page, '模板类型'))
  await pick(page, '测试桩巡检')
  // The task is created but the answer is lost. The single call expected below shows that the app
  // goes on without creating a second task.
  await behave(page, { path: 'addTemporaryTask', outcome: 'error', done: true, times: 1 })
  await button(page, '提交').tap()
  await confirm(page)
  await expect.poll(() => calls(page, '/app/task/addTemporaryTask')).toHaveLength(1)

  await button(page, '添加测试桩点').tap()
  await confirm(page)
  await expect(page.getByText('测试桩点-2')).toBeVisible()
  // The added point comes after the first, so the last field of this name belongs to 测试桩点-2.
  await page.getByLabel('保护电位').last().fill('-0.95')
  await openPicker(field(page, '已检查部件').last())
  await pick(page, '桩体', '标识牌')
  await button(page, '提交数据').tap()

  // Leaves the form and comes back through the tasks of the device, so the values checked next are
  // those that were submitted and read again.
  await button(page, '更多').tap()
  await page.getByText('关联任务').tap()
  await page.getByText('临时测桩').tap()
  await page.getByText('测试桩点-2').tap()
  await expect(page.getByLabel('保护电位').last()).toHaveValue('-0.95')
  await expect(field(page, '已检查部件').last()).toContainText('桩体')
  await button(page, '完成巡检').tap()
  await expect(dialog(page)).toContainText('填写备注')
  // The rest of a double tap is no answer to it.
  await page.waitForTimeout(500)
  // Declining the remark does not undo the completion: the app returns to the task list, and the
  // task is no longer in it.
  await dialog(page).getByText('取消').tap()
  await expect(page.getByRole('banner').getByText('任务列表', { exact: true })).toBeVisible()
  await expect(page.getByText('临时测桩')).toHaveCount(0)
  await page.goBack()
  await button(page, '更多').tap()
  await page.getByText('执行记录').tap()
  await expect(page.getByText('所属任务：临时测桩')).toBeVisible()
})

test('an event that is raised for oneself is dealt with at once', async ({ page }) => {
  await login(page, engineer)
  await page.getByText('事件处理').tap()
  await button(page, '新增').tap()
  await page.getByLabel('事件名称').fill('桥头标识牌脱落')
  await openPicker(field(page, '事件类型'))
  await pick(page, '设施维修')
  await openPicker(field(page, '处理人').last())
  await pick(page, '周雨桐')
  await openPicker(field(page, '管理部门'))
  await pick(page, '管网工程部')
  await behave(page, { path: 'addEvent', outcome: 'error', done: true, times: 1 })
  await button(page, '保存').tap()
  await confirm(page)
  // Saving leads straight to the form for dealing with the event, because the chosen handler is
  // the user who is logged in.
  await page.getByRole('radio', { name: '自然老化' }).tap()
  await behave(page, { path: 'event/finish', outcome: 'error', done: true, times: 1 })
  await button(page, '提交').tap()
  await page.getByRole('tab', { name: '已处理' }).tap()
  await expect(page.getByText('桥头标识牌脱落')).toBeVisible()
  // Both answers were lost after the server had done its work, so a second call to either path
  // would mean a repeated event or a repeated finish.
  for (const path of ['addEvent', 'finish'])
    await expect.poll(() => calls(page, `/app/event/${path}`)).toHaveLength(1)
})

test('a post that is added before the first place is known goes out with its own', async ({ page }) => {
  await openScreen(page, 'PARecordList', { taskId: 'K5', templateId: 'T5' }, engineer)
  await page.evaluate(() => {
    // Collects the success callbacks instead of answering them, so the test decides when a place
    // becomes known. The page must not be reloaded afterwards, or the replacement would be gone.
    const asked = ((window as any).asked = [] as PositionCallback[])
    navigator.geolocation.getCurrentPosition = (found) => void asked.push(found)
  })
  await page.getByRole('article').first().tap()
  await button(page, '添加测试桩点').tap()
  await confirm(page)
  await expect(page.getByText('测试桩点-2')).toBeVisible()
  // Answers the very first question only now, when the second post already exists. That post must
  // get a place as well.
  await page.evaluate(() => (window as any).asked[0]({ coords: { latitude: 30.28, longitude: 120.01 } }))
  await expect(field(page, '测试桩位置').last()).toContainText('120.01')
  await button(page, '提交数据').tap()
  await expect(page.getByText('提交成功')).toBeVisible()
  const [{ recordContent }] = await calls(page, '/app/record/finishPatrol')
  const places = unpack(recordContent)[0].filter(({ nameEn }: any) => nameEn === 'location')
  // Both posts need a place of their own. The value starts with the longitude, so 120.01 is
  // matched at its beginning, and what follows is left open.
  expect(places.map(({ value }: any) => value)).toEqual(Array(2).fill(expect.stringMatching(/^120\.01/)))
})

test('a record that is being filled in outlives a reload of the app', async ({ page }) => {
  await openScreen(page, 'PARecordList', { taskId: 'K6', templateId: 'T6' }, engineer)
  await page.getByText('滨河路1号阀井').tap()
  await page.getByLabel('疑似漏点').fill('路口东侧')
  // The text is typed but not submitted before the reload, so it can only come back from a draft
  // that the app has kept.
  await page.reload()
  await expect(page.getByLabel('疑似漏点')).toHaveValue('路口东侧')
  await button(page, '提交数据').tap()
  await expect(page.getByText('执行中')).toBeVisible()
})

test('each post of a record is found again, also after a reload and when it is done', async ({ page }) => {
  await openScreen(page, 'PARecordList', { taskId: 'K5', templateId: 'T5' }, engineer)
  await page.getByRole('article').first().tap()
  await button(page, '添加测试桩点').tap()
  await confirm(page)
  await page.getByLabel('保护电位').last().fill('-0.95')
  await page.reload()
  // The check fails if more than one visible field matches, so after the reload only the post that
  // was being filled in may be shown.
  await expect(page.getByLabel('保护电位').filter({ visible: true })).toHaveValue('-0.95')
  await button(page, '完成巡检').tap()
  await page.getByRole('tab', { name: '已完成' }).tap()
  await page.getByRole('article').first().tap()
  const post = page.locator('section', { hasText: '测试桩点-2' })
  // In a finished record the value is text beside its label and no longer an input, so it is
  // looked for in the section of its post.
  await expect(post).toContainText('保护电位（V）：-0.95')
})
