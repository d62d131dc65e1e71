/** What runs behind a record's screen: no part of what is saved with it. */
interface Backstage {
  /** Each load has a number: what comes late for an older one changes nothing. */
  load: number
  /** Drops the position that is still being looked for. */
  forgetPosition: () => void
}

const all = new WeakMap<object, Backstage>()

export function backstage(screen: object) {
  const known = all.get(screen)
  if (known) return known
  const fresh: Backstage = { load: 0, forgetPosition: () => {} }
  all.set(screen, fresh)
  return fresh
}
