/*
 * Answers the query for the feature switches of the meter reading product. A function builds the
 * full set of flags, and the server hands it with the world and a product name to `switchesOf`.
 * That happens once per server, not per request, and the handler then answers from the result it
 * holds.
 */
import { switchesOf } from '../switches.ts'
import type { SimServer } from '../types.ts'

/**
 * Stands for a flag that is plainly on. Other entries carry strings such as '6', or pair `onOff`
 * with an `extra` value, which is why the record is typed loosely.
 */
const on = true

/** What the tenant has switched on, a gas utility. With `waterFlag` it is one for water. */
export const meterreadFlags = (): Record<string, any> => ({
  dataTemporaryFlag: on,
  lngLatFlag: on,
  meterFigureFlag: '6',
  overrangeFlag: on,
  mrdExceptionAlertFlag: on,
  exceptionAlertPercentage: '50',
  turnWorkOrderFlag: on,
  showTurnWorkOrderBtnFlag: on,
  photoMustFlag: on,
  excludePhotoMustReadConditions: '1,2',
  residualQuantityShowFlag: on,
  showMeterBalanceQuantityFlag: on,
  showMeterDetailFlag: on,
  showStepPriceFlag: on,
  trialCalculateChargeFlag: on,
  showLastSafecheckFlag: on,
  jumpSafecheckFlag: on,
  showNotEnteredReasonFlag: on,
  userAddEditFlag: on,
  editContactPhone: '1',
  supportAppModifyUserAndMeterFlag: on,
  userTagsFlag: on,
  collapsePartUserInfoFlag: on,
  enableCommonCollectionFlag: on,
  enableCollectInfoFlag: on,
  jumpInsuranceFlag: on,
  userShowBillHistory: { onOff: on },
  appProblemProcessInspectFlag: on,
  canSafecheckVerifyFlag: on,
  materialBindAndScanInspectFlag: { onOff: on, extra: { inspectMode: '1' } },
  onlineMeterRecordFlag: on,
  onlineMeterRecordHistoryFlag: on,
  showAndUpdateFrontUserTag: on,
  showUserNoBindWechatOfficialAccountFlag: on,
  showBillFlag: on,
  appId: 'qichuan',
  showRefreshMeterDetailsBtnFlag: on,
  checkGasQuantityAbnormalFlag: on,
  previewUserInfoOnSignFlag: on,
  photoAddMarkstaByAppFlag: on,
  controlShowAttrOnAppMeterModuleFlag: { onOff: on, extra: 'averageQty-月均用量' },
  collectMeterBox: { onOff: on, extra: '2' },

  payFlag: on,
  payTypeList: ['0000', '0103', '0203'],
  noticePrintFlag: on,
  receiptPrintFlag: on,
  showPrintInfoFlag: on,
  supportSupplementPhotoAttachment: on,

  supportMeterReadTaskDispatchFlag: on,
  closeTaskFlag: on,
  meterReadFeeQueryFlag: on,
  showWorkStatisticsBtnFlag: on,
  appCollSubmitExtendConfigFlag: {
    onOff: on,
    extra: JSON.stringify([
      { content: '现场缴费', isCharge: '1' },
      { content: '承诺月底前缴费' },
      { content: '无人在家', requirePhoto: '1' },
    ]),
  },
  isShowNavigatorFlag: on,
})

/** Their answer also tells the home screen that the product is open. */
export const server: SimServer = (world) => {
  // The handler spreads this object into a new one per request, so adding or replacing a top-level
  // key in an answer does not reach the held object. Nested values such as `userShowBillHistory`
  // are still shared between answers, because the spread is shallow.
  const switches = switchesOf(world, '抄表', meterreadFlags)
  return {
    '/meterread/mobile/querySysUserInfo': () => ({ ...switches }),
  }
}
