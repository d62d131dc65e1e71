import { toPlain } from '#framework'

type Row = Record<string, any>

const text = (value: unknown) => JSON.stringify(value ?? '')

/**
 * What the server knows by now, with what was typed on top of what it knew before: whoever looks away from a popup, or
 * has his app ended, goes on where he was.
 */
export function withTyped(found: Row, held: Row = {}, known: Row = {}): Row {
  const typed = Object.entries(held).filter(([name, value]) => text(value) !== text(known[name]))
  return { ...found, ...toPlain(Object.fromEntries(typed)) }
}
