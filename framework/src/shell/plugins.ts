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
