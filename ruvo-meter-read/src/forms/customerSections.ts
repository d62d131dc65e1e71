import { flagOn, TemplateFieldType as Type, type TemplateRow } from '#ui'
import { blockIcons } from '#shared'
import { isInsuranceInTime } from '../record/insurance'
import { edit, field, hidden, matching, type FormGiven, type FormSection } from './types'

const READ_ONLY = edit(0, 0)
const EDITABLE = edit(1, 1)

const checkPhone = matching(/^\d{1,15}$/, '只可输入数字')

/** Devices at the customer's. */
export const getTaskRecordPart03 = ({ tenantFlag, isSupplement }: FormGiven): FormSection => ({
  templetDetailList: flagOn(tenantFlag, 'enableCollectInfoFlag')
    ? [field('信息采集', 'deviceCollectionRecordList', Type.clickField, isSupplement ? READ_ONLY : EDITABLE)]
    : [],
})

const typed = (name: string, enName: string, fieldLength: number, more = {}) =>
  field(name, enName, Type.textField, EDITABLE, { placeholder: `请输入${name}`, fieldLength }, more)

/** The account from which the customer pays, and his insurance. */
export function getTaskRecordPart04({ bankList, insuranceModeList, record }: FormGiven): FormSection {
  const isInTime = isInsuranceInTime()
  const mode = isInTime ? 1 : 0
  const { insuranceMode, endDate } = record
  const templetDetailList: TemplateRow[] = [
    typed('户名', 'withholdingPerson', 10),
    typed('表号', 'updMeterNo', 24),
    typed('客户电话', 'updMobile', 15, { checkFuncList: [checkPhone] }),
    typed('联系人电话', 'contactPhone', 15, { checkFuncList: [checkPhone] }),
    field('银行名称', 'openingBank', Type.pickerField, {
      clearable: false,
      dataSourceList: bankList,
      defaultValue: bankList[0]?.value ?? '',
      fieldLength: 20,
    }),
    typed('银行卡号', 'bankAcct', 30),
    field('保险', 'insurance', Type.radioField, hidden(!isInTime), {
      dataSourceList: [
        { label: '是', value: '1' },
        { label: '否', value: '0' },
      ],
    }),
    field('保险方式', 'insuranceMode', Type.pickerField, edit(mode, mode), hidden(!insuranceMode?.length), {
      clearable: false,
      defaultValue: '',
      required: 0,
      dataSourceList: insuranceModeList,
    }),
    field('投保时间', 'beginDate', Type.textField, READ_ONLY, hidden(!endDate)),
    field('失效时间', 'endDate', Type.textField, READ_ONLY, hidden(!endDate)),
  ]
  return { title: '信息采集', titleIcon: blockIcons.collection, templetDetailList }
}

const EVALUATIONS = ['满意', '一般', '不满意'].map((label, at) => ({ label, value: String(at + 1) }))

/** Some kinds of customers have to sign. A preview shows the signature alone. */
export function getTaskRecordPart05({ taskRecord, tenantFlag, isPreview }: FormGiven): FormSection {
  const { userType = '' } = taskRecord
  const kinds = String(tenantFlag.mustSignatureUserType ?? '').split(',')
  const signature = field('签名', 'signature', Type.signatureField, {
    proxyFlag: true,
    refuseFlag: true,
    ...(isPreview ? {} : { evaluateDataSourceList: EVALUATIONS }),
    required: userType !== '' && kinds.includes(String(userType)) ? 1 : 0,
  })
  return { title: '附加信息', titleIcon: blockIcons.extra, templetDetailList: [signature] }
}

/** Out of sight until every meter is done. */
export const paySection = (): FormSection => ({
  templetDetailList: [
    field('缴费', 'toPayPage', Type.clickField, EDITABLE, hidden(true), { class: 'merterPayAndPrint' }),
  ],
})
