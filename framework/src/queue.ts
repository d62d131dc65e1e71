export type QueueTask = (next: () => void, stop: () => void) => void

/** Runs the tasks one after another; the caller's list empties as the batch runs. */
export function batchSerialQueue<C = undefined>(
  tasks: QueueTask[],
  progress?: (waiting: number) => void,
  done?: (ctx?: C) => void,
  fail?: (ctx?: C) => void,
  ctx?: C,
) {
  let running = false
  let again = false

  // A loop rather than recursion: thousands of tasks may each go on without waiting.
  const step = () => {
    again = true
    if (running) return
    running = true
    try {
      while (again) {
        again = false
        const task = tasks.shift()
        if (!task) {
          done?.(ctx)
          break
        }
        progress?.(tasks.length)
        let called = false
        const once = (act: () => void) => () => {
          if (called) return
          called = true
          act()
        }
        task(
          once(step),
          once(() => fail?.(ctx)),
        )
      }
    } finally {
      running = false
    }
  }

  try {
    step()
  } catch (error) {
    console.log(error)
    fail?.(ctx)
  }
}

const PARALLEL = 4

/** Runs up to four tasks at a time. */
export function batchParallelQueue<C = undefined>(
  tasks: QueueTask[],
  progress?: (waiting: number) => void,
  done?: (ctx?: C) => void,
  fail?: (ctx?: C) => void,
  ctx?: C,
) {
  let unfinished = tasks.length
  let running = 0
  let stopped = false

  const stop = () => {
    if (stopped) return
    stopped = true
    fail?.(ctx)
  }
  const start = () => {
    while (!stopped && running < PARALLEL && tasks.length) {
      const task = tasks.shift()!
      progress?.(tasks.length)
      running++
      task(() => {
        running--
        unfinished--
        if (stopped) return
        if (unfinished === 0) done?.(ctx)
        else start()
      }, stop)
    }
  }

  if (!unfinished) return done?.(ctx)
  try {
    start()
  } catch (error) {
    console.log(error)
    stop()
  }
}

export interface PromiseQueue {
  add: <T>(task: () => Promise<T>) => Promise<T>
}

/** A queue that runs at most `atOnce` of the added functions at a time, in the order of adding. */
export function batchSerialPromiseQueue(atOnce = 1, mayWait = Infinity): PromiseQueue {
  const waiting: (() => void)[] = []
  let running = 0

  const startNext = () => {
    if (running >= atOnce) return
    const start = waiting.shift()
    if (!start) return
    running++
    start()
  }

  return {
    add: (task) =>
      new Promise((resolve, reject) => {
        if (running >= atOnce && waiting.length >= mayWait) return reject(new Error('队列已满'))
        waiting.push(() => {
          const end = () => {
            running--
            startNext()
          }
          Promise.resolve().then(task).then(resolve, reject).then(end, end)
        })
        startNext()
      }),
  }
}
