/*
 * Describes forms whose text is corrected after a first attempt to send, and hands them to
 * corrections as a table keyed by case name. In each case enter opens and fills the form, send
 * taps its button, correct overwrites a text already entered, and ends checks the outcome. The
 * cases differ in that outcome: the device record is sent a second time with the correction, while
 * the others report that the first attempt counted and keep the new text on the screen.
 */
import type { Page } from '@playwright/test'
import { calls, choose, engineer, expect, openScreen } from '../app'
import { corrections } from '../corrections'

/**
 * Names match by substring unless exact is set, so 提交 would also find a longer button name
 * containing it.
 */
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true })
const field = (page: Page, name: string) => page.locator('.tz-cell:not(.is-bare)', { hasText: name })
const submit = (page: Page) => button(page, '提交').tap()

corrections({
  'a danger': {
    async enter(page) {
      await openScreen(page, 'PADangerReport', { id: 'W1', markerType: 1 }, engineer)
      await page.getByLabel('位置描述').fill('井口东侧')
      await choose(page, '优先级', '紧急')
      await choose(page, '隐患项', '设施破损')
      await page.getByLabel('隐患描述').fill('井盖开裂')
      // A screenshot of the page serves as the photo, so no image file has to be kept beside the
      // tests.
      const picture = { name: '现场.png', mimeType: 'image/png', buffer: await page.screenshot() }
      await page.locator('input[type=file]').setInputFiles(picture)
    },
    send: submit,
    sending: '/patrolIssue/app/add',
    asking: 'pageIssueList',
    askedBefore: 1,
    unknown: '网络',
    correct: (page) => page.getByLabel('隐患描述').fill('井盖缺失'),
    async ends(page) {
      await expect(page.getByText('上次提交已成功')).toBeVisible()
      await expect(page.getByLabel('隐患描述')).toHaveValue('井盖缺失')
      // The path has received a single request, so the corrected description stays on the screen
      // without being sent as a second danger.
      await expect.poll(() => calls(page, '/patrolIssue/app/add')).toHaveLength(1)
    },
  },
  'the first record of a device': {
    async enter(page) {
      await openScreen(page, 'PATaskExecute', { taskId: 'K3' }, engineer)
      await page.locator('[data-id="W1"]').tap()
      await button(page, '执行').tap()
      // Several popups can be in the page at once, so the last visible one is taken as the one on
      // top.
      await page.locator('.van-popup').filter({ visible: true }).last().getByText('确定').tap()
      await field(page, '井盖').getByRole('switch').tap()
      await page.getByLabel('备注').last().fill('井内干燥')
    },
    send: submit,
    sending: 'finishPatrol',
    asking: 'getTaskRelevantInfoById',
    unknown: '网络',
    correct: (page) => page.getByLabel('备注').last().fill('井内有积水'),
    async ends(page) {
      await expect(page.getByText('提交成功')).toBeVisible()
      // Anything past the second request lands in more, which must be empty. A missing second
      // request fails at the match below, so exactly two are required.
      const [first, second, ...more] = await calls(page, '/app/record/finishPatrol')
      expect(more).toHaveLength(0)
      // issue is a JSON string, which is why it is parsed here and compared with the text '[]' for
      // the second request.
      expect(JSON.parse(first.issue)).toHaveLength(1)
      // The record that has arrived is corrected, and its danger is not reported again.
      expect(second).toMatchObject({ id: expect.any(String), issue: '[]' })
      expect(second.recordContent).toContain('井内有积水')
    },
  },
  'what was done about an event': {
    async enter(page) {
      await openScreen(page, 'PADealEventTemplate', { taskId: 'V1', status: 1 }, engineer)
      await page.getByLabel('处理说明').fill('已紧固')
    },
    send: submit,
    sending: '/app/event/finish',
    asking: 'event/getTaskRelevantInfoById',
    unknown: '网络',
    correct: (page) => page.getByLabel('处理说明').fill('已更换井盖'),
    async ends(page) {
      await expect(page.getByText('上次提交已成功')).toBeVisible()
      // The success message concerns the earlier text, yet the correction must not be wiped from
      // the field.
      await expect(page.getByLabel('处理说明')).toHaveValue('已更换井盖')
    },
  },
  'the end of a visit to a building site': {
    async enter(page) {
      await openScreen(page, 'PAConstructionCareTime', { id: 'S1' }, engineer)
      await page.getByRole('button', { name: '开始看护' }).tap()
      await button(page, '去填写看护内容').tap()
      await page.getByLabel('工地现场看护说明').fill('围挡完好')
    },
    // This form ends with its own button, so the shared submit does not apply.
    send: (page) => button(page, '结束看护').tap(),
    sending: '/app/care/addRecord',
    asking: 'constructionRecordDetail',
    unknown: '网络',
    correct: (page) => page.getByLabel('工地现场看护说明').fill('围挡破损'),
    async ends(page) {
      await expect(page.getByText('本次看护已结束，之后修改的内容未保存')).toBeVisible()
      // The short text is also part of the longer message above, so this waits until that message
      // has gone too. The field is checked afterwards, to show that the unsaved words outlast the
      // message.
      await expect(page.getByText('本次看护已结束')).toBeHidden()
      await expect(page.getByLabel('工地现场看护说明')).toHaveValue('围挡破损')
      await expect.poll(() => calls(page, '/app/care/addRecord')).toHaveLength(1)
    },
  },
})
