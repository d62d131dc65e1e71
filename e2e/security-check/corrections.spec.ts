/*
 * Describes the forms that are submitted and then corrected, and hands them to corrections, which
 * makes the tests from them. An entry says how to fill in and send the form, which requests belong
 * to it, what is shown when the outcome is unknown, how to correct it and how it has to end. The
 * later entries start from the plain inspection and replace only what differs.
 */
import type { Page } from '@playwright/test'
import { corrections } from '../corrections'
import { calls, expect, happen, openScreen } from '../app'

const remark = (page: Page) => page.getByPlaceholder('请输入备注')
const inspection = {
  async enter(page: Page) {
    await openScreen(page, 'SCTaskRecord', { currentIndex: 0, taskRecordIdList: ['70025'] })
    await remark(page).fill('阀门正常')
  },
  send: (page: Page) => page.getByRole('button', { name: '提 交' }).tap(),
  sending: 'recordProcess',
  asking: 'record/detail',
  unknown: '记录提交超时',
  correct: (page: Page) => remark(page).fill('阀门漏气'),
  async ends(page: Page) {
    await expect(page.getByText('提交成功')).toBeVisible()
    const sent = await calls(page, '/safecheck/mobile/recordProcess')
    // Both versions have to go out in this order, the first remark and then the corrected one.
    expect(sent.map(({ reqJson }) => JSON.parse(reqJson).remark)).toEqual(['阀门正常', '阀门漏气'])
  },
}

corrections({
  'an inspection': inspection,
  'an inspection that has the time of its signature': {
    ...inspection,
    async enter(page) {
      // The setting has to be in place before the record is opened; the rest is the same as for
      // the plain inspection.
      await happen(page, '安检开关', { name: 'signTimeIsETimeFlag', value: 'true' })
      await inspection.enter(page)
    },
  },
  'a rectification': {
    ...inspection,
    async enter(page) {
      await openScreen(page, 'SCRepair', { currentIndex: 0, taskRecordIdList: ['81003'] })
      await page.getByText('问题整改').tap()
      // Turns each switch of the problem once, before the sheet is closed and the remark is
      // written.
      for (const state of await page.getByRole('switch').all()) await state.tap()
      await page.getByRole('button', { name: '关闭', exact: true }).tap()
      await remark(page).fill('软管已更换')
    },
    sending: 'problem/process',
    asking: 'problem/detail',
    unknown: '整改记录提交超时',
    // The server takes one answer alone, and no evening tries it again.
    async ends(page) {
      await expect(page.getByText('上次提交已成功，之后的修改未提交，请核对')).toBeVisible()
      await openScreen(page, 'SCCacheList')
      await expect(page.getByRole('tab', { name: '不可提交1条' })).toBeVisible()
    },
  },
})
