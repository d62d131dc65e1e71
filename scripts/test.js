// `npm test` checks everything; `npm test -- security-check` runs one package's tests and journeys.
import { spawn } from 'node:child_process'
import { readFileSync } from 'node:fs'
import { requireChromium } from './chromium.js'

/** The journeys' build is made beside the other steps, in the folder of their port. */
const PORT = process.env.E2E_PORT || '5199'
const env = { ...process.env, CHROMIUM: requireChromium(), PORT, E2E_PORT: PORT, E2E_BUILT: 'true' }
const build = 'vite build --mode lab --logLevel error'

/** Runs a step; its output comes in one piece at its end, unless it runs alone. */
function run(command, isAlone = false) {
  return new Promise((resolve) => {
    const [program, ...parts] = command.split(' ')
    const child = spawn('npx', [program, ...parts], {
      env,
      stdio: isAlone ? 'inherit' : 'pipe',
    })
    const output = []
    child.stdout?.on('data', (part) => output.push(part))
    child.stderr?.on('data', (part) => output.push(part))
    child.on('close', (code) => {
      if (!isAlone) console.log(`\n> ${command}\n${Buffer.concat(output)}`)
      resolve(code === 0)
    })
  })
}

/** The package by the name under which its neighbours import it. */
function folderOf(name) {
  const { imports } = JSON.parse(readFileSync(new URL('../package.json', import.meta.url), 'utf8'))
  const entry = imports[`#${name}`]
  if (entry) return entry.split('/')[1]
  console.error(`There is no package ${name}; there are ${Object.keys(imports).join(', ')}`)
  process.exit(1)
}

const [name] = process.argv.slice(2)
const before = name
  ? [`vitest run ${folderOf(name)}/ --passWithNoTests`]
  : ['vue-tsc --noEmit', 'eslint . --max-warnings 0', 'prettier --check --log-level warn .', 'vitest run']
const passed = await Promise.all([...before, build].map((step) => run(step)))
if (passed.includes(false)) process.exit(1)

console.log('\n> playwright test')
const journeys = name ? `playwright test e2e/${name}/ --pass-with-no-tests` : 'playwright test'
if (!(await run(journeys, true))) process.exit(1)
