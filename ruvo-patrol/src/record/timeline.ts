export interface TimelineRow {
  type: 'title' | 'subtitle' | 'text' | 'photo'
  key?: string
  name?: string
  /** The title offers the record's details. */
  showBtn?: boolean
}

export interface TimelineMonth {
  titleTime: string
  records: Record<string, any>[]
}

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
