import { shellPlugin } from './plugins'

type Done = () => void

/** The phone shell, for screens that hand something over to another app or call a plugin of their own. */
export const shell = {
  inApp: () => /tarsel-web-app/i.test(navigator.userAgent),
  /** Answers false when the shell can't tell. */
  appCheck: (_id: string, _found: Done, _missing: Done): boolean => false,
  startApp: (_uri: string, _ok?: Done, _fail?: Done): boolean => false,
  plugin: shellPlugin,
}
