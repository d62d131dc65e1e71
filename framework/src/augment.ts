import type { formatTime } from './time'
import type { Store } from 'vuex'
import type { ScreenHooks } from './pagestack/hooks'
import type { pageStackMethods } from './pagestack/mixin'
import type { Services } from './plugin'

type PageStackMethods = {
  [K in keyof typeof pageStackMethods]: (
    ...args: Parameters<OmitThisParameter<(typeof pageStackMethods)[K]>>
  ) => void
}

/** What the install steps put on every component, and the hooks that a component may answer. */
declare module 'vue' {
  interface ComponentCustomProperties extends Services, PageStackMethods {
    $store: Store<any>
    $date: typeof formatTime
  }
  // eslint-disable-next-line @typescript-eslint/no-empty-object-type
  interface ComponentCustomOptions extends ScreenHooks {}
}
