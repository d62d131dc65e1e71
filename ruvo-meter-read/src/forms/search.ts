import { ulmic } from '#framework'
import { flagOn, TemplateFieldType as Type, type TemplateField, type TenantFlagMap } from '#ui'
import { field, hidden } from './types'

const ANDROID = 1
/** The reader takes the chip's id, not its content. */
const CHIP_ID = 2

/** Only Android phones read chips; elsewhere the number is typed. */
const chipOrText = () => (ulmic.const.clientType === ANDROID ? Type.nfcField : Type.textField)

const text = (name: string, enName: string) => field(name, enName, Type.textField)

const customerNumber = (isRead: boolean) =>
  field('户号', 'userNo', isRead ? chipOrText() : Type.textField, isRead ? { readType: CHIP_ID } : {})

/** How customers are looked for. A chip that was just read needs no field for another. */
export function searchFields(flags: TenantFlagMap, isFromNFC = false): TemplateField[] {
  const { nfcsearchField, collectMeterBox } = flags
  const hasBox = flagOn(flags, 'collectMeterBox') && ['0', '1'].includes(String(collectMeterBox.extra))
  const hasSeal = nfcsearchField === 'sealCode' && !isFromNFC
  return [
    text('户名', 'userName'),
    customerNumber(nfcsearchField === 'userNo' && !isFromNFC),
    field('表号', 'meterNo', Type.scanField),
    field('表箱号', 'meterCaseNo', Type.textField, hidden(!hasBox)),
    field('RFID', 'sealCode', hasSeal ? chipOrText() : Type.textField, hidden(!hasSeal)),
    text('电话', 'mobile'),
    text('地址', 'addressDesc'),
  ]
}

/** How customers are looked for outside all plans. */
export const customerFields = ({ nfcsearchField }: TenantFlagMap): TemplateField[] => [
  text('户名', 'userName'),
  customerNumber(nfcsearchField === 'userNo'),
  text('表号', 'meterNo'),
  text('地址', 'address'),
  ...(nfcsearchField === 'userNo' ? [] : [field('RFID', 'sealCode', chipOrText())]),
]

const usageLimit = (name: string, enName: string, placeholder: string) =>
  field(name, enName, Type.numberField, { decimalLength: 2, placeholder })

/** How saved readings are looked for. */
export const savedFields = (): TemplateField[] => [
  text('户名', 'userName'),
  text('户号', 'userNo'),
  field('表号', 'meterNo', Type.scanField),
  text('电话', 'mobile'),
  text('地址', 'addressDesc'),
  // Readings that older versions have kept don't tell it.
  field('使用量（仅针对此版本后暂存数据）', 'usage', Type.dividerField),
  usageLimit('从', 'min', '请输入最小值'),
  usageLimit('到', 'max', '请输入最大值'),
]
