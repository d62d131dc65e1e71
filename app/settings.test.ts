/*
 * Builds the settings module alone, in memory and with stubbed variables, and searches the code
 * that comes out: the tenant must be in it, the two variables that the settings don't read must
 * not.
 */
import { build, type Rollup } from 'vite'
import { afterEach, expect, test, vi } from 'vitest'

afterEach(() => vi.unstubAllEnvs())

test('a build carries the settings that it reads, and nothing else of the machine that made it', async () => {
  vi.stubEnv('VITE_TENANT_ID', 'selva')
  vi.stubEnv('VITE_TEST_AUTHORIZATION', 'of the test page')
  vi.stubEnv('VITE_UNKNOWN', 'of the machine')
  const built = await build({
    configFile: false,
    envDir: false,
    logLevel: 'silent',
    build: { write: false, rolldownOptions: { input: 'app/settings.ts', preserveEntrySignatures: 'strict' } },
  })
  const [{ code }] = (built as Rollup.RollupOutput).output
  expect(code).toContain('selva')
  expect(code).not.toMatch(/of the (test page|machine)/)
})
