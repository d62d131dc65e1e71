import { askPlugin, shellPlugin } from './plugins'

/** The shell's general plugins, whatever each shell calls them. */

export function downloadTo(
  source: string,
  target: string,
  ok: (path: string) => void,
  fail: (code: unknown) => void,
) {
  const trustAllHosts = false
  shellPlugin('fileTransfer').download(
    source,
    target,
    (entry: any) => ok(entry?.fullPath || entry?.toURL?.() || ''),
    (error: any) => fail(error?.code),
    trustAllHosts,
  )
}

/** The answer of `locationSettings.status` after which asking the user again is no use. */
export const DENIED_FOR_GOOD = 'DENIED_ALWAYS'

type LocationQuestion =
  'isAuthorized' | 'isEnabled' | 'status' | 'requestAuthorization' | 'openDeviceSettings' | 'openAppSettings'

/** May the app use the phone's position? Asks, or opens the settings that decide it. */
export const locationSettings = (question: LocationQuestion) => askPlugin('locationSettings', question)

/** The shell's own dialog; answers the place of the pressed button, from 1. */
export const confirmInShell = (message: string, title: string, buttons: string[]) =>
  new Promise<number>((resolve) => shellPlugin('dialogs').confirm(message, resolve, title, buttons))
