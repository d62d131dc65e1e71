/** The browser has nothing to draw, or `patience` is at its end. */
export function whenIdle(patience?: number) {
  // Safari can't tell.
  const ask = (window as Partial<Window>).requestIdleCallback
  return new Promise<unknown>((resolve) =>
    ask ? ask(resolve, { timeout: patience }) : setTimeout(resolve, 200),
  )
}
