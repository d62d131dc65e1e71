import type { ImagePreviewOptions } from 'vant'

/** Pictures at full screen: {`images`, `startPosition`, `onClose`}. */
export async function $imagePreview(options: Partial<ImagePreviewOptions> | string[]) {
  const { showImagePreview } = await import('./imageViewer')
  return showImagePreview(Array.isArray(options) ? { images: options } : { images: [], ...options })
}
