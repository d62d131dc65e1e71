/*
 * Builds the field list with which a meter's data is shown and corrected, driven by tenant flags
 * and by the option lists that the caller passes in. Each possible field is a short row; rows
 * whose flag is off turn into false, are filtered out, and the rest are expanded into full
 * template fields. The order of the rows is the order of the fields. Nothing is stored between
 * calls, so a change of flags or options needs a new call.
 */
import { ulmic } from '#framework'
import { flagOn, TemplateFieldType, type TemplateField, type TemplateOption, type TenantFlagMap } from '#ui'

const { nfcField, pickerField, scanField, textareaField, textField, timeField } = TemplateFieldType

const ANDROID = 1

export interface MeterFormOptions {
  /** Names of the fields that may be changed; tag and bar code always may. */
  editable?: string[]
  meterTypes?: TemplateOption[]
  inletDirections?: TemplateOption[]
  materials?: TemplateOption[]
  /** With RFID tag and bar code. */
  hasTags?: boolean
}

/** Visits outside any plan show a meter's tags to every tenant. */
export const showsTags = (tenantFlag: TenantFlagMap) => flagOn(tenantFlag, 'showRFIDAndBarCodeQueryFlag')

/**
 * Tuple behind one field; whatever stands in rest is spread last and so wins over the computed
 * defaults.
 */
type Row = [enName: string, name: string, type: number, rest?: Partial<TemplateField>]

/** A meter's data, to be corrected at the door. */
export function getMeterInfoTemplatesObj(tenantFlag: TenantFlagMap, options: MeterFormOptions = {}) {
  const { editable = [], meterTypes = [], inletDirections = [], materials = [], hasTags } = options
  // Gives the row when the flag is on and false otherwise, so that switched rows can stand in
  // place among the fixed ones.
  const when = (flag: string, row: Row) => flagOn(tenantFlag, flag) && row
  // The modifyEdit of 1 replaces the computed one, which keeps both codes open even when editable
  // does not name them.
  const tag = { fieldLength: 40, modifyEdit: 1 }
  const choice = (dataSourceList: TemplateOption[]) => ({ dataSourceList, clearable: false })

  const rows: (Row | false | undefined)[] = [
    hasTags && ['rfId', 'RFID', ulmic.const.clientType === ANDROID ? nfcField : textField, tag],
    hasTags && ['barCodeId', '条形码', scanField, tag],
    when('defendCardNoShowFlag', ['defendCardNo', '防盗卡号', textField]),
    when('showPriceTypeFlag', ['priceType', '价格类型', textField]),
    ['meterTypeId', '表类型', pickerField, { ...choice(meterTypes), required: 1 }],
    ['meterNo', '表钢号', textField, { required: 1 }],
    ['manufactor', '表厂家', textField],
    ['meterStandard', '表具规格', textField, { addEdit: 0 }],
    ['inletDirection', '表向', pickerField, choice(inletDirections)],
    ['totalBuygasQuantity', '累计购买量', textField],
    ['totalBuygasAmount', '累计购买金额', textField],
    ['lastMeterreadNum', '上次抄表数', textField],
    ['meterSealNo', '表封号', textField],
    when('queryConditionsCardNo', ['cardNo', 'IC卡号', textField]),
    ['installDate', '安装日期', timeField],
    ['startUseTime', '表具开始使用日期', timeField],
    ['lastBuyDate', '最后购买日期', timeField],
    ['communicationTime', '最后通讯日期', timeField],
    ['meterDes', '表具描述', textareaField],
    when('showMeterModel', ['meterModel', '表具型号', textField]),
    when('showMeterCaliber', ['caliber', '口径', textField]),
    when('showConnectMaterial', ['connectMaterial', '连接材料', pickerField, choice(materials)]),
  ]
  // Drops the false rows, and the undefined ones that come from a missing hasTags, before they are
  // destructured; without this the map would fail on them.
  const templetDetailList = rows
    .filter((row) => !!row)
    .map(([enName, name, type, rest]): TemplateField => {
      // With editable as ['meterNo'], meterNo gets modifyEdit 1 and manufactor gets 0.
      return { enName, name, type, modifyEdit: Number(editable.includes(enName)), ...rest }
    })
  return { templetDetailList }
}
