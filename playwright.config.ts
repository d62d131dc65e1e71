/*
 * Runs the tests in `e2e` at phone size against a preview server that Playwright starts itself,
 * after a build unless `E2E_BUILT` is set.
 */
import { defineConfig } from '@playwright/test'
import { findChromium } from './scripts/chromium.js'

/**
 * An unset or non-numeric `E2E_PORT` gives NaN, which falls through to 5199, as 0 does.
 */
const port = Number(process.env.E2E_PORT) || 5199

export default defineConfig({
  testDir: 'e2e',
  // Long enough for a machine that does other work too.
  timeout: 90_000,
  expect: { timeout: 20_000 },
  fullyParallel: true,
  workers: '100%',
  retries: process.env.CI ? 1 : 0,
  reporter: [['list']],
  use: {
    baseURL: `http://127.0.0.1:${port}/`,
    viewport: { width: 375, height: 667 },
    hasTouch: true,
    locale: 'zh-CN',
    timezoneId: 'Asia/Shanghai',
    launchOptions: { executablePath: findChromium() },
  },
  webServer: {
    command: `${process.env.E2E_BUILT ? '' : 'npx vite build --mode lab --logLevel error && '}npx vite preview --mode lab`,
    env: { PORT: String(port) },
    url: `http://127.0.0.1:${port}/`,
    reuseExistingServer: false,
    timeout: 120_000,
  },
})
