import type { RouteRecordRaw } from 'vue-router'

/** Attendance, applications and approvals. */
export const attendanceRoutes: RouteRecordRaw[] = []
