import { getPackageConfig, supportsOffline } from '../net'
import { inShell, ulmic } from '../runtime'
import { askPlugin } from '../shell/plugins'
import { toast } from '../toast'
import type { PackageConfig } from '../types'
import type { ULMImageModel } from './photo'
import { shrinkPicture } from './shrink'
import { transfer, UploadFailure } from './transfer'
import { canWait, del } from './upload'

export async function shrink(photo: ULMImageModel) {
  if (inShell()) {
    const request = { picUrl: photo.localId, scale: 0.5 }
    const smaller = await askPlugin('imageutils', 'compressImage', request).catch(() => '')
    photo.localId = smaller || photo.localId
  } else if (ulmic.runtime.env.platform === 'web') {
    if (photo.data) photo.data = await shrinkPicture(photo.data)
    if (photo.file) photo.file = ''
  }
}

/** An upload that the network leaves alone fails at once: the user need not wait for its end. */
async function transferNow(photo: ULMImageModel, config?: PackageConfig) {
  let lose = () => {}
  const lost = new Promise<never>((_resolve, reject) => (lose = () => reject(new UploadFailure())))
  window.addEventListener('offline', lose)
  try {
    await Promise.race([transfer(photo, config), lost])
  } finally {
    window.removeEventListener('offline', lose)
  }
}

/** Shrinks and stores the photos one after another; `done` gets those that are kept or uploaded. */
export async function storePhotos(
  photos: ULMImageModel[],
  enforce: boolean,
  done: (stored: ULMImageModel[]) => void,
) {
  const config = getPackageConfig()
  // While the user works offline, a photo stays on the device until its record is submitted.
  let keeps = ulmic.store.state.ulmic.offline && supportsOffline(config) && !enforce
  const stored: ULMImageModel[] = []
  const uploaded: ULMImageModel[] = []
  let message = ''
  for (const photo of photos) {
    await shrink(photo)
    const failure = keeps ? undefined : await transferNow(photo, config).catch((reason) => reason)
    if (!failure) {
      stored.push(photo)
      if (!keeps) uploaded.push(photo)
    } else if (failure instanceof UploadFailure) {
      message = failure.message
      if (canWait(failure, enforce, config)) stored.push(photo)
    } else {
      // The login is over, or another screen has come: what was taken waits, like photos taken offline.
      if (enforce) return
      keeps = true
      stored.push(photo)
    }
  }
  done(stored)
  uploaded.forEach(del)
  // Told last: a message takes away the toast that blocks the screen.
  if (message) toast.fail(message)
}
