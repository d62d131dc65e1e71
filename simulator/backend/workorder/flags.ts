/*
 * Holds the table of feature flags for the work-order screens and answers the request for them. A
 * flag is either plain true or an object with onOff and a string in extra. The server passes the
 * table builder to switchesOf when it is set up, and the config route then answers from the object
 * it got back. The older tenant route refuses each call with a fixed failure.
 */
import { switchesOf } from '../switches.ts'
import { failure, type SimServer } from '../types.ts'

/**
 * Stands both for a whole flag and for onOff in the object form. In json the extra is turned into
 * text, so { status: ['290'] } travels as '{"status":["290"]}' and has to be parsed by its reader.
 * Flags with a bare text such as 'typeId' are written out by hand, because stringify would add
 * quotes to it.
 */
const on = true
const json = (extra: unknown) => ({ onOff: on, extra: JSON.stringify(extra) })

/** What the tenant has switched on: enough to make each screen worth looking at. */
export const workorderFlags = (): Record<string, any> => ({
  confirmReceivedFlag: on,
  woRecordDepartureTimeFlag: on,
  woStartTimingFlag: on,
  woExecuteTimeConsumFlag: json({ isAutoStart: false }),
  confirmSceneDetails: json({ scenePhotos: true, sceneXYCoordinates: true }),
  transferNeedsConfirmationFlag: on,
  supportSuspendOrderFlag: on,
  woBreakFlag: on,
  addressSortFlag: on,
  mobileQuickQueryFlag: { onOff: on, extra: 'typeId' },
  woShowReturnRemarkFlag: on,
  createRelationWorkorderFlag: on,
  openUserLabelFlag: on,
  blackUserOperateFlag: on,
  refuseSignFlag: on,
  infoCollectionFlag: on,
  woSafeCheckShowFlag: on,
  woShowLastMeterReadFlag: on,
  showUserMeterInfoFlag: on,
  safecheckToWorkOrderFlag: json({ problemsDetail: true }),
  openUserArrearsFlag: on,
  arrearsFunctionFlag: on,
  showUserPaymentHistory: on,
  openInsuranceFlag: on,
  woPrintFlag: json({ status: ['290'] }),

  collectFeeFlag: on,
  openDiscountAmountFlag: on,
  supportPrePayWithCISFlag: json({ prePayTypeIds: '3' }),
  woTypeSetDefaultWoContent: on,
  checkRepeatWorkorderFlag: on,
  stuffFeedTypeFlag: json([
    { key: '1', desc: '公司材料' },
    { key: '2', desc: '保修', noCharge: true },
    { key: '3', desc: '用户自备', noNeedToCollect: true, noCharge: true },
  ]),
  showStockAmountFlag: on,
  openAppPickOrderFlag: on,
  AppMakeCardFlag: on,
  woStatisticFlag: { onOff: on, extra: '1,2,3,4,5' },
  appSyncUpdUserInfoFlag: on,
  appSyncUpdMeterInfoFlag: on,
  showMeterFeeFlag: on,
  viewLatestCollectionOfAllProductFlag: json({ viewType: '1' }),
  executionPageFunctionButtonsFlag: json([
    {
      text: '阀门',
      server: 'cloudworkorder',
      url: '/workorder/mobile/page/valve',
      params: 'userNo,meterNo',
    },
  ]),
  inspectorFlag: on,
})

/** Their answer also tells the home screen that the product is open. The old server of the product is closed. */
export const server: SimServer = (world) => {
  // Fetched once per server, but spread anew for each request, so a reply shows the values held at
  // that moment and is a separate top-level object.
  const switches = switchesOf(world, '工单', workorderFlags)
  return {
    '/workorder/mobile/param/initConfigParam': () => ({ ...switches }),
    '/workorder/mobile/getTenantFlag': () => failure('移动工单暂未开通', '101003'),
  }
}
