import type { ComponentPublicInstance } from 'vue'

type Hook<T = unknown> = (this: ComponentPublicInstance) => T

/** Answered by a component's options and those of its mixins; `this` is the component. */
export interface ScreenHooks {
  /** First display of a screen, once for every other component. */
  ulmReady?(): unknown
  /** Every display. */
  ulmShow?(): unknown
  /**
   * The moment to put a draft away: another screen is about to cover this one, the login that opens by itself too, or
   * the app goes to the background, where the phone may end it, or the user pauses after an entry. It may come several
   * times for the same data. Answers a promise where the draft is written later. The screen's own data are kept anyway.
   */
  ulmKeep?(): unknown
  /** May the user go back? Answer through the callback, now or later. */
  ulmBack?(answer: (agreed: boolean) => void): unknown
  ulmStatusTap?(): unknown
  ulmIsTabbarContainer?(): boolean
  ulmIsTabbarPage?(): boolean
  /**
   * For a screen that reads the tenant's switches only where it draws: it is displayed at once, and follows them as they
   * come. A record waits for them, since they tell what it has to hold.
   */
  ulmFollowsFlags?(): boolean
  /** Data keys that start afresh when the screen is shown again. */
  ulmIgnore?(): string[]
  /**
   * For a component inside a screen, such as a popup with a form: its data are kept with the screen's, by this name. With
   * the record's id in it, nothing typed for one record meets another. Opened again, it has what it held when it was
   * closed: what was sent or given up it takes out before.
   */
  ulmPart?(): string
}

/** Hooks that a component shares with its mixins, the inherited ones first. */
export const SHARED_HOOKS = ['ulmReady', 'ulmShow', 'ulmKeep', 'ulmIgnore'] as const

export function mergeHooks<T = unknown>(inherited: unknown, own?: unknown) {
  return [inherited, own].flat().filter((hook) => !!hook) as Hook<T>[]
}

/** Answers what the hooks answer. */
export function runHooks(component: ComponentPublicInstance, hooks: unknown): unknown[] {
  try {
    return mergeHooks(hooks).map((hook) => hook.call(component))
  } catch (error) {
    console.error(error)
    return []
  }
}

/** Data keys that start afresh. */
export const ignoredBy = (component: ComponentPublicInstance) =>
  mergeHooks<string[]>(component.$options.ulmIgnore).flatMap((hook) => hook.call(component))
