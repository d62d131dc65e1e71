import { ulmic } from '#framework'
import { flagOn, TemplateFieldType as Type, type TemplateField, type TenantFlagMap } from '#ui'

const ANDROID = 1

/** What a search on the device can look for: the fields of its index. */
export const CONDITIONS = [
  'userName',
  'userNo',
  'meterNo',
  'telephone',
  'addressDesc',
  'rfId',
  'barCodeId',
  'cardNo',
]

interface Circumstances {
  flags: TenantFlagMap
  offline: boolean
  /** Whether those that were given up are looked for hangs on the list before, or is the user's choice. */
  offersAbandoned: boolean
}

/** The conditions of a search; without a network those that only the server knows are left out. */
export function searchFields({ flags, offline, offersAbandoned }: Circumstances): TemplateField[] {
  const text = (enName: string, name: string, type: number = Type.textField) => ({ enName, name, type })
  const when = (isOffered: boolean, ...fields: TemplateField[]) => (isOffered && !offline ? fields : [])
  const tagType = ulmic.const.clientType === ANDROID ? Type.nfcField : Type.textField
  return [
    ...when(
      flagOn(flags, 'showRFIDAndBarCodeQueryFlag'),
      text('barCodeId', '条形码', Type.scanField),
      text('rfId', 'RFID', tagType),
    ),
    ...when(offersAbandoned, {
      ...text('isAbandoned', '是否作废', Type.radioField),
      dataSourceList: [
        { label: '是', value: 1 },
        { label: '否', value: '' },
      ],
    }),
    text('userName', '户名'),
    text('userNo', '户号'),
    text('meterNo', '表号', Type.scanField),
    text('telephone', '电话'),
    text('addressDesc', '地址'),
    ...when(flagOn(flags, 'queryConditionsCardNo'), text('cardNo', 'IC卡号', Type.scanField)),
  ]
}
