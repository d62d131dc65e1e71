import { inShell } from '../runtime'

const READY = 'deviceready'
const BACK = 'backbutton'

/** Resolves once the phone shell's plugins can be called; at once outside the shell. */
export function deviceReady() {
  if (!inShell()) return Promise.resolve()
  return new Promise<void>((resolve) => document.addEventListener(READY, () => resolve(), { once: true }))
}

/** Takes the place of the shell's own back action. */
export function onBackButton(act: () => void) {
  if (inShell()) document.addEventListener(BACK, act)
}
