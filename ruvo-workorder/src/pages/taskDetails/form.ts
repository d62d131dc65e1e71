/*
 * Derives the drawn form from a visit: groupsOf hands templates, order, photos and tenant flags to
 * prepareForm, and fieldsOf takes the fields from the result. Nothing is cached here, so each call
 * starts from the visit's present state, such as whether its clock runs.
 */
import { flagExtra, TemplateFieldType, type TemplateField } from '#ui'
import { isOn, tenantFlags } from '../../state'
import { formFields, prepareForm } from '../../record/formRules'
import { isEditable } from './clock'
import { beforePhoto } from './place'
import { isExecuting, type Visit } from './visit'

export function photoSources({ order }: Visit): string[] {
  const name = 'woMobileProcessingPhotoOriginFlag'
  const ofTenant = isOn(name) && tenantFlags()[name].extra
  // The order's own origin wins over the tenant's; with neither, album and camera are both named.
  // A switched-off flag gives false and falls through.
  return String(order.processPhotoOrigin || ofTenant || 'album,camera').split(',')
}

/** The order's form as it is drawn now. */
export function groupsOf(visit: Visit) {
  const { templates, order, photoData, form } = visit
  return prepareForm(templates, {
    flags: tenantFlags(),
    order,
    photoData,
    origin: photoSources(visit),
    isExecuting: isExecuting(visit),
    isEditable: isEditable(visit),
    // Bound to the visit here, since the caller hands over only the answer.
    beforePhoto: (answer) => beforePhoto(visit, answer),
    form,
  })
}

export const fieldsOf = (visit: Visit) => formFields(groupsOf(visit))

/** For photos that belong to the order, but to none of its fields. */
export const otherPhotoField = (visit: Visit): TemplateField => ({
  enName: 'otherPhoto',
  name: '上传图片',
  type: TemplateFieldType.photoField,
  fieldLength: 10,
  save: false,
  origin: photoSources(visit),
  otherData: visit.photoData,
})

export const scenePhotoField = (visit: Visit) =>
  flagExtra(tenantFlags(), 'confirmSceneDetails').scenePhotos ? otherPhotoField(visit) : undefined
