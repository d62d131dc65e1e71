/*
 * Routes for the tab container and its pages, with a redirect to the home tab from "/" and from
 * unknown paths. The container and the home page are imported statically, so the first display
 * waits for no further chunk; the other tabs load when opened.
 */
import type { Component } from 'vue'
import type { RouteRecordRaw } from 'vue-router'
import home from '../pages/home/index.vue'
import tabbar from '../pages/tabbar/index.vue'

/**
 * Sets the `isTabbarPage` mark that tells a tab's route from the container's.
 */
const tab = (name: string, path: string, title: string, component: Component): RouteRecordRaw => ({
  name,
  path,
  component,
  meta: { title, isTabbarPage: true },
})

/** The tab container with its tab pages; whatever address has no screen leads home. */
export const tabRoutes: RouteRecordRaw[] = [
  {
    path: '/',
    redirect: '/coHome',
    component: tabbar,
    meta: { isTabbarContainer: true },
    children: [
      tab('COHome', '/coHome', 'APP首页', home),
      tab('COTeam', '/coTeam', '协作', () => import('../pages/team/index.vue')),
      tab('COTeamList', '/coTeamList', '协同人员列表', () => import('../pages/teamList/index.vue')),
      tab('COMessageTab', '/coMessageTab', '消息', () => import('../pages/messageList/index.vue')),
      tab('COMe', '/coMe', '我的', () => import('../pages/me/index.vue')),
    ],
  },
  { path: '/:pathMatch(.*)*', redirect: '/coHome', meta: {} },
]
