export interface PayWaitOptions<Outcome> {
  /** For how long the customer may pay. */
  seconds: number
  /** Asks the server; answers nothing while the payment is open. A question that fails is asked again. */
  ask: () => Promise<Outcome | undefined>
  /** Seconds between two questions. Default 5. */
  every?: number
  /** Asks as soon as the wait begins, not only after the first pause. */
  atOnce?: boolean
  /** Every second, with those that are left. */
  tick?: (left: number) => void
  /** The payment's end, told once, whichever question has found it out. */
  ended: (outcome: Outcome) => void
  /** Nobody has paid in time. */
  late: () => void
}

export interface PayWait {
  /** Neither counts nor asks on. The answer to a question under way still counts: the money may be there. */
  pause(): void
  /**
   * For a code that could not be taken back: asks at once and goes on, to its time and beyond. The end of the time is
   * told once.
   */
  goOn(): void
  /**
   * The question before the next charge, so that nobody pays twice. Answers whether the payment has ended, which
   * `ended` has been told by then; rejects when the server gives no answer.
   */
  hasEnded(): Promise<boolean>
  /** For a screen that is left: nothing is told any more. */
  stop(): void
}

/** Waits while a customer pays with the code on the screen: counts the seconds and asks the server. */
export function startPayWait<Outcome>(options: PayWaitOptions<Outcome>): PayWait {
  const { seconds, ask, every = 5, atOnce, tick, ended, late } = options
  let left = seconds
  let passed = 0
  let timer: ReturnType<typeof setInterval> | undefined
  let question: Promise<boolean> | undefined
  let isSettled = false
  let isOver = false

  const pause = () => clearInterval(timer)

  function settle(outcome: Outcome | undefined) {
    if (outcome === undefined || isOver) return isSettled
    if (!isSettled) {
      isSettled = true
      pause()
      ended(outcome)
    }
    return true
  }

  /** One question at a time: a slow answer is waited for, not asked for again. */
  function hasEnded() {
    question ??= ask()
      .then(settle)
      .finally(() => (question = undefined))
    return question
  }

  const askOn = () => void hasEnded().catch(() => {})

  function run(isCounting: boolean) {
    pause()
    if (isSettled || isOver) return
    timer = setInterval(() => {
      passed++
      if (isCounting && --left < 0) {
        pause()
        return late()
      }
      if (isCounting) tick?.(left)
      if (passed % every === 0) askOn()
    }, 1000)
  }

  run(true)
  if (atOnce) askOn()

  return {
    pause,
    goOn() {
      run(left >= 0)
      if (!isSettled && !isOver) askOn()
    },
    hasEnded: () => (isSettled ? Promise.resolve(true) : hasEnded()),
    stop() {
      isOver = true
      pause()
    },
  }
}
