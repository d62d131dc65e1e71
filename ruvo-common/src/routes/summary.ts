/*
 * The route of the statistics screen, whose page loads on its first visit.
 */
import type { RouteRecordRaw } from 'vue-router'

/** Figures of the products. */
export const summaryRoutes: RouteRecordRaw[] = [
  {
    name: 'COSummary',
    path: '/coSummary',
    component: () => import('../pages/summary/index.vue'),
    meta: { title: '统计' },
  },
]
