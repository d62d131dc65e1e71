import { inShell, ulmic } from './runtime'
import { deviceReady } from './shell/events'
import { outside } from './shell/outside'
import { loadScript } from './shell/script'
import { configureWx, loadWx } from './shell/wechat'
import { ULMUtility } from './utility'

type WxStep = () => Promise<unknown>

let wxStep: WxStep = configureWx
let gate: Promise<void> = Promise.resolve()

export function setWxStep(step: WxStep) {
  if (typeof step !== 'function') throw new Error('请传入返回promise对象函数')
  wxStep = step
}

async function loadPlatform() {
  if (ulmic.runtime.env.platform === 'wx') ulmic.wx = await loadWx()
  if (inShell() && !window.shellPlugins) await loadScript(outside.shellBridge)
}

const called = (operation: (done: () => void) => void) => new Promise<void>((done) => operation(done))

/** The first screen tells which package's server answers; nothing may ask a server before that. */
function firstScreen() {
  return new Promise<void>((resolve) => {
    const timer = setInterval(() => {
      if (!ulmic.runtime.currentConfig) return
      clearInterval(timer)
      resolve()
    }, 10)
  })
}

/** Begins the start-up steps; `startupGate` opens when all have finished. */
export function startUp() {
  // Listens before the shell's script runs, which may tell at once.
  const ready = Promise.all([deviceReady(), loadPlatform()])
  const identity = ready.then(() => called(ULMUtility.resetCommonParams)).then(firstScreen)
  const constants = ready.then(() => called(ULMUtility.resetConstParams))
  const wx = identity.then(() => wxStep())
  gate = Promise.all([identity, constants, wx]).then(() => undefined)
  gate.catch((error) => console.error(error))
}

/** No screen hook and no login check runs before this has resolved. */
export const startupGate = () => gate
