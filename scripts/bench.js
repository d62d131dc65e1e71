// Prints the speed figures, each beside its yardstick: ratios within one run, since machines differ.
import { existsSync, mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { gzipSync } from 'node:zlib'
import { chromium } from 'playwright'
import { build } from 'vite'
import { requireChromium } from './chromium.js'
import { measureOpenings } from './openings.js'

/** What is timed as on a phone, and how much slower that is. */
const OF_PHONE = /form|keeping/
const SLOWER = 6

const project = fileURLToPath(new URL('..', import.meta.url))
const work = mkdtempSync(join(tmpdir(), 'bench-'))
process.env.VITE_PLATFORM = 'web'

/** Builds the page in a folder for production and opens it; answers the page and the scripts it loads. */
async function open(browser, folder) {
  const built = join(work, folder)
  await build({
    configFile: join(project, 'vite.config.ts'),
    root: join(project, folder),
    logLevel: 'warn',
    build: { outDir: built, emptyOutDir: true, reportCompressedSize: false },
  })
  const page = await browser.newPage()
  page.on('pageerror', (error) => console.error(error))
  const scripts = []
  await page.route('http://bench.test/**', (route) => {
    const path = join(built, new URL(route.request().url()).pathname)
    if (path.endsWith('.js')) scripts.push(path)
    // The servers can't be reached from here.
    return existsSync(path) ? route.fulfill({ path }) : route.abort()
  })
  await page.goto('http://bench.test/index.html')
  return { page, scripts }
}

const kilobytes = (scripts) =>
  scripts.reduce((sum, path) => sum + gzipSync(readFileSync(path)).length, 0) / 1000

async function measureLogin(browser) {
  // Only what the login itself asks for counts.
  await browser.addInitScript(() =>
    Object.defineProperty(navigator, 'connection', { value: { saveData: true } }),
  )
  const app = await open(browser, 'app')
  await app.page.getByRole('button', { name: '登录' }).click({ trial: true })
  const libraries = await open(browser, 'bench/libraries')
  await libraries.page.waitForLoadState('networkidle')
  return {
    what: 'JavaScript loaded until the login screen can be used, gzip',
    unit: 'kB',
    ours: kilobytes(app.scripts),
    yardstick: kilobytes(libraries.scripts),
    max: 135,
  }
}

function print(figures) {
  const rows = figures.map(({ what, unit, ours, yardstick, max, maxRatio }) => {
    const ratio = ours / yardstick
    const isMet = max ? ours <= max : ratio <= maxRatio
    const amount = (value) => `${value.toFixed(value < 10 ? 2 : 0)} ${unit}`
    const target = max ? `≤ ${max} ${unit}` : `≤ ${maxRatio} ×`
    return [what, amount(ours), amount(yardstick), `${ratio.toFixed(2)} ×`, target, isMet ? '' : 'missed']
  })
  const table = [['', 'ours', 'yardstick', 'ratio', 'target', ''], ...rows]
  const widths = table[0].map((_, column) => Math.max(...table.map((row) => row[column].length)))
  for (const row of table) {
    const cells = row.map((cell, column) =>
      column ? cell.padStart(widths[column]) : cell.padEnd(widths[column]),
    )
    console.log(cells.join('  ').trimEnd())
  }
}

const browser = await chromium.launchPersistentContext(join(work, 'profile'), {
  executablePath: requireChromium(),
  viewport: { width: 375, height: 667 },
})
try {
  const login = await measureLogin(browser)
  const { page } = await open(browser, 'bench')
  const figures = []
  const phone = await page.context().newCDPSession(page)
  for (const name of await page.evaluate(() => window.cases)) {
    await page.reload()
    // A quick machine draws a form between two pictures, and the wait for the next one would be all that counts.
    await phone.send('Emulation.setCPUThrottlingRate', { rate: OF_PHONE.test(name) ? SLOWER : 1 })
    figures.push(...(await page.evaluate((one) => window.measure(one), name)))
  }
  print([login, await measureOpenings(join(work, 'app')), ...figures])
} finally {
  await browser.close()
  rmSync(work, { recursive: true, force: true })
}
