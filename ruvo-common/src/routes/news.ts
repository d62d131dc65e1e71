import type { RouteRecordRaw } from 'vue-router'

/** Messages and notices. */
export const newsRoutes: RouteRecordRaw[] = []
