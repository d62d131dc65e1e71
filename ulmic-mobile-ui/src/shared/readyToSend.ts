import { uploadPhotos, type ULMImageModel } from '#framework'
import { flattenUnits } from '../template/fields'
import type { TemplateRow, TemplateValue } from '../types'
import { Utils } from '../utils'
import { pendingPhotos } from './pendingPhotos'

/**
 * What a form submits, once all its photos and signatures have an address; rejects while one has none. `afterEach`
 * writes the draft of a record that has one.
 */
export async function readyToSend(
  rows: TemplateRow[],
  form: TemplateValue,
  afterEach?: (photo: ULMImageModel) => Promise<unknown>,
) {
  const pending = await uploadPhotos(() => pendingPhotos(rows, form), { afterEach })
  if (pending.length) throw new Error('图片上传未完成，请稍后重试')
  return Utils.getTemplatesData(flattenUnits(rows), form)
}
