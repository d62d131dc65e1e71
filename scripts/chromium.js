import { execFileSync, spawnSync } from 'node:child_process'
import { accessSync, constants } from 'node:fs'
import { delimiter, join } from 'node:path'

/** The one without windows comes first: it takes half the time. */
const NAMES = [
  'chromium-headless-shell',
  'chromium',
  'chromium-browser',
  'google-chrome-stable',
  'google-chrome',
]

function runnable(file) {
  try {
    accessSync(file, constants.X_OK)
    return true
  } catch {
    return false
  }
}

/** The Chromium named by CHROMIUM, else the first on the PATH, else undefined. */
export function findChromium() {
  if (process.env.CHROMIUM) return process.env.CHROMIUM
  for (const folder of (process.env.PATH || '').split(delimiter)) {
    for (const name of NAMES) {
      const file = join(folder, name)
      if (runnable(file)) return file
    }
  }
  return undefined
}

/** Finds Chromium, installing it from the system's packages where that is possible; ends the process else. */
export function requireChromium() {
  const found = findChromium()
  if (found) return found
  if (process.getuid?.() === 0 && spawnSync('apt-get', ['--version']).status === 0) {
    console.log('Chromium is missing, installing it')
    const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' }
    const options = { env, stdio: ['ignore', 'ignore', 'inherit'] }
    try {
      execFileSync('apt-get', ['update', '-q'], options)
      execFileSync('apt-get', ['install', '-y', '-q', 'chromium-headless-shell', 'fonts-noto-cjk'], options)
    } catch {
      // told below
    }
    const installed = findChromium()
    if (installed) return installed
  }
  console.error('The tests need Chromium: install it, or name its program in the variable CHROMIUM.')
  process.exit(1)
}
