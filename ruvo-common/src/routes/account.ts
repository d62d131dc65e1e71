import type { RouteRecordRaw } from 'vue-router'
import login from '../pages/login/index.vue'

/** The user and the account. */
export const accountRoutes: RouteRecordRaw[] = [
  { name: 'COLogin', path: '/coLogin', component: login, meta: { title: '登录页面' } },
]
