export type QueueTask = (next: () => void, stop: () => void) => void

/** A batch of tasks, so many at a time; the caller's list empties as it runs. It ends once, with `done` or `fail`. */
function batchQueue(atOnce: number) {
  return <C = undefined>(
    tasks: QueueTask[],
    progress?: (waiting: number) => void,
    done?: (ctx?: C) => void,
    fail?: (ctx?: C) => void,
    ctx?: C,
  ) => {
    let running = 0
    let starting = false
    let ended = false

    const end = (tell?: (ctx?: C) => void) => {
      if (ended) return
      ended = true
      tell?.(ctx)
    }
    // A loop rather than recursion: thousands of tasks may each go on without waiting.
    const start = () => {
      if (starting) return
      starting = true
      try {
        while (!ended && running < atOnce && tasks.length) {
          const task = tasks.shift()!
          progress?.(tasks.length)
          running++
          let finished = false
          const next = () => {
            if (finished) return
            finished = true
            running--
            start()
          }
          task(next, () => end(fail))
        }
      } finally {
        starting = false
      }
      if (!running && !tasks.length) end(done)
    }

    try {
      start()
    } catch (error) {
      console.log(error)
      end(fail)
    }
  }
}

export const batchSerialQueue = batchQueue(1)
export const batchParallelQueue = batchQueue(4)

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
