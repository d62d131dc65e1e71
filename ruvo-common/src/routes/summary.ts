import type { RouteRecordRaw } from 'vue-router'

/** Figures of the products. */
export const summaryRoutes: RouteRecordRaw[] = []
