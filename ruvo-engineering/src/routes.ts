/*
 * Builds the engineering routes from rows of a name, a title and a folder under pages, which are
 * matched with the page components that the glob finds.
 */
import { screenRoutes, type ScreenRow } from '#framework'

/**
 * Two names may share a folder, as projectItems shows.
 */
const screens: ScreenRow[] = [
  ['ENNodeList', '任务列表', 'projectItems'],
  ['ENReject', '审核驳回', 'projectItems'],
  ['ENStatistics', '统计分析', 'statistics'],
  ['ENNodeDetails', '任务详情', 'nodeDetails'],
  ['ENFeeList', '费用列表', 'feeList'],
  ['ENFeeAmountDetail', '明细', 'feeAmountDetail'],
  ['ENFeeDetail', '订单详情', 'feeDetail'],
  ['ENPurchase', '费用选择', 'purchase'],
  ['ENUserList', '明细列表', 'userList'],
  ['ENUserProcess', '用户处理', 'userProcess'],
  ['ENProcess', '流程处理', 'process'],
  ['ENHistory', '历史工程', 'history'],
]

export const routes = screenRoutes(screens, import.meta.glob('./pages/*/index.vue'))
