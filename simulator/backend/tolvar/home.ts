/*
 * Describes the home screen as constant data and picks from it by request. `hasPipes` decides from
 * the account number which of two sets of panels and products a person gets, so the two answers
 * have to stay in step. The product codes handed out are also the keys under which the client then
 * asks for figures. Nothing here changes between requests.
 */
import type { SimServer } from '../types.ts'
import { hasPipes } from '../staff.ts'

/**
 * The two values of `getUrlWay`. With this one, the default, the menu's url is the name of a
 * screen in the app, with its query if it needs one.
 */
const SCREEN = 0
/**
 * With this one the url is a complete web address, as for the manual.
 */
const WEB_ADDRESS = 1

/**
 * `way` may be left out, and `panel` then fills in `SCREEN`; only menus that lead to the web have
 * to name it.
 */
type Menu = [name: string, icon: string, url: string, way?: number]

/**
 * Turns the short tuples into the panel form that the client receives. A menu's code comes from
 * its place in the list: the third menu of P0202 becomes P0202M3. Putting a menu in the middle
 * therefore shifts the codes of those behind it, while adding one at the end leaves the others
 * alone.
 */
const panel = (panelCode: string, panelName: string, menus: Menu[]) => ({
  panelCode,
  panelName,
  childList: menus.map(([name, icon, redirectUrl, getUrlWay = SCREEN], at) => ({
    panelName: name,
    panelCode: `${panelCode}M${at + 1}`,
    redirectUrl,
    getUrlFlag: 0,
    getUrlWay,
    icon,
  })),
})

/** Who looks after customers. */
const ofCustomerStaff = [
  panel('P0202', '入户安检', [
    ['安检任务', 'task', 'SCPlanList'],
    ['抽样安检', 'task', 'SCPlanList?planType=20'],
    ['散户安检', 'household', 'SCCasualPanel'],
    ['隐患', 'danger', 'SCHiddenDangerList'],
    ['整改', 'repair', 'SCRepairList'],
    ['督查', 'audit', 'SCInspectList'],
    ['审核驳回', 'rejected', 'SCAuditRejectList'],
    ['历史安检', 'history', 'SCSafetyInspectorHistory'],
    ['抽检任务', 'search', 'SCSamplingList'],
    ['抽检确认', 'receipt', 'SCResConfirmList'],
    ['现状查询', 'chart', 'SCDateInquiry'],
    ['一键下载', 'download', 'SCDownloadList'],
    ['一键提交', 'upload', 'SCCacheList'],
    ['安检功能', 'default', 'SCPanel'],
  ]),
  panel('P0203', '抄表', [
    ['抄表计划', 'meter', 'MRPlanList'],
    ['抄表补录', 'create', 'MRSupplementList?productCode=P0201'],
    ['上次抄表', 'history', 'MRLastMeterInfo'],
    ['催收任务', 'dunning', 'MRCollectionPlanList'],
    ['欠费用户', 'money', 'MRArrearsList'],
    ['抄表交接', 'handover', 'MRHandoverList'],
    ['用户查询', 'search', 'MRSearchUserList'],
    ['电子标签', 'scan', 'MRScanNFC'],
    ['任务转派', 'order', 'MRPlanDispatchList'],
    ['抄表统计', 'chart', 'MRStatisticalList'],
    ['抄表下载', 'download', 'MRDownloadList'],
    ['抄表提交', 'upload', 'MRCacheList'],
    ['抄表功能', 'default', 'MRPanel'],
  ]),
  panel('P0201', '工单', [
    ['我的工单', 'order', 'WOTasksList'],
    ['抢单', 'grab', 'WOGrabOrder'],
    ['创建工单', 'create', 'WOCreateOrder?workorderId=1&orderType=4'],
    ['工单派工', 'task', 'WODistributeOrder'],
    ['工单审核', 'audit', 'WOExamineOrder'],
    ['挂起工单', 'rejected', 'WOSuspendOrder'],
    ['部门工单', 'household', 'WODepartmentOrder'],
    ['工单功能', 'default', 'WOOrderPanel'],
  ]),
  panel('P0216', '收费与保险', [
    ['欠费查询', 'money', 'COSearchUserList?type=1'],
    ['保险', 'insurance', 'COSearchUserList?type=2'],
    ['收款记录', 'receipt', 'COUrgingFeesList'],
    ['费用交接', 'handover', 'COCostHandoverList'],
  ]),
  panel('P0218', '设备管理', [
    ['设备列表', 'device', 'COIOTDeviceList'],
    ['告警设备', 'alarm', 'COIOTAlarmList'],
  ]),
  panel('P0214', '生产运营', [
    ['统计', 'chart', 'COSummary'],
    ['操作手册', 'manual', 'https://manual.invalid/field', WEB_ADDRESS],
    ['在线客服', 'service', 'COCloudcall'],
  ]),
]

/** Who looks after the pipes. */
const ofPipeStaff = [
  panel('P0204', '管网巡检', [
    ['巡检', 'patrol', 'PAIndex'],
    ['任务执行', 'task', 'PATaskList'],
    ['扫码', 'scan', 'PAScanDevice'],
    ['事件处理', 'event', 'PADealEventList'],
    ['隐患管理', 'danger', 'PADangerManage'],
    ['施工监护', 'construction', 'PAConstructionCare'],
    ['泄漏检测', 'leak', 'PALeakDetection'],
    ['乙烷分析', 'search', 'PAEthaneAnalysis'],
    ['车辆管理', 'car', 'PACarList'],
  ]),
  panel('P0208', '工程', [
    ['勘察设计', 'drawing', 'ENNodeList?navTitle=勘察设计&nodeType=101&templetType=1'],
    ['施工', 'construction', 'ENNodeList?navTitle=施工&nodeTypes=105,106&templetType=2'],
    ['审核驳回', 'rejected', 'ENReject'],
    ['历史工程', 'history', 'ENHistory?userNo=10024'],
    ['统计分析', 'chart', 'ENStatistics'],
  ]),
  panel('P0206', '稽查', [['稽查任务', 'audit', 'INTaskList']]),
  panel('P0209', '移动工单', [['工单处理', 'order', 'https://orders.invalid/list', WEB_ADDRESS]]),
]

/**
 * Looked up by product code, then by the `timesType` of the request; the inner keys are the labels
 * themselves. A product or period that is not listed yields an empty object instead of an error.
 * The rates are typed in and not computed, so they must be changed along with their counts: 1104
 * of 1260 meters read is 87.6 percent, given as 88.
 */
const figures: Record<string, Record<string, Record<string, number>>> = {
  P0202: {
    MO: { 计划户数: 486, 已检户数: 352, 到访不遇: 41, 隐患项: 17 },
    WO: { 计划户数: 120, 已检户数: 87, 到访不遇: 9, 隐患项: 5 },
    D0: { 计划户数: 24, 已检户数: 11, 到访不遇: 2, 隐患项: 1 },
  },
  P0203: {
    MO: { 应抄表数: 1260, 已抄表数: 1104, 估抄: 38, 抄表率: 88 },
    WO: { 应抄表数: 310, 已抄表数: 268, 估抄: 7, 抄表率: 86 },
    D0: { 应抄表数: 62, 已抄表数: 35, 估抄: 0, 抄表率: 56 },
  },
  P0204: {
    MO: { 巡检任务: 58, 已完成: 44, 巡检里程: 316, 隐患数: 9 },
    WO: { 巡检任务: 14, 已完成: 11, 巡检里程: 78, 隐患数: 2 },
    D0: { 巡检任务: 3, 已完成: 1, 巡检里程: 9, 隐患数: 0 },
  },
}

/**
 * Travels inside `extra` as JSON text, not as an object, so the receiver has to parse it a second
 * time.
 */
const watermark = { color: 'FFFFFF', fontSize: { Android: 1, IOS: 1 } }

/** What the home screen is made of, and the tenant's common switches. */
export const server: SimServer = () => ({
  '/tolvar/homepage/panel': ({ params }) => (hasPipes(params.accountNo) ? ofPipeStaff : ofCustomerStaff),
  '/tolvar/homepage/panel/getRedirectUrl': ({ params }) => `https://pages.invalid/${params.panelCode}`,
  '/tolvar/homepage/analyze/getProductList': ({ params }) =>
    hasPipes(params.accountNo) ? { 管网巡检: 'P0204' } : { 入户安检: 'P0202', 抄表: 'P0203' },
  '/tolvar/homepage/analyze/productAnalze': ({ params }) =>
    figures[params.productCode]?.[params.timesType] ?? {},
  '/tolvar/common/tenantFlag': () => ({
    mobileAppCooperation: { onOff: false },
    mobileAppAttendance: { onOff: false },
    uploadPhotoExtendConfigFlag: { onOff: true, extra: JSON.stringify({ watermark }) },
    /** The tenant's name at the service for electronic contracts. */
    chanelAppId: 'simulated-channel',
  }),
})
