import { timeInTurns } from './figure'

/** Until hooks, redraws and the layout that follow from a change are done. */
export function settled() {
  return new Promise<void>((resolve) => {
    const { port1, port2 } = new MessageChannel()
    port1.onmessage = () => {
      port1.close()
      resolve()
    }
    port2.postMessage(document.body.offsetHeight)
  })
}

export async function press(input: HTMLInputElement | HTMLTextAreaElement) {
  input.value += '1'
  input.dispatchEvent(new InputEvent('input', { data: '1', bubbles: true }))
  await settled()
}

const KEYS = 10

/** Milliseconds from a key press to the next picture. One alone is shorter than the clock can tell. */
export async function pressTime(input: HTMLInputElement | HTMLTextAreaElement) {
  const [time] = await timeInTurns(20, async () => {
    for (let count = 0; count < KEYS; count++) await press(input)
  })
  return time / KEYS
}
