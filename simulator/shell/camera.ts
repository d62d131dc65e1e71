/**
 * Paints a made-up photo of a gas meter, with a watermark if one is asked for, and gives it as a
 * JPEG blob; scaled() makes a resized JPEG from a picture. Later drawing covers earlier drawing,
 * so the order runs from the wall to the lettering. Pen settings stay in force until changed,
 * which is why the watermark sets its own alignment after the meter's centred text.
 */
const WIDTH = 1080
const HEIGHT = 1440

export interface Watermark {
  watermark: string
  watermarkFontSize: number
  watermarkColor: string
}

function box(pen: CanvasRenderingContext2D, colour: string, place: [number, number, number, number]) {
  pen.fillStyle = colour
  pen.fillRect(...place)
}

/** A gas meter on a wall, between its pipes. */
function drawMeter(pen: CanvasRenderingContext2D) {
  const wall = pen.createLinearGradient(0, 0, WIDTH, HEIGHT)
  wall.addColorStop(0, '#e9e4d8')
  wall.addColorStop(1, '#c6beab')
  pen.fillStyle = wall
  pen.fillRect(0, 0, WIDTH, HEIGHT)
  // The pipes reach down to 420, and the case drawn next starts at 400 and covers their ends.
  for (const x of [330, 690]) box(pen, '#d9a514', [x, 0, 60, 420])
  box(pen, '#9aa3ad', [200, 400, 680, 640])
  box(pen, '#eef1f4', [215, 415, 650, 610])
  box(pen, '#1d2329', [290, 520, 500, 130])

  pen.textAlign = 'center'
  pen.textBaseline = 'middle'
  pen.font = '600 92px monospace'
  // A whole number below 4,000,000, filled up to eight digits: 1234567 becomes 01234567, with
  // 01234 in white and 567 in red.
  const digits = String(Math.floor(Math.random() * 4e6)).padStart(8, '0')
  digits.split('').forEach((digit, place) => {
    pen.fillStyle = place < 5 ? '#fff' : '#ff6b5e'
    pen.fillText(digit, 325 + place * 61, 588)
  })
  pen.fillStyle = '#3b4650'
  pen.font = '44px sans-serif'
  pen.fillText('m³', 750, 700)
  pen.fillText('膜式燃气表  G2.5', 540, 800)
  pen.font = '34px sans-serif'
  pen.fillText('Qmax 4 m³/h   Pmax 10 kPa', 540, 870)
}

function drawWatermark(pen: CanvasRenderingContext2D, request: Watermark) {
  const lines = request.watermark.split('\n')
  const size = request.watermarkFontSize
  pen.font = `${size / 2}px sans-serif`
  pen.textAlign = 'left'
  pen.fillStyle = request.watermarkColor
  pen.shadowColor = '#000'
  pen.shadowBlur = 6
  // The last line sits 50 pixels above the bottom and the others are stacked over it. For three
  // lines at size 60 the step is 42, which puts them at 1306, 1348 and 1390.
  lines.forEach((line, place) =>
    pen.fillText(line, 40, HEIGHT - 50 - (lines.length - 1 - place) * size * 0.7),
  )
}

export function takePicture(request: Watermark) {
  const canvas = document.createElement('canvas')
  canvas.width = WIDTH
  canvas.height = HEIGHT
  const pen = canvas.getContext('2d')!
  drawMeter(pen)
  if (request.watermark) drawWatermark(pen, request)
  return new Promise<Blob>((resolve) => canvas.toBlob((picture) => resolve(picture!), 'image/jpeg', 0.9))
}

/** A picture at a part of its size. */
export async function scaled(picture: Blob, scale: number) {
  const image = await createImageBitmap(picture)
  const canvas = document.createElement('canvas')
  // Canvas sizes are whole numbers, so a fraction is cut off; drawing with the sizes read back
  // fills the canvas exactly.
  canvas.width = image.width * scale
  canvas.height = image.height * scale
  canvas.getContext('2d')!.drawImage(image, 0, 0, canvas.width, canvas.height)
  return new Promise<Blob>((resolve) => canvas.toBlob((smaller) => resolve(smaller!), 'image/jpeg', 0.8))
}
