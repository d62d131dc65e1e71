import { shellPlugin } from './plugins'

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
    (entry: any) => ok(entry?.toURL?.() ?? entry?.fullPath ?? ''),
    (error: any) => fail(error?.code),
    trustAllHosts,
  )
}
