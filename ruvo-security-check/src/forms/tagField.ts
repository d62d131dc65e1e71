/*
 * Describes the form field for a tag's number; the client type is read on each call, so the
 * field's type follows the device then in use.
 */
import { ulmic } from '#framework'
import { TemplateFieldType, type TemplateField } from '#ui'

const ANDROID = 1

/** Only Android phones read tags. */
export const hasTagReader = () => ulmic.const.clientType === ANDROID

export const tagField = (): TemplateField => ({
  enName: 'rfId',
  name: 'RFID',
  type: hasTagReader() ? TemplateFieldType.nfcField : TemplateFieldType.textField,
})
