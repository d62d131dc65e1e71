/*
 * Sets out what distinguishes the two searches for customers outside a plan, by the names of their
 * screens. An entry gives the title, the request path, the search fields and the button's text,
 * and turns a found row into the parameters for a new inspection. Both share one row type,
 * although they take the area and the user type from different fields of it.
 */
import { tagField } from '../../forms/tagField'
import { TemplateFieldType, type TemplateField, type TemplateOption } from '#ui'
import type { CasualUser } from '../../record/followUpTypes'
import type { Id } from '../../record/types'

const { pickerField, scanField, textField, timeField } = TemplateFieldType
/** A customer outside any plan; who was inspected before has the state and the record of that. */
export type Found = CasualUser & {
  lastSafeCheckState?: string
  taskRecordId?: Id
  areaId?: Id
  userType?: Id
  planId?: Id
}

/** In what the two searches for customers differ. */
interface SearchKind {
  title: string
  path: string
  fields: (inspectors: TemplateOption[], withoutOptions: () => unknown) => TemplateField[]
  inspectText: string
  /** What the server makes the inspection with. */
  oneOff: (row: Found) => Record<string, any>
  /** The customer's last inspection can be looked at. */
  hasLastInfo?: boolean
}

const text = (enName: string, name: string): TemplateField => ({ enName, name, type: textField })
const scanned = (enName: string, name: string): TemplateField => ({ enName, name, type: scanField })

/**
 * A name other than these two yields undefined.
 */
export const kinds: Record<string, SearchKind> = {
  SCNoPlanUserList: {
    title: '用户列表',
    path: 'bizUserInfoList',
    // A function rather than a fixed list, so tagField looks at the client type when the form is
    // built and not when the module loads. The inspectors passed in are not needed here.
    fields: () => [
      scanned('barCodeId', '条形码'),
      tagField(),
      text('userName', '用户名'),
      text('userNo', '用户号'),
      text('telephone', '电话'),
      text('addressDesc', '地址'),
      scanned('meterNo', '表号'),
    ],
    inspectText: '安检',
    // The row's userTypeId is sent as userType.
    oneOff: ({ areasId, housingEstateId, addressId, userTypeId }) => ({
      areasId,
      housingEstateId,
      addressId,
      userType: userTypeId,
    }),
  },
  SCSecondaryUserList: {
    title: '二次安检',
    path: 'secondarySafeCheckList',
    // The inspectors become the picker's options, and withoutOptions is handed on to that field
    // unchanged.
    fields: (dataSourceList, withoutOptions) => [
      scanned('barCodeId', '条形码'),
      tagField(),
      text('userName', '用户名'),
      text('userNo', '用户号'),
      text('addressDesc', '地址'),
      scanned('meterNo', '表号'),
      {
        enName: 'sysUserId',
        name: '安检人',
        type: pickerField,
        showSearchbar: true,
        dataSourceList,
        withoutOptions,
      },
      { enName: 'beginDate', name: '安检开始时间', type: timeField },
      { enName: 'endDate', name: '安检结束时间', type: timeField },
    ],
    inspectText: '复检',
    // Here the area comes from areaId but is sent as areasId, while userType keeps its name. The
    // plan and the flag for a second inspection are sent only by this search.
    oneOff: ({ areaId, housingEstateId, addressId, userType, planId }) => ({
      areasId: areaId,
      housingEstateId,
      addressId,
      userType,
      planId,
      secondarySafeCheckFlag: true,
    }),
    hasLastInfo: true,
  },
}
