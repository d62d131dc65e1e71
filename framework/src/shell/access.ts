import { shellPlugin } from './plugins'

type Done = () => void

const plugin = (name: string): any => window.shellPlugins?.[name]

/** The phone shell, for screens that hand something over to another app or call a plugin of their own. */
export const shell = {
  inApp: () => /tarsel-web-app/i.test(navigator.userAgent),
  /** Is another app on the phone, by its Android package or its iOS scheme? Answers false when nobody can tell. */
  appCheck(id: string, found: Done, missing: Done) {
    const checker = plugin('appAvailability')
    checker?.check(id, found, missing)
    return !!checker
  },
  /** Opens another app by an address. Answers false when the shell has nothing for that. */
  startApp(uri: string, ok?: Done, fail?: Done) {
    const launcher = plugin('startApp')
    const prepared = launcher?.set(uri) ?? launcher
    prepared?.start(ok, fail)
    return !!launcher
  },
  plugin: shellPlugin,
}
