/*
 * Builds the whole route table of the common screens. The tab pages, the login and the catch-all
 * are written out as route records, because they need nesting, redirects or a component that is
 * there from the start. The other screens are short rows, which `screenRoutes` turns into records
 * with the page files found by the glob.
 */
import { screenRoutes, type ScreenRow } from '#framework'
import type { Component } from 'vue'
import type { RouteRecordRaw } from 'vue-router'
import login from './pages/login/index.vue'

/**
 * `isTabbarPage` marks the pages that live inside the tab container; the screens in rows don't get
 * it here.
 */
const tab = (name: string, path: string, title: string, component: Component): RouteRecordRaw => ({
  name,
  path,
  component,
  meta: { title, isTabbarPage: true },
})

/** What the first screen needs; whatever address has no screen leads home. */
const firstScreens: RouteRecordRaw[] = [
  {
    path: '/',
    redirect: '/coHome',
    // The children are rendered inside this container, although their paths start with "/" and so
    // don't extend its own.
    component: () => import('./pages/tabbar/index.vue'),
    meta: { isTabbarContainer: true },
    children: [
      tab('COHome', '/coHome', 'APP首页', () => import('./pages/home/index.vue')),
      tab('COTeam', '/coTeam', '协作', () => import('./pages/team/index.vue')),
      tab('COTeamList', '/coTeamList', '协同人员列表', () => import('./pages/teamList/index.vue')),
      tab('COMessageTab', '/coMessageTab', '消息', () => import('./pages/messageList/index.vue')),
      tab('COMe', '/coMe', '我的', () => import('./pages/me/index.vue')),
    ],
  },
  { path: '/:pathMatch(.*)*', redirect: '/coHome', meta: {} },
  { name: 'COLogin', path: '/coLogin', component: login, meta: { title: '登录页面' } },
]

/**
 * Each row has the route name, the title and the folder below `pages`. A fourth entry gives the
 * path itself, as for `COAmendPass`, whose path has a small "p".
 */
const screens: ScreenRow[] = [
  ['COSettings', '设置', 'settings'],
  ['COFeedback', '意见反馈', 'feedback'],
  ['COAmendPass', '修改密码', 'amendPass', '/coAmendpass'],
  ['COAttendance', '考勤打卡', 'attendance'],
  ['COApproval', '审核', 'approval'],
  ['COCloudcall', '在线客服', 'cloudcall'],
  ['CONoticeList', '公告', 'noticeList'],
  ['COMessage', '消息', 'messageList'],
  ['CONoticeDetail', '详情', 'noticeDetail'],
  ['COApprovalDetail', '请假详情', 'approvalDetail'],
  ['COInfoCard', '个人名片', 'infoCard'],
  ['COSummary', '统计', 'summary'],
  ['COArrearsDetail', '欠费查询', 'arrearsDetail'],
  ['COArrearsHistory', '缴费历史', 'arrearsHistory'],
  ['COInsuranceDetail', '保险', 'insuranceDetail'],
  ['COInsuranceAdd', '新增保险', 'insuranceAdd'],
  ['COSearchUserList', '用户搜索', 'searchUserList'],
  ['COUrgingFeesList', '收款记录', 'urgingFeesList'],
  ['COUrgingFeesStatistics', '收款统计', 'urgingFeesStatistics'],
  ['COCostHandoverList', '费用交接', 'costHandoverList'],
  ['COCostHandoverDetail', '详情', 'costHandoverDetail'],
  ['COCollection', '信息采集', 'householdFacts'],
  ['COInsuranceContent', '保险详情', 'insuranceContent'],
  ['COIOTDeviceList', '设备管理', 'iot/deviceList'],
  ['COIOTDeviceDetail', '设备详情', 'iot/deviceDetail'],
  ['COIOTAlarmList', '告警设备', 'iot/alarmList'],
  ['COIOTMap', '地图显示', 'iot/map'],
  ['COUserFeesList', '用户费用查询', 'userFeesList'],
  ['COMaterialBind', '物料绑定', 'materialBind'],
  ['COMaterialCheck', '物料查验', 'materialCheck'],
  ['COInsuranceList', '保险列表', 'insuranceList'],
]

/**
 * Vite resolves these patterns at build time, so they must stay literal strings. A `*` covers one
 * folder level only, hence the second pattern for `iot`. The values are import functions, so a
 * page loads when it is first needed.
 */
const found = import.meta.glob([
  './pages/*/index.vue',
  './pages/iot/*/index.vue',
  '!./pages/{home,login,tabbar}/index.vue',
])

/**
 * The catch-all may come before the screens: vue-router ranks paths by how specific they are, not
 * by their order in this list.
 */
export const routes = [...firstScreens, ...screenRoutes(screens, found)]
