/** Products by the code that the servers know them by. */
export const productCodeList = [
  { value: 'P0201', text: '云工单' },
  { value: 'P0202', text: '入户安检' },
  { value: 'P0203', text: '抄表' },
  { value: 'P0204', text: '管网巡检' },
  { value: 'P0205', text: '信息采集' },
  { value: 'P0206', text: '稽查' },
  { value: 'P0207', text: '售气' },
  { value: 'P0208', text: '工程' },
  { value: 'P0209', text: '移动工单' },
  { value: 'P0210', text: '客服中心' },
  { value: 'P0211', text: '呼叫中心' },
  { value: 'P0212', text: '数据采集平台' },
  { value: 'P0213', text: '产品运营' },
  { value: 'P0214', text: '生产运营' },
  { value: 'P0215', text: '工商用户' },
  { value: 'P0216', text: '保险与欠费' },
  { value: 'P0217', text: '供水总览' },
  { value: 'P0218', text: '设备管理' },
  { value: 'P0219', text: '工程管理' },
]

/** Time ranges of the figures on the home screen; the first is the default. */
export const timesType = [
  { value: 'MO', text: '本月' },
  { value: 'WO', text: '本周' },
  { value: 'D0', text: '当天' },
]

export const leaveTypeList = [
  { value: 1, label: '事假' },
  { value: 2, label: '病假' },
  { value: 3, label: '年假' },
  { value: 4, label: '调休' },
  { value: 5, label: '婚假' },
  { value: 6, label: '产假' },
  { value: 7, label: '陪产假' },
  { value: 8, label: '产检假' },
  { value: 9, label: '丧假' },
  { value: 10, label: '哺乳假' },
]
