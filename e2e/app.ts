import { test as base, expect, type Locator, type Page, type Route } from '@playwright/test'
import { randomUUID } from 'node:crypto'
import { EventEmitter, once } from 'node:events'
import type { Behaviour } from '../simulator/backend/behaviour'
import type { Customer } from '../simulator/backend/payments'

export { expect }

/** A tap would hit what is beside its target while a sheet slides in: whatever a journey does waits until it rests. */
const waitForSheets = (page: Page) =>
  page.addLocatorHandler(page.locator('[class*=popup-slide-][class*=-enter-active]').first(), async () => {})

/** Every test works on simulated servers of its own. */
export const test = base.extend({
  context: async ({ context, baseURL }, use) => {
    await context.addCookies([{ name: 'simulator', value: randomUUID(), url: baseURL! }])
    context.on('page', waitForSheets)
    await use(context)
  },
})

/** The sample users by login name. */
const passwords = { linxz: 'qichuan-1', zhouyt: 'qichuan-2' }

export const inspector = 'linxz'
export const engineer = 'zhouyt'

/** Fills in the login that is shown. */
export async function enter(page: Page, loginName: keyof typeof passwords = inspector) {
  await page.getByRole('tab', { name: '账号登录' }).tap()
  await page.getByPlaceholder('请输入帐号').fill(loginName)
  await page.getByPlaceholder('请输入密码').fill(passwords[loginName])
  const button = page.getByRole('button', { name: '登录', exact: true })
  // It rests for a second after a refusal.
  await expect(button).not.toHaveClass(/loading/)
  await button.tap()
}

/** The home screen with its menus, as a user finds it who has logged in before. */
export async function login(page: Page, loginName: keyof typeof passwords = inspector) {
  const go = () => page.goto(`/__simulator/enter?as=${loginName}`)
  // An app that is just going back through the browser's history calls the first one off.
  await go().catch(go)
  await expect(page.getByRole('heading', { name: /安检|巡检/ }).first()).toBeVisible()
}

/** For journeys that aren't about the way there: a screen by its route name, on top of the home screen. */
export async function openScreen(
  page: Page,
  name: string,
  params: Record<string, unknown> = {},
  loginName?: keyof typeof passwords,
) {
  await login(page, loginName)
  await page.evaluate((target) => (window.ulmic.rootView as any).ulmOpenPage(target), { name, params })
  await page.waitForFunction((wanted) => window.ulmic.router.currentRoute.value.name === wanted, name)
}

const tell = (page: Page, action: string, data: object) =>
  page.request.post(`/__simulator/${action}`, { data })

/** Makes the simulated servers slow or failing; without an argument they work again. */
export const behave = (page: Page, behaviour: Behaviour = {}) => tell(page, 'behave', behaviour)

/**
 * Keeps the next calls whose path contains `path` on their way. The function that is answered lets them go on, and
 * ends when the page has their answers.
 */
export async function holdBack(page: Page, path: string, times = 1) {
  const held: Route[] = []
  const release = new EventEmitter()
  await page.route(
    ({ pathname }) => pathname.includes(path),
    async (route) => {
      held.push(route)
      await once(release, 'go')
      // The app may have called it off meanwhile.
      await route.continue().catch(() => {})
    },
    { times },
  )
  return async () => {
    await expect.poll(() => held.length).toBe(times)
    release.emit('go')
    await Promise.all(held.map((route) => route.request().response()))
  }
}

/** Who stands before the payment codes that are shown now and from now on. */
export const meetCustomer = (page: Page, does: Customer['does'], seconds = 0) =>
  tell(page, 'customer', { does, seconds })

/** Signs on the pad that is shown, once it has come to rest. */
export async function drawSignature(page: Page) {
  const pad = page.locator('canvas')
  await pad.hover({ position: { x: 60, y: 60 } })
  await page.mouse.down()
  await pad.hover({ position: { x: 160, y: 110 } })
  await page.mouse.up()
}

/** Taps a field that opens a picker. Until its options are there it has no arrow, and nothing opens. */
export async function openPicker(field: Locator) {
  await expect(field.locator('.van-icon-arrow')).toBeVisible()
  await field.tap()
}

/** Chooses in the wheels that a field opens. */
export async function choose(page: Page, field: string | Locator, ...options: string[]) {
  const named = (name: string) => page.locator('.tz-cell:not(.is-bare)', { hasText: name }).first()
  await openPicker(typeof field === 'string' ? named(field) : field)
  const picker = page.locator('.tz-picker').filter({ visible: true })
  await expect(picker).toBeVisible()
  for (const option of options) await picker.getByText(option, { exact: true }).tap()
  await picker.getByText('确定').tap()
  await expect(picker).toBeHidden()
}

/** Something that others do meanwhile, by the name under which a simulated server offers it. */
export async function happen(page: Page, name: string, given: Record<string, unknown> = {}) {
  expect(await tell(page, 'happen', { name, given }), name).toBeOK()
}

/** The app ends without any notice, 2 s after the last entry. Answers where it is started again. */
export async function crash(page: Page) {
  await page.waitForTimeout(2000)
  const crashed = page.waitForEvent('crash')
  const shell = await page.context().newCDPSession(page)
  shell.send('Page.crash').catch(() => {})
  await crashed
  return page.context().newPage()
}

/** What the servers were asked under a path, oldest first. */
export async function calls(page: Page, path: string): Promise<Record<string, any>[]> {
  const answer = await page.request.get('/__simulator/calls')
  const all: { path: string; params: Record<string, any> }[] = await answer.json()
  return all.filter((call) => call.path === path).map(({ params }) => params)
}
