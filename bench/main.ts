import type { BenchCase, Figure } from './figure'

const cases = import.meta.glob<BenchCase>('./cases/*.ts', { eager: true, import: 'default' })

async function measure() {
  const figures: Figure[] = []
  for (const run of Object.values(cases)) figures.push(...(await run()))
  return figures
}

Object.assign(window, { measure })
