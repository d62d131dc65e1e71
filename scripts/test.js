// Runs the checks in order and stops at the first that fails.
import { spawnSync } from 'node:child_process'
import { requireChromium } from './chromium.js'

process.env.CHROMIUM = requireChromium()

for (const step of ['typecheck', 'lint', 'test:unit', 'test:e2e']) {
  console.log(`\n> ${step}`)
  const { status } = spawnSync('npm', ['run', '--silent', step], { stdio: 'inherit' })
  if (status !== 0) process.exit(status || 1)
}
