import type { ListedRecord } from './rowTags'

interface PagedRecords {
  list: ListedRecord[]
  total: number
  startNum: number
  /** What the list asks for, without its place: the record page goes on from there. */
  asked(): Record<string, any>
}

/** With what a household opens from a list, so that the inspector can step through the others from there. */
export function recordParams(screen: PagedRecords, { taskRecordId }: ListedRecord, type: string, more = {}) {
  const taskRecordIdList = screen.list.map((row) => row.taskRecordId)
  return {
    currentIndex: taskRecordIdList.indexOf(taskRecordId),
    taskRecordIdList,
    loadMore: true,
    type,
    total: screen.total,
    listParams: screen.asked(),
    startNum: screen.startNum,
    ...more,
  }
}
