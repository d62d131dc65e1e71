import { ULMBaseUI, type PhotoSource } from './baseUI'
import { $imagePreview } from './imagePreview'

/** Photos at full screen, from the one tapped on. One that cannot be read keeps the view closed. */
export async function showPictures(photos: PhotoSource[], startPosition = 0) {
  try {
    const images = await Promise.all(photos.map((photo) => ULMBaseUI.imgShowSrc(photo)))
    await $imagePreview({ images, startPosition })
  } catch (error) {
    console.log(error)
  }
}
