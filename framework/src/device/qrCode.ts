import { later } from '../pagestack/ahead'

const loadCodes = later(() => import('qrcode'))

/** Draws a QR code into an element, in place of what it holds; emptying the element takes the code away. */
export async function drawQrCode(element: HTMLElement, text: string, size: number) {
  const { toCanvas } = await loadCodes()
  const canvas = document.createElement('canvas')
  await toCanvas(canvas, text, { width: size * Math.ceil(window.devicePixelRatio), margin: 2 })
  canvas.style.width = canvas.style.height = `${size}px`
  element.replaceChildren(canvas)
}
