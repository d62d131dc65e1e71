/*
 * Serves 45 made-up households, either filtered and cut into pages or singly by householdId, from
 * one array built when the server is set up.
 */
import { page } from '../pages.ts'
import type { SimServer } from '../types.ts'

/** A long list in pages, as products download theirs: for trying the work without a network. */
export const server: SimServer = () => {
  // Since 7 and 45 share no factor, the ids are shuffled yet unique: places 0, 1 and 7 give H100,
  // H107 and H104.
  const all = Array.from({ length: 45 }, (_, place) => ({
    householdId: `H${100 + ((place * 7) % 45)}`,
    planId: place < 40 ? 1 : 2,
    finished: place % 4 === 0 ? 1 : 0,
    userName: place % 2 ? '陈知微' : '许怀瑾',
    unitNo: place % 3 ? '1' : '',
    remark: null,
  }))

  return {
    '/lab/households': ({ params }) => {
      // True when the filter is absent or blank, which lets every row pass it.
      const asked = (name: 'planId' | 'finished') => params[name] === undefined || params[name] === ''
      const rows = all.filter((row) =>
        (['planId', 'finished'] as const).every((name) => asked(name) || String(row[name]) === params[name]),
      )
      return page(rows, params)
    },
    '/lab/household': ({ params }) => all.find(({ householdId }) => householdId === params.householdId),
  }
}
