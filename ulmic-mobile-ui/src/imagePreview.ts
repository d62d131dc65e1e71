/*
 * Opens pictures in a viewer that is loaded on demand.
 */
import { toast } from '#framework'
import type { ImagePreviewOptions } from 'vant'

/** Pictures at full screen: {`images`, `startPosition`, `onClose`}. */
export async function $imagePreview(options: Partial<ImagePreviewOptions> | string[]) {
  // `console.log` returns undefined, so a failed import ends in the toast below.
  const viewer = await import('./imageViewer').catch(console.log)
  if (!viewer) return toast.fail('图片加载失败，请检查网络')
  return viewer.showImagePreview(Array.isArray(options) ? { images: options } : { images: [], ...options })
}
