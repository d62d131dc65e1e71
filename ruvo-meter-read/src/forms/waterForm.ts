/*
 * Describes the water form: account figures, the editable phone and remark, the counted meter
 * list, the signature and the payment. Small local helpers make the account's fields, and one
 * shared settings object hides the figures together when the customer has no ordinary meter. The
 * fields carry no values; the caller fills them afterwards.
 */
import { blockIcons } from '#shared'
import { flagOn, TemplateFieldType as Type, type TenantFlagMap } from '#ui'
import type { Customer } from '../record/types'
import { paySection } from './customerSections'
import userIcon from './icons/user.svg'
import { meterListSection } from './sections'
import { edit, field, hidden, type FormSection } from './types'

/** The sections of the form for water meters, from the account to the payment. */
export function getTaskRecordForWaterTemplatesDetailObjs(
  taskRecord: Partial<Customer> & { meterNormal?: unknown[] },
  commonTenantFlag: TenantFlagMap = {},
): FormSection[] {
  // A missing list and an empty one both hide the figures: length 0 sets the three hidden flags to
  // 1, length 2 sets them to 0.
  const figures = { ...hidden(!taskRecord.meterNormal?.length), class: 'is-below-label' }
  // Stays visible unless figures is passed as more, which is why names and the account number show
  // even for customers with card meters only.
  const text = (name: string, enName: string, more = {}) =>
    field(name, enName, Type.textField, edit(0, 0), more)
  // Takes figures by itself, so each number field is hidden along with them.
  const number = (name: string, enName: string) => field(name, enName, Type.numberField, edit(0, 0), figures)
  // Without common tenant flags the default is an empty object, so the lookup still has something
  // to read. Only the remark uses this.
  const voice = {
    on: flagOn(commonTenantFlag, 'voiceTextConfig'),
    prefixName: 'tolvar',
    url: '/tolvar/speech/getToken',
  }
  // The meter list gets 0 as its second argument, which closes it for editing in all three modes,
  // and it appears even for a single meter.
  return [
    {
      title: '用户信息',
      titleIcon: userIcon,
      templetDetailList: [
        [text('用户名', 'userName'), text('用户号', 'userNo')],
        field('地址', 'addressDesc', Type.textareaField, edit(0, 0)),
        [text('欠月', 'billDateStr', figures), number('史欠', 'feesTotal')],
        [
          number('余额', 'accountBalance'),
          text('费用', 'totalPrice', figures),
          text('结余', 'cashSurplus', figures),
        ],
        [text('上次抄表', 'lastMeterreadDate', figures), text('剩余量', 'currYearUseTotal', figures)],
      ],
    },
    {
      title: '处理信息',
      titleIcon: userIcon,
      templetDetailList: [
        field('手机号', 'mobile', Type.textField, edit(1, 1, 0)),
        field('备注', 'remark', Type.textField, edit(1, 1, 0), { voice }),
      ],
    },
    meterListSection(taskRecord.recordList?.length ?? 0, 0),
    {
      title: '附加信息',
      titleIcon: blockIcons.extra,
      templetDetailList: [
        field('签名', 'signature', Type.signatureField, { proxyFlag: true, refuseFlag: true }),
      ],
    },
    paySection(),
  ]
}
