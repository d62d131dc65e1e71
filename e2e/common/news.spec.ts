/*
 * Checks the figures on the home screen, the notices and the messages. The figures must belong to
 * the product and range chosen last, even if an older answer comes late or the page is reloaded.
 * For notices and messages the tests follow an unread entry until it is read, and compare what
 * leaves the list with the calls that mark it.
 */
import type { Page } from '@playwright/test'
import { behave, calls, expect, holdBack, login, test } from '../app'

const figure = (page: Page, name: string) => page.locator('dl > div', { hasText: name }).locator('dd')

/**
 * Finds the button by the value it shows now, so shown must be the current choice: after changing
 * 本月 to 本周, the next call has to start from 本周. It returns once the wheel is gone, so that calls
 * can follow each other directly.
 */
async function pick(page: Page, shown: string, wanted: string) {
  await page.getByRole('button', { name: shown }).tap()
  const wheel = page.locator('.tz-picker:visible')
  await wheel.getByText(wanted).tap()
  await wheel.getByText('确定').tap()
  await expect(wheel).toBeHidden()
}

test('figures follow the chosen product and time range, also after a new start', async ({ page }) => {
  await login(page)
  await expect(figure(page, '隐患项')).toHaveText('17')

  // Keeps the answer for 本周 waiting while 当天 is chosen and shows 1. Once it is let go, the late
  // answer must not replace the newer figure, hence the second look.
  const letGo = await holdBack(page, 'productAnalze')
  await pick(page, '本月', '本周')
  await pick(page, '本周', '当天')
  await expect(figure(page, '隐患项')).toHaveText('1')
  await letGo()
  await expect(figure(page, '隐患项')).toHaveText('1')

  await pick(page, '入户安检', '抄表')
  await expect(figure(page, '已抄表数')).toHaveText('35')
  await page.reload()
  await expect(figure(page, '已抄表数')).toHaveText('35')

  await behave(page, { path: 'productAnalze', outcome: 'fail', message: '统计维护中' })
  await pick(page, '当天', '本月')
  await expect(page.getByText('统计维护中')).toBeVisible()
  // After a failed request the old 35 has to go, since it would now stand under a range it was not
  // counted for.
  await expect(figure(page, '已抄表数')).toHaveCount(0)
})

test('all notices can be reached, and one that was read leaves the unread ones', async ({ page }) => {
  await login(page)
  await page.getByText('公告.').tap()
  const notices = page.getByRole('article')
  await expect(notices.first()).toBeVisible()
  while ((await notices.count()) < 23) await notices.last().scrollIntoViewIfNeeded()
  // Scrolling may happen more often than pages arrive. The fixed number of queries shows that the
  // extra scrolls ask for nothing more.
  await expect.poll(() => calls(page, '/tolvar/common/front/notice/query')).toHaveLength(4)
  await notices.last().scrollIntoViewIfNeeded()
  // A hasty thumb opens it once all the same.
  await notices.last().dblclick({ delay: 30 })
  await expect(page).toHaveURL(/coNoticeDetail$/)
  await page.goBack()
  await expect(notices).toHaveCount(23)
  await expect(notices.last()).toBeInViewport()

  await page.getByRole('tab', { name: '未读' }).tap()
  // The filter is applied anew at each use, so the same locator shows the notice missing from the
  // unread ones and present among the read ones.
  const notice = notices.filter({ hasText: '城东片区周四夜间降压' })
  await notice.tap()
  await expect(page.getByText('遇用户来电请按统一口径答复')).toBeVisible()
  await expect.poll(() => calls(page, '/tolvar/common/front/notice/read')).toHaveLength(1)
  await page.goBack()
  await expect(notices.first()).toBeVisible()
  await expect(notice).toHaveCount(0)
  await page.getByRole('tab', { name: '已读' }).tap()
  await expect(notice).toBeVisible()
})

test('messages are marked as read together', async ({ page }) => {
  await login(page)
  await page.getByRole('tab', { name: '消息' }).tap()
  await page.getByRole('button', { name: '任务 3' }).tap()
  const messages = page.getByRole('article')
  await expect(messages).toHaveCount(3)

  await page.getByText('编辑').tap()
  await page.getByRole('button', { name: '标记已读' }).tap()
  await expect(page.getByText('请选择至少一条消息')).toBeVisible()
  await messages.first().getByRole('checkbox').tap()

  // A failure must leave the box ticked, so that the second try below needs no new selection.
  await behave(page, { path: 'front/read', outcome: 'fail', message: '请稍后再试' })
  await page.getByRole('button', { name: '标记已读' }).tap()
  await expect(page.getByText('请稍后再试')).toBeVisible()
  await expect(messages.first().getByRole('checkbox')).toBeChecked()

  await behave(page)
  await page.getByRole('button', { name: '标记已读' }).tap()
  await expect(page.getByText('标记已读成功')).toBeVisible()
  // One of three messages was read, so two remain and the tab counts 2. The return of 编辑 shows
  // that the selection mode has ended.
  await expect(messages).toHaveCount(2)
  await expect(page.getByRole('button', { name: '任务 2' })).toBeVisible()
  await expect(page.getByText('编辑')).toBeVisible()
})

test('a full selection takes in the messages that load later', async ({ page }) => {
  await login(page)
  await page.getByRole('tab', { name: '消息' }).tap()
  await page.getByText('编辑').tap()
  // Selects everything while only part of the messages may be loaded. The rows that arrive by
  // scrolling must join in, so the single call carries all 10 ids.
  await page.getByRole('button', { name: '全选', exact: true }).tap()
  const messages = page.getByRole('article')
  while ((await messages.count()) < 10) await messages.last().scrollIntoViewIfNeeded()
  await page.getByRole('button', { name: '标记已读' }).tap()
  await expect(page.getByRole('img', { name: '暂无数据' })).toBeVisible()
  await expect(page.getByText('编辑')).toHaveCount(0)
  const [{ messageIdList }] = await calls(page, '/tolvar/message/front/read')
  expect(messageIdList).toHaveLength(10)
})

test('a message opens its text, or the screen that it is about', async ({ page }) => {
  await login(page)
  await page.getByText('您有一张抢修工单').tap()
  await expect(page).toHaveURL(/coMessage$/)
  await expect(page.getByText('枫林里7栋2单元楼道有异味')).toBeVisible()
  await pick(page, '类别', '工单')
  // Opening this message marks it as read with one call. On the way back the chosen category is
  // kept and the message is gone, while the unread one remains.
  await page.getByText('工单已评价').tap()
  await expect(page).toHaveURL(/coNoticeDetail$/)
  await expect.poll(() => calls(page, '/tolvar/message/front/read')).toHaveLength(1)
  await page.goBack()
  await expect(page.getByRole('button', { name: '工单' })).toBeVisible()
  await expect(page.getByText('您有一张抢修工单')).toBeVisible()
  await expect(page.getByText('工单已评价')).toHaveCount(0)

  await pick(page, '工单', '类别')
  // This message is about a notice, so it leads to the notice list and not to a text of its own.
  await page.getByText('有新的公告待阅读').tap()
  await expect(page).toHaveURL(/coNoticeList$/)
})
