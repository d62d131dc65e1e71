/*
 * Checks the tasks recorded within a work order, such as a repair, a change of meter or a price
 * check: how their fields depend on each other, and which records go along when the order is
 * submitted. A task is opened from a button of the order once the timer has started, and its form
 * can be closed and opened again without losing what was typed. Saved records, records put aside
 * and text merely typed are different states, and submitting the order treats them differently.
 * Several tests therefore close a form on purpose before they submit.
 */
import type { Page } from '@playwright/test'
import { behave, calls, choose, expect, openScreen, test } from '../app'
import { corrections } from '../corrections'

const cell = (page: Page, name: string) => page.locator('.tz-cell', { hasText: name }).first()
const picker = (page: Page) => page.locator('.tz-picker').filter({ visible: true })

/**
 * Goes through the list instead of opening the order by its id. The timer is started before the
 * task is opened, as in the other tests here.
 */
async function openWork(page: Page, name: string) {
  await openScreen(page, 'WOTasksList')
  await page.getByText('许怀瑾（10024）').tap()
  await page.getByRole('button', { name: '开始计时' }).tap()
  await page.getByRole('button', { name, exact: true }).tap()
}

test('an old meter leaves only the models that can take its place', async ({ page }) => {
  await openWork(page, '旧表更换')
  await choose(page, '表具型号', '膜式燃气表 G2.5')
  await expect(cell(page, '厂家')).toContainText('远山计量')
  // This old meter doesn't go with G2.5, so the model is cleared and the manufacturer that came
  // with it too. Either one left behind would be saved with a meter it doesn't fit.
  await choose(page, '旧表钢号', 'JB0072')
  await expect(cell(page, '表具型号')).not.toContainText('膜式燃气表')
  await expect(cell(page, '厂家')).not.toContainText('远山计量')
  await cell(page, '表具型号').tap()
  await expect(picker(page)).toContainText('物联网燃气表 G4')
  await expect(picker(page)).not.toContainText('膜式燃气表 G2.5')
  // Closes the picker without a choice, so the next step starts with the model still empty.
  await picker(page).getByText('取消').tap()

  await choose(page, '旧表钢号', 'JB0071')
  // Only the manufacturer is chosen here; the model has to follow by itself. This is the reverse
  // of the first step, where the model brought the manufacturer.
  await choose(page, '厂家', '远山计量')
  await expect(cell(page, '表具型号')).toContainText('膜式燃气表 G2.5')
  await choose(page, '旧表钢号', '皮膜表 G1.6(无表号)')
  await expect(cell(page, '旧表钢号')).toContainText('皮膜表 G1.6(无表号)')

  // Without a network nobody knows what fits.
  await behave(page, { path: 'getMeterByModelId', outcome: 'fail', message: '查询失败', times: 1 })
  await choose(page, '旧表钢号', 'JB0072')
  await expect(page.getByText('查询失败')).toBeVisible()
  // G2.5 was chosen for the meter before. When the query fails the model is emptied, because
  // keeping it would claim a fit that nobody has confirmed.
  await expect(cell(page, '表具型号')).not.toContainText('G2.5')
})

test('a meter found by its number stands until it is reset, and a double tap keeps one record', async ({
  page,
}) => {
  await openWork(page, '核价')
  const number = cell(page, '表钢号').getByRole('textbox')
  await number.fill('QC7001')
  await page.getByRole('button', { name: '查询', exact: true }).tap()
  // Follows the query without a wait, so the answer for QC7001 may still be on its way when the
  // number is reset. The box must be empty all the same.
  await page.getByRole('button', { name: '重置', exact: true }).tap()
  await expect(number).toHaveValue('')
  await number.fill('QC7002')
  await page.getByRole('button', { name: '查询', exact: true }).tap()
  // A meter that was found replaces the box, so the number can't be typed over until it is reset.
  await expect(number).toBeHidden()
  await choose(page, '价格', '商业气价')
  await expect(cell(page, '单价')).toContainText('4.25')
  // The second click comes before the first save can be seen. One record, 核价1, is the result
  // wanted.
  await page.getByRole('button', { name: '保 存' }).dblclick()
  await expect(page.getByText('核价1')).toBeVisible()
  await expect(page.getByText('核价2')).toBeHidden()
})

test('meters that could not be loaded are asked for again, beside what was typed', async ({ page }) => {
  // Stays in force until it is lifted further down, so repeated attempts by the app fail as well.
  await behave(page, { path: 'datasource/meter', outcome: 'error' })
  await openWork(page, '旧表更换')
  await expect(page.getByText('表具信息加载失败，请重新打开')).toBeVisible()
  const typed = page.locator('.tz-side-popup .tz-cell').getByRole('textbox').last()
  await typed.fill('12')
  await behave(page)
  // The meters are asked for again when the form opens, and the 12 typed in the meantime must not
  // be lost by it.
  await page.getByRole('button', { name: '关闭' }).tap()
  await page.getByRole('button', { name: '旧表更换', exact: true }).tap()
  await choose(page, '旧表钢号', 'JB0072')
  await expect(typed).toHaveValue('12')
})

test('an order never leaves behind in silence what was typed for a task and not saved', async ({ page }) => {
  const button = (name: string) => page.getByRole('button', { name, exact: true })
  const content = cell(page, '维修内容').getByRole('textbox')
  // Waits until the form is gone, since the next tap is meant for the order underneath.
  const close = async () => {
    await button('关闭').tap()
    await expect(content).toBeHidden()
  }
  // Submitting is stopped by the question about the unsaved record, and the way back leads into
  // the repair form, so the caller can check its text at once.
  const submitAndReturn = async () => {
    await button('提 交').tap()
    await expect(page.getByText('维修 有未保存的记录')).toBeVisible()
    await button('返回查看').tap()
  }
  await openScreen(page, 'WOTaskDetails', { id: '5002', active: 0 })
  await button('开始计时').tap()
  await choose(page, '结单类型', '处理完成')
  await cell(page, '处理说明').getByRole('textbox').fill('更换灶前阀')

  await button('维修').tap()
  await content.fill('更换灶前阀')
  await close()
  await submitAndReturn()
  await expect(content).toHaveValue('更换灶前阀')
  // Putting aside is not saving: the order still asks about the record afterwards.
  await button('暂存').tap()
  await expect(page.getByText('暂存成功')).toBeVisible()
  await close()
  await submitAndReturn()
  await choose(page, '维修部位', '阀门')
  await button('保 存').tap()
  const saved = page.locator('.van-collapse-item').getByRole('textbox').last()
  // Changes a record that was saved before. Until 修 改 is tapped the change counts as unsaved, just
  // like a new record.
  await saved.fill('更换灶前阀一只')
  await close()
  // Also after a look at another kind.
  await button('换表').tap()
  await close()
  await submitAndReturn()
  await expect(saved).toHaveValue('更换灶前阀一只')
  await button('修 改').tap()
  await expect(page.getByText('修改成功')).toBeVisible()
  await close()
  // The form holds again what was put aside before; it is put aside anew.
  await button('换表').tap()
  await close()
  await button('维修').tap()
  await content.fill('又一只')
  await button('暂存').tap()
  await expect(page.getByText('暂存成功')).toBeVisible()
  await close()
  await button('提 交').tap()
  // Submits although a record is still put aside. It is left out on purpose, which the list of
  // sent tasks below confirms.
  await button('不带记录提交').tap()
  await expect(page.getByText('提交成功')).toBeVisible()
  const sent = await calls(page, '/workorder/mobile/task/insert')
  // The whole list is compared: the saved record goes once and with its changed text, while 又一只,
  // which was only put aside, doesn't go.
  expect(sent.map(({ reqJson }) => JSON.parse(reqJson).repairResult)).toEqual(['更换灶前阀一只'])
})

test('what a choice does to other fields by itself is no record that was begun', async ({ page }) => {
  const button = (name: string) => page.getByRole('button', { name, exact: true })
  const content = cell(page, '维修内容').getByRole('textbox')
  await openScreen(page, 'WOTaskDetails', { id: '5002', active: 0 })
  await button('开始计时').tap()
  await choose(page, '结单类型', '处理完成')
  await cell(page, '处理说明').getByRole('textbox').fill('更换灶前阀')
  const hidden = page.getByText('更换规格').filter({ visible: true })
  await button('维修').tap()
  // The form has to be seen open before it is closed, or the step would not test that a mere look
  // leaves no record behind.
  await expect(content).toBeVisible()
  await button('关闭').tap()
  await expect(content).toBeHidden()
  await button('维修').tap()
  await content.fill('更换灶前阀')
  // Checked before a part is chosen and again on the saved record, so a field that the choices
  // keep hidden may not turn up in either.
  await expect(hidden).toHaveCount(0)
  await choose(page, '维修部位', '阀门')
  await button('保 存').tap()
  await expect(page.getByText('维修1')).toBeVisible()
  await button('关闭').tap()
  await button('换表').tap()
  await button('关闭').tap()
  await button('维修').tap()
  await page.getByText('维修1').tap()
  await expect(content.last()).toBeVisible()
  await expect(hidden).toHaveCount(0)
  await button('关闭').tap()
  // No question about unsaved records is expected. If values set by the form itself counted as
  // typed, it would come here and the success text would not.
  await button('提 交').tap()
  await expect(page.getByText('提交成功')).toBeVisible()
})

/**
 * The steps are functions, not promises, so that each starts only after the form is open and the
 * step before it is finished. A promise passed in would already be running.
 */
const task = async (page: Page, ...steps: (() => Promise<unknown>)[]) => {
  await page.getByRole('button', { name: '维修', exact: true }).tap()
  for (const step of steps) await step()
  await page.getByRole('button', { name: '关闭' }).tap()
}

corrections({
  'a task of an order, which is deleted': {
    async enter(page) {
      await openScreen(page, 'WOTaskDetails', { id: '5002', active: 0 })
      await page.getByRole('button', { name: '开始计时' }).tap()
      await choose(page, '结单类型', '处理完成')
      await cell(page, '处理说明').getByRole('textbox').fill('更换灶前阀')
      await task(
        page,
        () => choose(page, '维修部位', '阀门'),
        () => cell(page, '维修内容').getByRole('textbox').fill('更换灶前阀'),
        () => page.getByRole('button', { name: '保 存' }).tap(),
        () => expect(page.getByText('保存成功')).toBeVisible(),
      )
    },
    // Sends the order together with the saved repair, so task/insert is the request whose fate is
    // unknown afterwards.
    send: (page) => page.getByRole('button', { name: '提 交' }).tap(),
    sending: 'task/insert',
    asking: 'task/selectList',
    unknown: '网络异常，请稍后再试',
    // The correction takes the record away after it may have reached the server.
    correct: (page) => task(page, () => page.getByRole('button', { name: '删 除' }).tap()),
    async ends(page) {
      await expect(page.getByText('提交成功')).toBeVisible()
      // Deleting it in the form alone is not enough: the server has to be told once, or the order
      // would keep a repair that the user removed.
      await expect.poll(() => calls(page, '/workorder/mobile/task/delete')).toHaveLength(1)
    },
  },
})
