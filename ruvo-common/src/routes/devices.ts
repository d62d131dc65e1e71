import type { RouteRecordRaw } from 'vue-router'

/** Devices that report by themselves. */
export const deviceRoutes: RouteRecordRaw[] = []
