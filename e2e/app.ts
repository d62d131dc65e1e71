import { test as base, expect, type Page } from '@playwright/test'
import { randomUUID } from 'node:crypto'

export { expect }

/** Every test works on simulated servers of its own. */
export const test = base.extend({
  context: async ({ context, baseURL }, use) => {
    await context.addCookies([{ name: 'simulator', value: randomUUID(), url: baseURL! }])
    await use(context)
  },
})

/** The sample users by login name. */
const passwords = { linxz: 'qichuan-1', zhouyt: 'qichuan-2' }

export const inspector = 'linxz'
export const engineer = 'zhouyt'

/** Fills in the login that is shown. */
export async function enter(page: Page, loginName: keyof typeof passwords = inspector) {
  await page.getByRole('tab', { name: '账号登录' }).click()
  await page.getByPlaceholder('请输入帐号').fill(loginName)
  await page.getByPlaceholder('请输入密码').fill(passwords[loginName])
  const button = page.getByRole('button', { name: '登录', exact: true })
  // It rests for a second after a refusal.
  await expect(button).not.toHaveClass(/loading/)
  await button.click()
}

/** From a fresh start to the home screen with its menus. */
export async function login(page: Page, loginName: keyof typeof passwords = inspector) {
  await page.goto('/')
  await enter(page, loginName)
  await expect(page.getByRole('heading', { name: /安检|巡检/ }).first()).toBeVisible()
}

interface Behaviour {
  /** Part of the path; without one, all calls. */
  path?: string
  outcome?: 'fail' | 'expired' | 'error' | 'silent'
  message?: string
  delay?: number
  times?: number
}

/** Makes the simulated servers slow or failing; without an argument they work again. */
export const behave = (page: Page, behaviour: Behaviour = {}) =>
  page.request.post('/__simulator/behave', { data: behaviour })

/** What the servers were asked under a path, oldest first. */
export async function calls(page: Page, path: string): Promise<Record<string, any>[]> {
  const answer = await page.request.get('/__simulator/calls')
  const all: { path: string; params: Record<string, any> }[] = await answer.json()
  return all.filter((call) => call.path === path).map(({ params }) => params)
}
