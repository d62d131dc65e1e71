import { expect, openScreen, test } from '../app'

test('on a narrow phone three icons leave room for the title', async ({ page }) => {
  await page.setViewportSize({ width: 320, height: 568 })
  await openScreen(page, 'WOTasksList')
  const bar = page.locator('.tz-navigation', { hasText: '任务列表' })
  await expect(bar.locator('.tz-navigation__right > button')).toHaveCount(3)
  // Measured at once: the screen may still be sliding in.
  const room = await bar.evaluate((element) => {
    const place = (selector: string) => element.querySelector(selector)!.getBoundingClientRect()
    return place('.tz-navigation__right > button').left - place('.van-nav-bar__title').right
  })
  expect(room).toBeGreaterThan(0)
})
