import type { TimelineRow } from '../../components/recordTimeline.vue'

const inspection: TimelineRow[] = [
  { type: 'title', key: 'execTime', showBtn: true },
  { type: 'text', key: 'staffName', name: '巡检人' },
  { type: 'text', key: 'taskName', name: '所属任务' },
  { type: 'text', key: 'templateName', name: '所属模板' },
]

/** A building site near the device was closed. */
const siteClosing: TimelineRow[] = [
  { type: 'title', key: 'createTime' },
  { type: 'subtitle', name: '工地关闭' },
  { type: 'text', key: 'careStaffName', name: '关闭人' },
  { type: 'text', key: 'careSceneExplain', name: '关闭说明' },
  { type: 'photo', key: 'careScenePhotoUrl', name: '现场照片' },
  { type: 'text', key: 'careAddress', name: '地址' },
  { type: 'text', key: 'careAddressDescribe', name: '地址描述' },
]

export const timelineRows = ({ recordType }: Record<string, any>) =>
  Number(recordType) === 2 ? siteClosing : inspection
