import { chromium } from 'playwright'
import { preview } from 'vite'
import { requireChromium } from './chromium.js'

/** A phone of the middle class on a slow network. */
const SLOWER = 6
const NETWORK = { offline: false, latency: 100, downloadThroughput: 200_000, uploadThroughput: 100_000 }

const PORT = 5198
const ROUNDS = 3

/** Longer than a change of screens takes. */
const REST = 1200

/** Entries of the user's own page, each with what its screen shows when it can be used. */
const SCREENS = [
  ['考勤管理', '说明内容'],
  ['审批', '抄送我的'],
  ['设置', '修改密码'],
]

const median = (values) => values.sort((a, b) => a - b)[Math.floor(values.length / 2)]

async function slowPhone(browser) {
  const context = await browser.newContext({ viewport: { width: 375, height: 667 }, locale: 'zh-CN' })
  const page = await context.newPage()
  const devtools = await context.newCDPSession(page)
  await devtools.send('Network.enable')
  await devtools.send('Network.emulateNetworkConditions', NETWORK)
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: SLOWER })
  return page
}

/** Logs in, and waits until the app has fetched what it fetches ahead. */
async function logIn(page) {
  let lastRequest = Date.now()
  page.on('request', () => (lastRequest = Date.now()))
  await page.goto(`http://127.0.0.1:${PORT}/`)
  await page.getByRole('tab', { name: '账号登录' }).click()
  await page.getByPlaceholder('请输入帐号').fill('linxz')
  await page.getByPlaceholder('请输入密码').fill('qichuan-1')
  await page.getByRole('button', { name: '登录', exact: true }).click()
  await page.getByRole('tab', { name: '我的' }).click()
  while (Date.now() - lastRequest < 3000) await page.waitForTimeout(100)
}

/** Milliseconds from the taps until the screens can be used. */
async function openAll(page) {
  let sum = 0
  for (const [entry, content] of SCREENS) {
    const start = Date.now()
    await page.getByText(entry, { exact: true }).click()
    await page.getByText(content).or(page.getByPlaceholder(content)).first().waitFor()
    sum += Date.now() - start
    await page.waitForTimeout(REST)
    await page.getByText('返回').click()
    await page.waitForTimeout(REST)
  }
  return sum
}

/** Opens screens of the built app in `folder` that were never opened before, and then the same ones again. */
export async function measureOpenings(folder) {
  const server = await preview({ build: { outDir: folder }, preview: { port: PORT }, logLevel: 'warn' })
  const browser = await chromium.launch({ executablePath: requireChromium() })
  const first = []
  const second = []
  try {
    for (let round = 0; round < ROUNDS; round++) {
      const page = await slowPhone(browser)
      await logIn(page)
      first.push(await openAll(page))
      second.push(await openAll(page))
      await page.context().close()
    }
  } finally {
    await browser.close()
    await server.close()
  }
  return {
    what: 'first opening of three screens, slow phone and network; their second opening',
    unit: 'ms',
    ours: median(first),
    yardstick: median(second),
    maxRatio: 1.5,
  }
}
