/** What an entry leads to. */
export const ATTENDANCE = '1'
export const APPROVAL = '2'
export const SERVICE = '6'
export const SETTINGS = '7'
export const QR_CODE = '8'

export interface MeItem {
  title: string
  code: string
  icon: string
}

/**
 * Attendance and approval hang on the same flag. The settings are always in, so the list is never
 * empty. Entries appear in the order written here, not in that of their codes: "8" comes before
 * "7".
 */
export function getMeItemList(showAttendance: boolean, showCustomer: boolean, showQRCode: boolean): MeItem[] {
  const all: (MeItem & { isShown: boolean })[] = [
    { title: '考勤管理', code: ATTENDANCE, icon: 'clock-o', isShown: showAttendance },
    { title: '审批', code: APPROVAL, icon: 'passed', isShown: showAttendance },
    { title: '在线客服', code: SERVICE, icon: 'service-o', isShown: showCustomer },
    { title: '二维码', code: QR_CODE, icon: 'idcard', isShown: showQRCode },
    { title: '设置', code: SETTINGS, icon: 'setting-o', isShown: true },
  ]
  return all.filter(({ isShown }) => isShown)
}
