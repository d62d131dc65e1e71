import { TemplateFieldType, type TemplateField } from '#ui'
import type { Position } from '../record/types'

const { photoField, textareaField, textField } = TemplateFieldType

/** What is written down at a site; the names differ between a visit and the last one. */
export const visitFields = (
  [explain, photos]: [string, string],
  more: Partial<TemplateField> = {},
): TemplateField[] => [
  { name: explain, enName: 'careSceneExplain', type: textareaField, placeholder: '请输入', ...more },
  { name: photos, enName: 'careScenePhotoUrl', type: photoField, enforce: true },
]

export const visitPlace = (prefix: string): TemplateField[] => [
  { name: `${prefix}定位地址`, enName: 'careAddress', type: textField, addEdit: 0 },
  { name: `${prefix}定位坐标`, enName: 'careLngLat', type: textField, addEdit: 0 },
  { name: `${prefix}定位描述`, enName: 'careAddressDescribe', type: textField, placeholder: '请输入' },
]

/** Where the visitor is; without coordinates there is no lone ",". */
export const placeValues = ({ lng: careLon, lat: careLat, address: careAddress }: Position) => ({
  careLon,
  careLat,
  careAddress,
  careLngLat: careLon && careLat ? `${careLon},${careLat}` : '',
})
