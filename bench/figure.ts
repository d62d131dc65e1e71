/** One row of the table: how we do, beside the least that the same thing could cost. */
export interface Figure {
  what: string
  unit: string
  ours: number
  yardstick: number
  /** How many times the yardstick we may take. */
  maxRatio?: number
  /** Or how much it may be, whatever the yardstick says. */
  max?: number
}

/** A module in `cases/` exports one of these; it runs in the browser, in code built for production. */
export type BenchCase = () => Promise<Figure[]>

const median = (values: number[]) => values.sort((a, b) => a - b)[Math.floor(values.length / 2)]

/** Milliseconds that each of the tasks takes, measured in turns so that all meet the same machine. */
export async function timeInTurns(rounds: number, ...tasks: ((round: number) => Promise<unknown>)[]) {
  const times: number[][] = tasks.map(() => [])
  for (let round = 0; round < rounds; round++) {
    for (const [index, task] of tasks.entries()) {
      const start = performance.now()
      await task(round)
      times[index].push(performance.now() - start)
    }
  }
  return times.map(median)
}
