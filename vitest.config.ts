import { playwright } from '@vitest/browser-playwright'
import { readdirSync, readFileSync } from 'node:fs'
import { defineConfig } from 'vitest/config'
import { findChromium } from './scripts/chromium.js'
import { simulatedServers } from './simulator/backend/plugin.ts'
import { appPlugins, preparedLibraries } from './vite.shared.ts'

const folders = readdirSync('.').filter((name) =>
  /^(app|framework|ulmic-mobile-ui|ruvo-.+|simulator)$/.test(name),
)

/** What a test uses that starts an app or a component, or asks the browser itself. */
const ofBrowser = /#testing|mountForm|\b(document|window|indexedDB|localStorage|sessionStorage)\b/

const browserTests = folders.flatMap((folder) =>
  (readdirSync(folder, { recursive: true }) as string[])
    .map((file) => `${folder}/${file}`)
    .filter((file) => file.endsWith('.test.ts') && ofBrowser.test(readFileSync(file, 'utf8'))),
)

export default defineConfig({
  plugins: appPlugins(),
  envDir: false,
  test: {
    // A machine that builds and tests at once may be late once; a fault is not.
    retry: process.env.CI ? 1 : 0,
    testTimeout: 45_000,
    expect: { poll: { timeout: 10_000 } },
    projects: [
      {
        extends: true,
        test: {
          name: 'rules',
          include: [`{${folders}}/**/*.test.ts`],
          exclude: browserTests,
        },
      },
      {
        extends: true,
        plugins: [simulatedServers()],
        cacheDir: process.env.VITEST_CACHE || 'node_modules/.vite-test',
        optimizeDeps: { include: preparedLibraries },
        test: {
          name: 'screens',
          include: browserTests,
          browser: {
            enabled: true,
            headless: true,
            screenshotFailures: false,
            provider: playwright({ launchOptions: { executablePath: findChromium() } }),
            instances: [{ browser: 'chromium', viewport: { width: 375, height: 667 } }],
          },
        },
      },
    ],
  },
})
