import { type TimelineRow, siteClosing } from '../../record/timeline'

const inspection: TimelineRow[] = [
  { type: 'title', key: 'execTime', showBtn: true },
  { type: 'text', key: 'staffName', name: '巡检人' },
  { type: 'text', key: 'taskName', name: '所属任务' },
  { type: 'text', key: 'templateName', name: '所属模板' },
]

/** A building site that was closed near the device belongs to its history too. */
export const timelineRows = ({ recordType }: Record<string, any>) =>
  Number(recordType) === 2 ? siteClosing : inspection
