import {
  formatTime,
  leadsToPage,
  SHELL_BAR_COLOR,
  toast,
  ulmic,
  ULMUtility,
  uploadPhotos,
  type WebPageOptions,
} from '#framework'
import type { TenantInfo, UserInfo } from '#shared'
import { settings } from '../settings'
import { appendQuery } from './screenLink'

export { getDaoData, getLocalData } from './localData'

const HOUR = 3600_000

export const getNowDateTime = () => formatTime(Date.now(), 'YYYY-MM-DD HH:mm:ss')

/** Date texts with "-" alone are read as local time only in this form. */
const timeOf = (text: string) => new Date(text.replace(/-/g, '/')).getTime()

/** Hours from one time to another, as text with two decimals. */
export const getDateDiff = (start: string, end: string) => ((timeOf(end) - timeOf(start)) / HOUR).toFixed(2)

/** 1 when `a` is later, 0 for the same time, else -1. */
export function compareDate(a: string, b: string) {
  const difference = timeOf(a) - timeOf(b)
  return difference > 0 ? 1 : difference === 0 ? 0 : -1
}

export const listToString = (list: Record<string, any>[], key: string) =>
  list.map((record) => record[key]).join(',')

export const getHourAndMinute = (time: string) => / (\d{2}:\d{2})/.exec(time)?.[1] ?? time

/** Opens an address in the phone shell's own web page; other builds have none and say so. */
export function openWebPage(options: WebPageOptions, failure = '打开网页失败，请稍后再试') {
  if (ulmic.runtime.env.platform !== 'app') return toast.show('请在手机应用中打开')
  const navigationBackgroundColor = SHELL_BAR_COLOR
  ULMUtility.openWebPage(undefined, () => toast.fail(failure), { navigationBackgroundColor, ...options })
}

/**
 * The chat page of the online customer service, told who comes. Without an address of the tenant's it is the
 * build's own; the empty text when that has none either, or when it would run within the app.
 */
export function cloudCallUrl(user: Partial<UserInfo>, tenant: Partial<TenantInfo>, address = '') {
  const { server } = ulmic.runtime.env
  const chat = address || (server === 'production' ? settings.chatProduction : settings.chatTesting)
  if (!chat || !leadsToPage(chat)) return ''
  const fields = {
    orgi: user.department,
    userid: user.sysUserId,
    userName: user.userName,
    memberphone: user.mobile,
    department: user.departmentDesc,
    companyName: tenant.tenantName,
    type: 1,
    productType: 1,
    time: Date.now(),
  }
  return appendQuery(`${chat}/webChat`, fields, encodeURI)
}

export function goToCloudCall(...given: Parameters<typeof cloudCallUrl>) {
  const url = cloudCallUrl(...given)
  if (!url) return toast.show('未配置在线客服地址')
  openWebPage({ url, title: '在线客服', showNavigation: '1' }, '打开智能客服失败，请稍后再试')
}

/** Uploads what a record's photo list still keeps on the device; answers "unupload" when some of it stayed. */
export const uploadPhotoList = async ({ photoList }: { photoList: any[] }) =>
  (await uploadPhotos(photoList)).length ? 'unupload' : undefined
