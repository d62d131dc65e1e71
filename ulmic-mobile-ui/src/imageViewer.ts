/** A chunk of its own: the viewer comes with the first picture that is enlarged. */
export { showImagePreview } from 'vant'
