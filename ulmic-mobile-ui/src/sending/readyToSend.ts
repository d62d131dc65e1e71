import { needUploaded, type ULMImageModel } from '#framework'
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
  await needUploaded(() => pendingPhotos(rows, form), { afterEach })
  return Utils.getTemplatesData(flattenUnits(rows), form)
}
