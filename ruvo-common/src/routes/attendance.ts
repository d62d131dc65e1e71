/*
 * Routes for clocking in and for the approval list with its detail screen. Each page is imported
 * by a function, so its code is fetched only when the screen is first opened.
 */
import type { RouteRecordRaw } from 'vue-router'

/** Attendance, applications and approvals. */
export const attendanceRoutes: RouteRecordRaw[] = [
  {
    name: 'COAttendance',
    path: '/coAttendance',
    component: () => import('../pages/attendance/index.vue'),
    meta: { title: '考勤打卡' },
  },
  {
    name: 'COApproval',
    path: '/coApproval',
    component: () => import('../pages/approval/index.vue'),
    meta: { title: '审核' },
  },
  {
    name: 'COApprovalDetail',
    path: '/coApprovalDetail',
    component: () => import('../pages/approvalDetail/index.vue'),
    meta: { title: '请假详情' },
  },
]
