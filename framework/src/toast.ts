import { closeToast, showToast, type ToastOptions } from 'vant'

export const DefaultToastTime = 2000

export interface ToastExtras {
  /** The toast blocks taps while it is shown. */
  forbidClick?: boolean
}

/** Takes away this very toast; a newer one stays. */
export type ToastHandle = () => void

type ToastCallback = () => void

let latest = 0
let endsAt = 0
let oneMore = 0

function open(options: ToastOptions): ToastHandle {
  const mine = ++latest
  endsAt = options.duration ? Date.now() + options.duration : Infinity
  showToast(options)
  return () => {
    if (mine === latest) toast.clear()
  }
}

function told(type: ToastOptions['type']) {
  return (message?: unknown, callback?: ToastCallback, extras: ToastExtras = {}) => {
    // The control kit starts its clock anew only for a toast that differs; the same text again must last as long.
    oneMore = 1 - oneMore
    const duration = DefaultToastTime + oneMore
    open({ type, message: String(message ?? ''), duration, ...extras })
    // On its own timer: the caller goes on even when another toast has taken this one's place.
    if (callback) setTimeout(callback, DefaultToastTime)
  }
}

/** The app's toasts. Each takes the place of the one before; a callback runs `DefaultToastTime` later. */
export const toast = {
  show: told('text'),
  success: told('success'),
  fail: told('fail'),
  /** Blocks taps, unless told otherwise, and stays until the returned handle, `clear` or the next toast takes it away. */
  loading: (message = '', extras: ToastExtras = {}) =>
    open({ type: 'loading', message, forbidClick: true, duration: 0, ...extras }),
  isShown: () => Date.now() < endsAt,
  clear: () => {
    latest++
    endsAt = 0
    closeToast()
  },
}

/** What takes longer shows that it is coming. */
const SLOW = 500

/** For a wait that is mostly short: the function that is answered ends it, and takes the sign away. */
export function showWhenSlow(): ToastHandle {
  let hide: ToastHandle | undefined
  const timer = setTimeout(() => (hide = toast.loading('', { forbidClick: false })), SLOW)
  return () => {
    clearTimeout(timer)
    hide?.()
  }
}
