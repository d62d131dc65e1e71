import { nextTick } from 'vue'

/** Brings the first message about a field into sight, once it is drawn: why a form doesn't go out. */
export async function showFirstFault(form: HTMLElement) {
  await nextTick()
  const messages = form.querySelectorAll<HTMLElement>('.tz-cell__message:not(:empty), .tz-album__label')
  const shown = [...messages].find((message) => message.offsetParent)
  shown?.scrollIntoView({ block: 'center', behavior: 'smooth' })
}
