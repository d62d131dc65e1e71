import type { TimelineMonth, TimelineRow } from '../components/recordTimeline.vue'
import { photoUrls } from '../photos'

/** How the last visit to a building site is told. */
export const siteClosing: TimelineRow[] = [
  { type: 'title', key: 'createTime' },
  { type: 'subtitle', name: '工地关闭' },
  { type: 'text', key: 'careStaffName', name: '关闭人' },
  { type: 'text', key: 'careSceneExplain', name: '关闭说明' },
  { type: 'photo', key: 'careScenePhotoUrl', name: '现场照片' },
  { type: 'text', key: 'careAddress', name: '地址' },
  { type: 'text', key: 'careAddressDescribe', name: '地址描述' },
]

/** Photos come as one text. */
export const withPhotos = (months: TimelineMonth[]): TimelineMonth[] =>
  months.map(({ titleTime, records }) => ({
    titleTime,
    records: records.map((record) => ({
      ...record,
      careScenePhotoUrl: photoUrls(record.careScenePhotoUrl),
    })),
  }))
