/** What runs behind a record's screen: no part of what is saved with it. */
interface Backstage {
  /** Writes of drafts come one after another: one must not come back after its deletion. */
  writing: Promise<unknown>
  /** Each load has a number: what comes late for an older one changes nothing. */
  load: number
  /** The record is on its way: its time of inspection no longer changes. */
  isSubmitting: boolean
  /** Drops the position that is still being looked for. */
  forgetPosition: () => void
}

const all = new WeakMap<object, Backstage>()

export function backstage(screen: object) {
  const known = all.get(screen)
  if (known) return known
  const fresh: Backstage = {
    writing: Promise.resolve(),
    load: 0,
    isSubmitting: false,
    forgetPosition: () => {},
  }
  all.set(screen, fresh)
  return fresh
}
