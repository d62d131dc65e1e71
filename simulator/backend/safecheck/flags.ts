/*
 * Holds the switches of the security check product and answers the call that asks for them. The
 * flags come in several shapes: a bare true, an object with onOff and sometimes an extra or a
 * value, or a list of choices. A new flag has to take the shape its screen reads. The message
 * template is in plain quotes, so its placeholders reach the client unfilled, and the value of the
 * field settings is JSON kept as text.
 */
import { switchesOf } from '../switches.ts'
import type { SimServer } from '../types.ts'

/**
 * Most flags share this one value, so changing it would switch nearly the whole product.
 */
const on = true
/**
 * One entry of a filter: the value is sent back, the description is shown.
 */
const choice = (value: string, des: string) => ({ value, des })

/** What the tenant has switched on: enough to make each screen worth looking at. */
const safecheckFlags = (): Record<string, any> => ({
  dataTemporaryFlag: on,
  lngLatFlag: on,
  userTagsFlag: on,
  smsFlag: on,
  smsTemplate:
    '尊敬的${userName,客户姓名,1}，安检员将于${date,上门时间,2}上门检查您在${address,地址,1}的燃气设施，请留人在家。',
  turnSysUserFlag: { onOff: on },
  sampleSafecheck: { onOff: on },
  auditRejectFlag: on,
  appRecordReservationFlag: on,
  userAddConfig: { onOff: on },
  majorUserConfig: { onOff: on },
  photoAddMarkstaByApp: { onOff: on },
  userEditFieldConfig: { onOff: on, value: '{"userField":["mobile"],"meterField":["meterNo"]}' },
  filterTypeList: [
    {
      value: 'userType',
      des: '客户类型',
      type: 1,
      fieldList: [choice('1', '居民'), choice('2', '工商户')],
    },
    {
      value: 'lastState',
      des: '上次安检',
      type: 2,
      fieldList: [choice('1', '正常'), choice('2', '有隐患'), choice('5', '到访不遇')],
    },
  ],

  blackUserOperateFlag: on,
  showCreateWorkOrderBtn: { onOff: on },
  meterReadConfig: { onOff: on },
  insuranceFunctionFlag: on,
  showUserPayRecordHistory: on,
  vqGasFlag: on,
  qrUserSignBaseConfig: { onOff: on },
  singleUserSync: on,
  displanModifyInsurance: { onOff: on },
  userHistoryOptInWorkorder: { onOff: on, extra: 'new' },
  taskRecordRevokable: on,
  attachmentsUploadFlag: on,

  showLastRecordFlag: on,
  showLastRecordWhenOffLine: on,
  arrearsFunctionFlag: on,
  safeNotifyFlag: on,
  safeProtocolFlag: on,
  showMeterBalanceQuantity: on,
  flowMeterFlag: on,
  safecheckMaterialFlowFlag: { onOff: on, extra: { payFlag: on } },
  taskRecordAppPrintFlag: on,
  recordPrintFlag: {
    appPrintVisitNotMeetFlagOpen: on,
    appPrintRefusedFlagOpen: on,
    safeAppPrintTemplates: [
      {
        key: 'safechecDocuments',
        userType: '0',
        printType: 'blueTooth',
        title: '栖川燃气入户安检单',
        headers: '尊敬的用户，今日为您检查了燃气设施：',
        kindlyReminder: '请保持通风，人离火灭。',
        safetyNotice: '请按期整改隐患，整改前请勿用气。',
        footers: '抢修电话 0571-86020119',
      },
    ],
  },

  problemProcessFlag: on,
  problemProcessTurnUserConfig: { onOff: on },
  problemTurnWorkDeviceAndEdition: { onOff: on, extra: { device: 1 } },
  problemTurnWorkorderBindPreChargeFlag: { onOff: on, extra: '1-1' },
  scatterUserCheckFlag: on,
})

/** Their answer also tells the home screen that the product is open. */
export const server: SimServer = (world) => {
  // Hands over the function, not its result, and keeps what comes back for the life of the world.
  // The handler spreads that object at each call, so the answer shows the switches as they stand
  // at that moment. The copy is shallow: nested settings are still the same objects.
  const switches = switchesOf(world, '安检', safecheckFlags)
  return {
    '/safecheck/mobile/getTenantFlag': () => ({ ...switches }),
  }
}
