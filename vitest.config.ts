import { playwright } from '@vitest/browser-playwright'
import { defineConfig } from 'vitest/config'
import { findChromium } from './scripts/chromium.js'
import { simulatedServers } from './simulator/backend/plugin.ts'
import { appPlugins, preparedLibraries } from './vite.shared.ts'

export default defineConfig({
  plugins: [...appPlugins(), simulatedServers()],
  envDir: false,
  cacheDir: process.env.VITEST_CACHE || 'node_modules/.vite-test',
  optimizeDeps: { include: preparedLibraries },
  test: {
    // A machine that builds and tests at once may be late once; a fault is not.
    retry: process.env.CI ? 1 : 0,
    include: ['{app,framework,ulmic-mobile-ui,ruvo-*,simulator}/**/*.test.ts'],
    browser: {
      enabled: true,
      headless: true,
      screenshotFailures: false,
      provider: playwright({ launchOptions: { executablePath: findChromium() } }),
      instances: [{ browser: 'chromium', viewport: { width: 375, height: 667 } }],
    },
  },
})
