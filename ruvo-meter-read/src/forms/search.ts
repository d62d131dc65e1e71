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
  const hasBox = flagOn(flags, 'collectMeterBox') && ['0', '1', '2'].includes(String(collectMeterBox.extra))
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

/** How saved readings are looked for. */
export const savedFields = (): TemplateField[] => [
  text('户名', 'userName'),
  text('户号', 'userNo'),
  field('表号', 'meterNo', Type.scanField),
  text('电话', 'mobile'),
  text('地址', 'addressDesc'),
  field('使用量从', 'min', Type.numberField, { decimalLength: 2, placeholder: '请输入最小值' }),
  field('使用量到', 'max', Type.numberField, { decimalLength: 2, placeholder: '请输入最大值' }),
]
