/*
 * Routes for the notice list, a single notice and the messages, loaded on demand.
 */
import type { RouteRecordRaw } from 'vue-router'

/** Messages and notices. */
export const newsRoutes: RouteRecordRaw[] = [
  {
    name: 'CONoticeList',
    path: '/coNoticeList',
    component: () => import('../pages/noticeList/index.vue'),
    meta: { title: '公告' },
  },
  {
    name: 'COMessage',
    path: '/coMessage',
    // The message tab shows this same page; this route opens it outside the tab container.
    component: () => import('../pages/messageList/index.vue'),
    meta: { title: '消息' },
  },
  {
    name: 'CONoticeDetail',
    path: '/coNoticeDetail',
    component: () => import('../pages/noticeDetail/index.vue'),
    meta: { title: '详情' },
  },
]
