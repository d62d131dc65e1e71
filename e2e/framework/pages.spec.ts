/*
 * Tests how screens change: browser history, double taps, scripts that fail to load, an expired
 * login and what remains in memory. Most tests start from the home screen and compare the title,
 * the address or the elements on the page after each step. Some disturb the loading with blocked
 * scripts or delayed answers, and those blocks have to be in place before the tap that opens the
 * screen.
 */
import type { Page } from '@playwright/test'
import { behave, enter, expect, holdBack, login, openScreen, test } from '../app'

/** That screen alone: the one before has gone. */
const shows = (page: Page, title: string) => expect(page.locator('.van-nav-bar__title')).toHaveText([title])

/** Home, own page, settings, password. */
async function openPassword(page: Page) {
  // Builds a history of four screens, which gives the tests something to go back and forward
  // through.
  await login(page)
  await page.getByRole('tab', { name: '我的' }).tap()
  await page.getByText('设置', { exact: true }).tap()
  await page.getByText('修改密码', { exact: true }).tap()
  await shows(page, '修改密码')
}

/** The code of a screen is fetched when it opens, not ahead of it. */
const saveData = (page: Page) =>
  page.addInitScript(() => Object.defineProperty(navigator, 'connection', { value: { saveData: true } }))

test('quick presses of the browser buttons all count, and the screens stay in step', async ({ page }) => {
  await openPassword(page)
  // Both steps are made in one go inside the page, so the second comes before the app has dealt
  // with the first. From the password screen they lead past the settings to the own page.
  await page.evaluate(() => {
    history.back()
    history.back()
  })
  const row = page.getByRole('button', { name: '设置' })
  await expect(row).toBeVisible()
  await expect(page).toHaveURL(/coMe$/)
  // Two steps forward at once must land on the password screen again, without stopping at the
  // settings.
  await page.evaluate(() => history.go(2))
  await shows(page, '修改密码')
  await page.reload()
  await shows(page, '修改密码')
  await page.goBack()
  await shows(page, '设置')
  await expect(page).toHaveURL(/coSettings$/)
  await page.getByText('返回').tap()
  await expect(row).toBeVisible()
})

test('a double tap opens one screen and leaves one screen', async ({ page }) => {
  await openPassword(page)
  const twice = async (text: string) => {
    // The position is taken before the first tap. The second tap goes to the same point, whatever
    // lies there by then, as a finger would.
    const { x, y } = (await page.getByText(text, { exact: true }).boundingBox())!
    // Not awaited, so that the second tap isn't held back until the first is done.
    const first = page.touchscreen.tap(x + 5, y + 5)
    // As quick as a thumb: the next screen is coming in by then.
    await page.waitForTimeout(80)
    await Promise.all([first, page.touchscreen.tap(x + 5, y + 5)])
  }
  await twice('返回')
  await shows(page, '设置')
  await twice('修改密码')
  await shows(page, '修改密码')
  await page.getByText('返回').tap()
  await shows(page, '设置')
})

test('a screen whose code is lost can be tried again, at a new start too', async ({ page }) => {
  await saveData(page)
  await login(page)
  // Keeps the addresses in the order of the requests; the first one is blocked again further down.
  const lost: string[] = []
  const scripts = /assets\/.*\.js$/
  await page.route(scripts, (route) => {
    lost.push(route.request().url())
    return route.abort()
  })
  const tab = page.getByRole('tab', { name: '我的' })
  await tab.tap()
  await expect(page.getByText('页面加载失败，请检查网络')).toBeVisible()
  await page.unroute(scripts)
  const row = page.getByRole('button', { name: '设置' })
  // Browsers that remember the loss start the page anew first.
  await expect(async () => {
    await tab.tap()
    await expect(row).toBeVisible({ timeout: 3000 })
  }).toPass()
  await row.tap()
  await shows(page, '设置')

  // Only this one script fails now, and at a start in the middle of the app, on the settings
  // screen.
  await page.route(lost[0], (route) => route.abort())
  await page.reload()
  const retry = page.getByRole('button', { name: '重试' })
  await expect(retry).toBeVisible()
  await page.unroute(lost[0])
  // The retry must open the screen the reload was meant for and keep the way back to the own page.
  await retry.tap()
  await shows(page, '设置')
  await page.getByText('返回').tap()
  await expect(row).toBeVisible()
})

test('a login that expires while a screen loads comes first', async ({ page }) => {
  await saveData(page)
  // Holds the answer back until letGo is called, so that the login expires at a chosen moment.
  const letGo = await holdBack(page, 'message/front/list')
  await login(page)
  await behave(page, { path: 'message/front/list', outcome: 'expired' })
  // The handler neither answers nor aborts, so the screen's code stays on its way for good.
  await page.route(/assets\/.*\.js$/, () => {})
  await page.getByText('公告').tap()
  await letGo()
  await expect(page.getByRole('tab', { name: '账号登录' })).toBeVisible()
  // Lifts the expired answer before the new login, which then has to lead to the home screen and
  // not to the notices still loading.
  await behave(page)
  await enter(page)
  await expect(page.getByRole('button', { name: '安检任务' })).toBeVisible()
  await expect(page).toHaveURL(/coHome$/)
})

test('a start that loses the main script can be tried again', async ({ page }) => {
  const main = /assets\/index-.*\.js$/
  await page.route(main, (route) => route.abort())
  await page.goto('/')
  const retry = page.getByRole('button', { name: '页面加载失败，请检查网络后点此重试' })
  await expect(retry).toBeVisible()
  await page.unroute(main)
  await retry.tap()
  await expect(page.getByRole('tab', { name: '账号登录' })).toBeVisible()
})

test('a hundred changes of screens leave nothing behind', async ({ page }) => {
  // Without animations the visits are quicker and no transition is left running when the elements
  // are counted.
  await page.emulateMedia({ reducedMotion: 'reduce' })
  await login(page)
  const tools = await page.context().newCDPSession(page)
  /** From the home screen to the notices and back, as quick as the screens are there. */
  const visit = (times: number) =>
    page.evaluate(async (visits) => {
      const { runtime } = (window as any).ulmic
      // Waits until the target exists and no change of screens is under way, clicks, and then
      // waits until the element has left the document. Without the last wait the next round could
      // find the old screen's element.
      const tap = async (target: string) => {
        let element: HTMLElement | null = null
        while (!element || runtime.isChangePage) {
          await new Promise(requestAnimationFrame)
          element = document.querySelector(target)
        }
        element.click()
        while (element.isConnected) await new Promise(requestAnimationFrame)
      }
      for (let visit = 0; visit < visits; visit++) {
        await tap('.co-notices')
        await tap('.van-nav-bar__left')
      }
    }, times)
  const count = async () => {
    await expect(page.getByRole('button', { name: '安检任务' })).toBeVisible()
    // Elements that are merely waiting to be collected would otherwise count as left behind.
    await tools.send('HeapProfiler.collectGarbage')
    return tools.send('Memory.getDOMCounters')
  }
  // The first visits fill caches and load code, so the comparison starts only after them.
  await visit(5)
  const before = await count()
  await visit(45)
  const after = await count()
  // A screen that stayed behind would add its nodes 45 times. The margin is for noise: with 2000
  // nodes before, anything under 3000 passes.
  expect(after.nodes).toBeLessThan(before.nodes * 1.5)
  expect(after.jsEventListeners).toBeLessThan(before.jsEventListeners * 1.5)
})

test('who goes back twice in a moment finds no sign of the screen between', async ({ page }) => {
  const open = (id: string) => ({ type: 'unFinished', currentIndex: 0, taskRecordIdList: [id] })
  await openScreen(page, 'SCTaskRecord', open('70025'))
  await expect(page.getByText('用户信息')).toBeVisible()
  await page.evaluate((params) => {
    // As long as the browser's history takes on a busy phone.
    const go = history.go.bind(history)
    // Delays each step of the history by half a second, so that the app has to cope with an
    // address that lags behind.
    history.go = (steps) => void setTimeout(go, 500, steps)
    ;(window.ulmic.rootView as any).ulmOpenPage({ name: 'SCTaskRecord', params })
  }, open('70024'))
  await page.waitForFunction(() => window.ulmic.runtime.currentPageIndex === 2)
  await expect(page.locator('.tz-screen')).toHaveCount(1)

  const back = () => page.evaluate(() => (window.ulmic.rootView as any).ulmBackPage())
  await back()
  // Two screens in the document mean that the first step back is being shown; the second is asked
  // for at that moment.
  await page.waitForFunction(() => document.querySelectorAll('.tz-screen').length > 1)
  await back()
  // The home screen must react to a tap, not just be visible: a leftover of the record between
  // would lie over it.
  await page.getByRole('button', { name: '安检任务' }).tap({ timeout: 15_000 })
  await expect(page.getByPlaceholder('任务名称')).toBeVisible()
})
