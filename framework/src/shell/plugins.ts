import { keepSoon } from '../pagestack/keep'

/** A plugin of the phone shell: operations that answer through callbacks. */
export type ShellPlugin = Record<string, (...args: any[]) => void>

declare global {
  interface Window {
    /** The registry that the shell's bridge script puts on the page. */
    shellPlugins?: Record<string, ShellPlugin>
  }
}

/** The plugin of that name; a missing one is an exception, which every service turns into its own answer. */
export function shellPlugin(name: string): ShellPlugin {
  const plugin = window.shellPlugins?.[name]
  if (!plugin) throw new Error(`缺少插件${name}`)
  return plugin
}

/** Plugins answer records as JSON text, some as records. */
export function readAnswer(answer: unknown): any {
  if (typeof answer !== 'string') return answer
  try {
    return JSON.parse(answer)
  } catch {
    return answer
  }
}

/** These take their callbacks first and the request last; all others take the request first. */
const CALLBACKS_FIRST = [
  'barcodeScanner',
  'geolocation',
  'geolocation_new',
  'hyprinter',
  'open',
  'pickerImage',
  'readWrite',
  'uploadImage',
]

/**
 * One answer of a plugin. Its failure rejects with the plugin's own reason, a missing plugin with an `Error`. What was
 * scanned, read or spoken is an entry like any other.
 */
export function askPlugin(name: string, operation: string, request: unknown = {}): Promise<any> {
  return new Promise((ok, fail) => {
    const plugin = shellPlugin(name)
    if (CALLBACKS_FIRST.includes(name)) plugin[operation](ok, fail, request)
    else plugin[operation](request, ok, fail)
  }).finally(keepSoon)
}

/** What a plugin's answer or failure, or an exception, says to the user. */
export function messageOf(answer: unknown): string {
  const told = readAnswer(answer)
  return String((typeof told === 'object' ? told?.message : told) ?? '')
}
