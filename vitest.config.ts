import { playwright } from '@vitest/browser-playwright'
import { configDefaults, defineConfig } from 'vitest/config'
import { findChromium } from './scripts/chromium.js'
import { simulatedServers } from './simulator/backend/plugin.ts'
import { appPlugins, preparedLibraries } from './vite.shared.ts'

/** A test that starts an app or a component, or asks the browser itself, says so in its name. */
const IN_BROWSER = '**/*.browser.test.ts'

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
          include: ['**/*.test.ts'],
          exclude: [...configDefaults.exclude, IN_BROWSER],
        },
      },
      {
        extends: true,
        plugins: [simulatedServers()],
        cacheDir: process.env.VITEST_CACHE || 'node_modules/.vite-test',
        optimizeDeps: { include: preparedLibraries },
        test: {
          name: 'screens',
          include: [IN_BROWSER],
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
