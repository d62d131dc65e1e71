/*
 * Walks through a form's values by its template and picks out the images that still have to be
 * uploaded.
 */
import { ULMBase, type ULMImageModel } from '#framework'
import { flattenUnits } from '../template/fields'
import { TemplateFieldType as Type, type TemplateRow, type TemplateValue } from '../types'

function heldBy(rows: TemplateRow[], form: TemplateValue): unknown[] {
  // A signature is a single value, photos are a list, and each card is a form of its own with
  // `dataSourceList` as its template, hence the recursion. A signature may be missing here; the
  // filter below drops it.
  return flattenUnits(rows).flatMap(({ enName, type, dataSourceList }) => {
    const held = form[enName]
    if (type === Type.signatureField) return [held]
    if (!Array.isArray(held)) return []
    if (type === Type.photoField) return held
    return type === Type.cardFormField ? held.flatMap((card) => heldBy(dataSourceList ?? [], card)) : []
  })
}

/** The photos and signatures of a form, those on its cards included, that have no address yet. */
export const pendingPhotos = (rows: TemplateRow[], form: TemplateValue) =>
  heldBy(rows, form).filter(
    (photo): photo is ULMImageModel =>
      ULMBase.isObject(photo) && !ULMBase.isEmptyObject(photo) && !photo.photoUrl && !photo.url,
  )
