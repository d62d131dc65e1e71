import type { PageAsked } from '#ui'

/** What the devices report is kept by the work-order server. */
export const iotRequest = (call: string, params: Record<string, any> = {}) => ({
  prefixName: 'cloudworkorder',
  url: `/third/datasource/${call}`,
  params: { ...params },
})

export const paging = ({ pageNum, pageSize }: PageAsked) => ({ current: pageNum, size: pageSize })

/** What a screen asks for: codes and texts, empty where nothing is chosen or typed. */
export type IotFilter = Record<string, string>

export interface AlarmTag {
  alarmId: string | number
  alarmName: string
}

/** Both ids go with every question about a device. */
export interface IotDeviceIds {
  iotDeviceId: string
  deviceId: string
}

export interface IotDeviceRecord extends IotDeviceIds {
  deviceName: string
  firstCategory: string
  createTime: string
  deviceNo?: string
  userName?: string
  address?: string
  longitude?: number | string | null
  latitude?: number | string | null
  alarmTags?: AlarmTag[]
}

export interface IotRunningValue {
  attributeKey: string
  name: string
  icon?: string
  value?: string | number | null
  /** "2": the value is a code, which `interactiveTranslationDes` translates. */
  valueType?: string | number
  interactiveTranslationDes?: Record<string, string> | null
  unit?: string | null
}

export interface IotDeviceDetail extends IotDeviceIds {
  deviceName?: string
  deviceNo?: string
  deviceTypeName?: string
  userName?: string
  address?: string
  phone?: string
  userNo?: string
  alarmTags?: AlarmTag[]
  runningData?: IotRunningValue[]
}

const CODE = '2'

/** A reading as it is shown, with its unit; the empty text when there is none. */
export function compValue({ value, valueType, interactiveTranslationDes, unit }: IotRunningValue): string {
  const shown = String(valueType) === CODE ? interactiveTranslationDes?.[String(value)] : value
  return shown == null || shown === '' ? '' : `${shown}${unit ?? ''}`
}

/** The place of a device, when both of its coordinates are known. */
export function placeOf({ longitude, latitude }: Pick<IotDeviceRecord, 'longitude' | 'latitude'>) {
  const isKnown = [longitude, latitude].every((part) => part != null && part !== '' && !isNaN(Number(part)))
  return isKnown ? ([Number(longitude), Number(latitude)] as [number, number]) : undefined
}
