/** Height of a title, in pixels. */
const LINE = 44
/** Milliseconds that a title stands still, and that it takes to the next one. */
const REST = 500
const STEP = LINE / 0.036

/** A round of the ticker: each title rests, then the next one moves up into its place. */
export function tickerFrames(titles: number) {
  const duration = titles * (REST + STEP)
  const frames = Array.from({ length: titles }, (_, index) => {
    const start = index * (REST + STEP)
    const transform = `translateY(${-index * LINE}px)`
    return [
      { transform, offset: start / duration },
      { transform, offset: (start + REST) / duration },
    ]
  }).flat()
  return { duration, frames: [...frames, { transform: `translateY(${-titles * LINE}px)`, offset: 1 }] }
}
