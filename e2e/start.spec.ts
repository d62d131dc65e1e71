import { expect, test } from '@playwright/test'

test('a fresh start without a login leads to the login screen', async ({ page }) => {
  await page.goto('/')
  await expect(page.getByText('登录').first()).toBeVisible()
  await expect(page).toHaveURL(/coLogin/i)
})
