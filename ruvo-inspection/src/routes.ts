/*
 * Builds the inspection routes from rows of name, title and page folder under pages.
 */
import { screenRoutes, type ScreenRow } from '#framework'

const screens: ScreenRow[] = [
  ['INTaskList', '任务列表', 'taskList'],
  ['INRecordList', '记录列表', 'recordList'],
  ['INSearch', '搜索', 'search'],
  ['INRecordDetail', '任务详情', 'recordDetail'],
]

export const routes = screenRoutes(screens, import.meta.glob('./pages/*/index.vue'))
