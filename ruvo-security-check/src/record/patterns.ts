/**
 * Rules of a form look at the answer that is sent: the ids of the chosen options, joined by "|". They must compare
 * whole ids, or 11 counts as 1.
 */
const anyOf = (ids: (string | number)[]) =>
  `(${ids.map((id) => String(id).replace(/[\\^$.*+?()[\]{}|/-]/g, '\\$&')).join('|')})`

/** One of these was chosen. */
export const chosen = (ids: (string | number)[]) => `(^|\\|)${anyOf(ids)}(\\||$)`

/** Something else than these was typed. */
export const typed = (ids: (string | number)[]) => (ids.length ? `(^|\\|)(?!${anyOf(ids)}(\\||$))[^|]` : '.')

/** There is an answer, and it is none of these. */
export const allBut = (ids: (string | number)[]) => `^(?!${anyOf(ids)}$).`
