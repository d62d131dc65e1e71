/*
 * Routes for the login and the screens around the user's own account. The login is imported
 * statically and so is there without a further download; the others are fetched on their first
 * visit.
 */
import type { RouteRecordRaw } from 'vue-router'
import login from '../pages/login/index.vue'

/** The user and the account. */
export const accountRoutes: RouteRecordRaw[] = [
  { name: 'COLogin', path: '/coLogin', component: login, meta: { title: '登录页面' } },
  {
    name: 'COSettings',
    path: '/coSettings',
    component: () => import('../pages/settings/index.vue'),
    meta: { title: '设置' },
  },
  {
    name: 'COFeedback',
    path: '/coFeedback',
    component: () => import('../pages/feedback/index.vue'),
    meta: { title: '意见反馈' },
  },
  {
    name: 'COAmendPass',
    path: '/coAmendpass',
    // The path has a small "p" where the name and the folder have a capital one.
    component: () => import('../pages/amendPass/index.vue'),
    meta: { title: '修改密码' },
  },
  {
    name: 'COCloudcall',
    path: '/coCloudcall',
    component: () => import('../pages/cloudcall/index.vue'),
    meta: { title: '在线客服' },
  },
  {
    name: 'COInfoCard',
    path: '/coInfoCard',
    component: () => import('../pages/infoCard/index.vue'),
    meta: { title: '个人名片' },
  },
]
