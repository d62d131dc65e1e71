/*
 * Shows a record's attachments in a dialog and takes them over when it closes. The dialog works on
 * a list of its own in `visit.attachments`, so the record changes only once the photos are
 * accepted. With a network, or for a record that can't be edited, they go to the server; an
 * editable record also holds them itself and is kept on the device.
 */
import { needUploaded, toast, type ULMImageModel } from '#framework'
import { call } from '../../service/server'
import { isOffline, PREFIX } from '../../state'
import { keep } from './keeping'
import type { RecordScreen } from './screen'
import { isEditable, type Inspection } from './visit'

/**
 * Attachments of a record that can still be kept wait in it; those of any other are at the server. `isForced`: paper
 * that was signed has to be photographed.
 */
export async function openAttachments(visit: Inspection, screen: RecordScreen, isForced = false) {
  const own = visit.item.printPhotos ?? []
  const open = (photos: ULMImageModel[]) => {
    visit.attachments = { photos, canCancel: !isForced }
    screen.openPopup('uploadOther')
  }
  if (isEditable(visit) && isOffline()) return open([...own])
  const endLoading = toast.loading()
  try {
    const { taskRecordId } = visit.item
    const { result } = await call<{ printPhotos?: ULMImageModel[] } | null>('showPrintPhotos', {
      taskRecordId,
    })
    const sent = result?.printPhotos ?? []
    const keys = new Set(sent.map(({ photoKey }) => photoKey))
    // The server's photos come first, followed by those of the record that it does not have. With
    // a and b sent and b and c in the record, the dialog shows a, b and c.
    open([...sent, ...own.filter(({ photoKey }) => !keys.has(photoKey))])
  } catch (failure) {
    toast.fail((failure as Error).message)
  } finally {
    endLoading()
  }
}

async function sendAttachments({ item, attachments }: Inspection) {
  const { photos } = attachments
  // Has to finish first, as the key and address of each photo are read for the request afterwards.
  await needUploaded(photos, { prefixName: PREFIX })
  const printPhotos = photos.map(({ photoKey, photoUrl }) => ({ photoKey, photoUrl }))
  const reqJson = JSON.stringify({ taskRecordId: item.taskRecordId, printPhotos })
  await call('submitPrintPhotos', { reqJson })
  toast.success('上传附件成功')
}

/** Answers whether the dialog may close. */
export async function takeAttachments(visit: Inspection) {
  const { photos, canCancel } = visit.attachments
  if (!canCancel && !photos.length) {
    toast.show('请选择上传图片')
    return false
  }
  // Sending is skipped only for an editable record without a network. If it fails, the dialog
  // stays open and the record is left as it was.
  if (!isEditable(visit) || !isOffline()) {
    try {
      await sendAttachments(visit)
    } catch (failure) {
      toast.fail((failure as Error).message)
      return false
    }
  }
  if (isEditable(visit)) {
    visit.item.printPhotos = [...photos]
    keep(visit)
  }
  return true
}
