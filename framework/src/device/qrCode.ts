import { later } from '../pagestack/ahead'

const loadCodes = later(() => import('qrcode'))

/** Of the code's width: with the highest error correction, readers make up for far more than its middle. */
const PICTURE_SHARE = 0.2

async function drawInMiddle(canvas: HTMLCanvasElement, source: string) {
  const picture = new Image()
  picture.src = source
  await picture.decode()
  const side = canvas.width * PICTURE_SHARE
  const start = (canvas.width - side) / 2
  const area = canvas.getContext('2d')!
  area.fillStyle = '#fff'
  area.fillRect(start, start, side, side)
  area.drawImage(picture, start + side * 0.1, start + side * 0.1, side * 0.8, side * 0.8)
}

/**
 * Draws a QR code into an element, in place of what it holds; emptying the element takes the code away. A `picture`
 * stands in its middle.
 */
export async function drawQrCode(element: HTMLElement, text: string, size: number, picture = '') {
  const { toCanvas } = await loadCodes()
  const canvas = document.createElement('canvas')
  await toCanvas(canvas, text, {
    width: size * Math.ceil(window.devicePixelRatio),
    margin: 2,
    errorCorrectionLevel: picture ? 'H' : 'M',
  })
  // A code without its picture is as good.
  if (picture) await drawInMiddle(canvas, picture).catch(console.error)
  canvas.style.width = canvas.style.height = `${size}px`
  element.replaceChildren(canvas)
}
