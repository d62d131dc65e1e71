import type { BenchCase } from './figure'

const cases = import.meta.glob<BenchCase>('./cases/*.ts', { eager: true, import: 'default' })

/** One case a page: what an earlier one left in memory would count against the next. */
Object.assign(window, { cases: Object.keys(cases), measure: (name: string) => cases[name]() })
