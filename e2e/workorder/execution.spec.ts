import type { Page } from '@playwright/test'
import type { Behaviour } from '../../simulator/backend/behaviour'
import { behave, calls, choose, expect, happen, login, openScreen, test } from '../app'

const ORDER = '/workorder/mobile/order/'

const note = (page: Page) => page.locator('.tz-cell', { hasText: '处理说明' }).getByRole('textbox')
const submit = (page: Page) => page.getByRole('button', { name: '提 交' }).tap()
const start = (page: Page) => page.getByRole('button', { name: '开始计时' }).tap()

test('an order is confirmed, set out for, filled in with a sub-task, submitted once and found among the finished', async ({
  page,
}) => {
  await login(page)
  await page.getByText('我的工单', { exact: true }).tap()
  await page.getByText('罗青禾（10016）').tap()
  await start(page)
  await submit(page)
  await expect(page.getByText('请输入工单必填信息！')).toBeVisible()
  await choose(page, '结单类型', '处理完成')
  await note(page).fill('更换表具一块')

  await page.getByRole('button', { name: '维修', exact: true }).tap()
  await choose(page, '维修部位', '阀门')
  await page.locator('.tz-cell', { hasText: '维修内容' }).getByRole('textbox').first().fill('更换灶前阀')
  await page.getByRole('button', { name: '保 存' }).tap()
  await expect(page.getByText('维修1')).toBeVisible()
  await page.getByRole('button', { name: '关闭' }).tap()

  await page.getByRole('button', { name: '预 览' }).tap()
  await expect(page.locator('.tz-side-popup', { hasText: '预览' })).toContainText(/欠费信息.*暂无欠费/)
  await page.getByRole('button', { name: '关闭' }).tap()

  const photo = { name: '现场.png', mimeType: 'image/png', buffer: await page.screenshot() }
  await behave(page, { path: 'uploadCachePhoto', outcome: 'error' })
  await page.locator('input[type=file]').first().setInputFiles(photo)
  await submit(page)
  await expect(page.getByText('图片上传未完成，请稍后重试')).toBeVisible()

  // Each step fails once, and some answers get lost: what went well before is not repeated.
  const refused = (path: string) => ({ path, outcome: 'fail', message: `系统繁忙${path}` }) as const
  const lost = (path: string) => ({ path, outcome: 'error', done: true }) as const
  const failures: [Behaviour[], told: string][] = [
    [[refused('checkIsChange')], '工单信息是否变更校验失败，系统繁忙checkIsChange'],
    [[refused('task/insert')], '任务信息提交失败！系统繁忙task/insert'],
    [[lost('task/insert'), lost('task/selectList')], '网络异常，请稍后再试'],
    [[refused('updateOrder')], '系统繁忙updateOrder'],
    [[lost('updateOrder'), lost('selectDetail')], '网络超时，请检查网络'],
  ]
  for (const [failure, told] of failures) {
    await behave(page)
    for (const part of failure) await behave(page, part)
    await submit(page)
    await expect(page.getByText(told, { exact: true })).toBeVisible()
    await expect(note(page)).toHaveValue('更换表具一块')
  }
  await behave(page)
  await submit(page)
  await expect(page.getByText('已完成(3)')).toBeVisible()
  await expect(page.getByText('罗青禾（10016）')).toBeHidden()
  await expect.poll(() => calls(page, '/workorder/mobile/task/insert')).toHaveLength(2)
  const sent = await calls(page, `${ORDER}updateOrder`)
  expect(sent).toHaveLength(2)
  expect(JSON.parse(sent[1].reqJson)).toMatchObject({ arrearsInfo: '暂无欠费' })
})

test('a start whose answer got lost is recorded once', async ({ page }) => {
  await openScreen(page, 'WOTaskDetails', { id: '5001', active: 0 })
  const dialog = page.getByRole('dialog').filter({ hasText: '是否要开始工作' })
  const photo = { name: '现场.png', mimeType: 'image/png', buffer: await page.screenshot() }
  await dialog.locator('input[type=file]').setInputFiles(photo)
  await expect(dialog.getByRole('img', { name: '照片', exact: true })).toHaveCount(1)
  await behave(page, { path: 'updateOrder', outcome: 'error', done: true, times: 1 })
  await behave(page, { path: 'selectDetail', outcome: 'error', times: 1 })
  await dialog.getByText('确认').tap()
  await expect(page.getByText('网络超时，请检查网络')).toBeVisible()
  await dialog.getByText('确认').tap()
  await expect(dialog).toBeHidden()
  await expect.poll(() => calls(page, `${ORDER}updateOrder`)).toHaveLength(1)
})

test('what was collected goes out once, also when the order itself is refused at first', async ({ page }) => {
  const wanted = JSON.stringify({ onOff: true, extra: '2' })
  await happen(page, '工单开关', { name: 'deviceCollectionRequiredFlag', value: wanted })
  await happen(page, '工单开关', { name: 'woExecuteTimeConsumFlag' })
  await openScreen(page, 'WOTaskDetails', { id: '5002', active: 0 })
  await choose(page, '结单类型', '处理完成')
  await note(page).fill('更换表具一块')
  await submit(page)
  await expect(page.getByText('信息采集未录不可提交')).toBeVisible()

  await page.getByRole('button', { name: '更多' }).tap()
  await page.getByText('信息采集', { exact: true }).tap()
  await page.getByRole('radio', { name: '自住' }).tap()
  await choose(page, '器具类型', '灶具')
  await page.getByText('返回').tap()
  await page.getByRole('button', { name: '暂存提交' }).tap()
  await behave(page, { path: 'updateOrder', outcome: 'fail', message: '系统繁忙', times: 1 })
  await submit(page)
  await expect(page.getByText('系统繁忙')).toBeVisible()
  await submit(page)
  await expect(page.getByText('提交成功')).toBeVisible()
  await expect.poll(() => calls(page, '/tolvar/collect/collectProcess')).toHaveLength(1)
})

test('half an order is kept for its worker, and follows what the dispatcher changes', async ({ page }) => {
  await openScreen(page, 'WOTasksList')
  await page.getByText('顾南星（10017）').tap()
  await start(page)
  await note(page).fill('阀门已关')
  await page.reload()
  await expect(page.getByRole('button', { name: '暂停计时' })).toBeVisible()
  await page.getByText('返回').tap()
  await expect(page.getByText('已暂存')).toBeVisible()

  await page.getByText('顾南星（10017）').tap()
  await expect(note(page)).toHaveValue('阀门已关')
  await choose(page, '结单类型', '处理完成')
  await happen(page, '调度员修改工单', { id: '5003', description: '改为明天上门' })
  await submit(page)
  await expect(page.getByText('工单信息已发生变更，请重新核实后提交')).toBeVisible()
  await page.getByRole('button', { name: '确定' }).tap()
  await expect(page.getByText('改为明天上门')).toBeVisible()
  await expect(note(page)).toHaveValue('阀门已关')
  expect(await calls(page, `${ORDER}updateOrder`)).toHaveLength(0)

  // An order that was taken back after a try without an answer has not been sent.
  await behave(page, { path: 'updateOrder', outcome: 'error', times: 1 })
  await submit(page)
  await expect(page.getByText('网络超时，请检查网络')).toBeVisible()
  await happen(page, '调度员修改工单', { id: '5003', status: '100' })
  await submit(page)
  await page.getByRole('button', { name: '取消' }).tap()
  await openScreen(page, 'WOTaskDetails', { id: '5003', active: 0 })
  await expect(note(page)).toHaveValue('阀门已关')
})

test('what was added to an order that had ended without an answer is neither told as sent nor lost', async ({
  page,
}) => {
  await openScreen(page, 'WOTaskDetails', { id: '5002', active: 0 })
  await start(page)
  await choose(page, '结单类型', '处理完成')
  await note(page).fill('更换表具一块')
  await behave(page, { path: 'updateOrder', outcome: 'error', done: true, times: 1 })
  await behave(page, { path: 'selectDetail', outcome: 'error', times: 1 })
  await submit(page)
  await expect(page.getByText('网络超时，请检查网络')).toBeVisible()
  await note(page).fill('更换表具一块，阀门一只')
  await page.getByText('返回').tap()
  await expect(page.getByText('上次提交未收到结果，再次提交即可核对，是否仍要离开')).toBeVisible()
  await page.getByRole('button', { name: '取消' }).tap()
  await submit(page)
  await expect(page.getByText('该工单已完结，录入的内容未能全部提交')).toBeVisible()
  await page.getByText('返回').tap()
  await openScreen(page, 'WOTasksList')
  await page.getByText('已完成(3)').tap()
  await expect(page.getByText('罗青禾（10016）')).toBeVisible()

  await happen(page, '调度员修改工单', { id: '5002', status: '201' })
  await openScreen(page, 'WOTaskDetails', { id: '5002', active: 0 })
  await expect(note(page)).toHaveValue('更换表具一块，阀门一只')
})

test('photos beside the form are added to those that were sent before, and outlive the app', async ({
  page,
}) => {
  const value = JSON.stringify({ onOff: true, extra: JSON.stringify({ status: '201' }) })
  await happen(page, '工单开关', { name: 'woFinishedOtherPhotoFlag', value })
  await openScreen(page, 'WOTaskDetails', { id: '5002', active: 0 })
  const dialog = page.getByRole('dialog').filter({ hasText: '上传其他附件' })
  const photos = dialog.getByRole('img', { name: '照片', exact: true })
  const photo = { name: '现场.png', mimeType: 'image/png', buffer: await page.screenshot() }
  const open = async () => {
    await page.getByRole('button', { name: '更多' }).tap()
    await page.getByText('上传其他附件').tap()
  }
  await open()
  await dialog.locator('input[type=file]').setInputFiles(photo)
  await expect(photos).toHaveCount(1)
  await dialog.getByText('确认').tap()
  await expect(page.getByText('上传附件成功')).toBeVisible()
  await page.getByRole('button', { name: '流程' }).tap()
  await expect(page.getByText('受理')).toBeVisible()
  await page.getByText('返回').tap()

  await open()
  await dialog.locator('input[type=file]').setInputFiles(photo)
  await expect(photos).toHaveCount(2)
  // Phones like to end the app while the camera is open.
  await page.reload()
  await open()
  await expect(photos).toHaveCount(2)
  await dialog.getByText('确认').tap()
  await expect(dialog).toBeHidden()
  const sent = await calls(page, `${ORDER}updateOtherPhoto`)
  expect(sent.map(({ otherPhoto }) => JSON.parse(otherPhoto).length)).toEqual([1, 2])
})

test('an order that was only looked at leaves no draft', async ({ page }) => {
  await openScreen(page, 'WOTasksList')
  await page.getByText('许怀瑾（10024）').tap()
  await expect(page.getByText('三块表具核对。')).toBeVisible()
  await page.getByRole('button', { name: '暂 存' }).tap()
  await expect(page.getByText('请录入数据，暂存失败')).toBeVisible()
  await page.getByText('返回').tap()
  await expect(page.getByText('许怀瑾（10024）')).toBeVisible()
  await expect(page.getByText('已暂存')).toBeHidden()

  await behave(page, { path: 'selectDetail', outcome: 'fail', code: '90064', times: 1 })
  await page.getByText('许怀瑾（10024）').tap()
  await expect(page.getByText('操作人不一致，暂无权限查看！')).toBeVisible()
  await page.getByRole('button', { name: '确认' }).tap()
  await expect(page.getByText('任务列表')).toBeVisible()
})

test('an order opens with its dangers or not at all; who has none needs no list of them', async ({
  page,
}) => {
  await behave(page, { path: 'problemsChoseList', outcome: 'error' })
  await openScreen(page, 'WOTaskDetails', { id: '5002', active: 0 })
  await expect(page.getByRole('button', { name: '暂 存' })).toBeVisible()

  await openScreen(page, 'WOTaskDetails', { id: '5005', active: 0 })
  const retry = page.getByText('加载失败，点击重试')
  await expect(retry).toBeVisible()
  await expect(page.getByRole('button', { name: '提 交' })).toBeHidden()
  await behave(page)
  await retry.tap()
  await expect(page.getByText('私改管线', { exact: true })).toBeVisible()
})

test('dangers start as rectified where the tenant wants that, and that alone is no draft', async ({
  page,
}) => {
  await happen(page, '工单开关', { name: 'safeProblemsDefaultCheckedFlag', value: 'true' })
  await happen(page, '工单开关', { name: 'woExecuteTimeConsumFlag' })
  await openScreen(page, 'WOTaskDetails', { id: '5005', active: 0 })
  const danger = page.getByRole('checkbox', { name: '私改管线' })
  await expect(danger).toBeChecked()
  await page.getByRole('button', { name: '暂 存' }).tap()
  await expect(page.getByText('请录入数据，暂存失败')).toBeVisible()
  await danger.tap()
  await page.getByText('返回').tap()
  await expect(page.getByRole('heading', { name: '入户安检' })).toBeVisible()
  await openScreen(page, 'WOTaskDetails', { id: '5005', active: 0 })
  await expect(page.getByRole('checkbox', { name: '灶具连接管老化开裂' })).toBeChecked()
  await expect(danger).not.toBeChecked()
})
