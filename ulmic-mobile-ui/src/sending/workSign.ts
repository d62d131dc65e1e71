import { toast, type ToastHandle } from '#framework'

/** The button that was tapped last; a tap on anything else leaves none. */
let tapped: Element | null | undefined

export function followTaps() {
  document.addEventListener(
    'click',
    ({ target }) => (tapped = (target as Element).closest('.van-button')),
    true,
  )
}

/** Takes away the toast that says that something works, while that is the sign. */
let closeToast: ToastHandle | undefined

/** A message that the user is reading stays until it goes by itself. */
function showToast() {
  if (toast.isShown()) {
    const timer = setTimeout(showToast, 500)
    closeToast = () => clearTimeout(timer)
  } else {
    // What is under way closes its screen itself, and may ask the user something.
    closeToast = toast.loading('', { forbidClick: false })
  }
}

/** Says that something is under way: on the button that was tapped, or else in a toast. Answers how to end that. */
export function showWork(): () => void {
  const button = tapped
  tapped = undefined
  // A dialog that waits for the end of its answer says so itself.
  if (button?.closest('.van-dialog')) return () => {}
  if (button?.isConnected) {
    button.setAttribute('aria-busy', 'true')
    return () => button.removeAttribute('aria-busy')
  }
  showToast()
  return () => {
    closeToast?.()
    closeToast = undefined
  }
}

/** A question takes the toast's place until it is answered; its own buttons start no work. */
export function pauseWork() {
  closeToast?.()
  return () => {
    tapped = undefined
    if (closeToast) showToast()
  }
}
