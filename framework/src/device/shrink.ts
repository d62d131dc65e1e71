const MOST_PIXELS = 4_000_000
const QUALITY = 0.2

function load(source: string) {
  return new Promise<HTMLImageElement>((resolve, reject) => {
    const image = new Image()
    image.onload = () => resolve(image)
    image.onerror = reject
    image.src = source
  })
}

/**
 * The picture as a small JPEG, upright: the web view has turned it by its EXIF data when it comes out of the image
 * element. What is no picture to this web view, or more than its canvas can hold, stays as it is.
 */
export async function shrinkPicture(source: string) {
  const image = await load(source).catch(() => undefined)
  if (!image) return source
  const { naturalWidth, naturalHeight } = image
  const scale = Math.min(1, Math.sqrt(MOST_PIXELS / (naturalWidth * naturalHeight)))
  const canvas = document.createElement('canvas')
  canvas.width = Math.round(naturalWidth * scale)
  canvas.height = Math.round(naturalHeight * scale)

  const pen = canvas.getContext('2d')
  if (!pen) return source
  pen.fillStyle = '#fff'
  pen.fillRect(0, 0, canvas.width, canvas.height)
  pen.drawImage(image, 0, 0, canvas.width, canvas.height)
  const shrunk = canvas.toDataURL('image/jpeg', QUALITY)
  // iPhones keep a canvas in memory as long as it has a size.
  canvas.width = canvas.height = 0
  return shrunk.startsWith('data:image/') ? shrunk : source
}
