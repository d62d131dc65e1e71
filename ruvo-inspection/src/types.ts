/** Records as the server sends them, with the fields that are read. */
export type Id = string | number

export interface AuditTask {
  id: Id
  taskName: string
  /** The planned day: the open tab shows the first, the finished one the second. */
  taskStartTimeStr: string
  taskStartTime: string
  recordCount: number
  finishRecordCount: number
}

/** A household to be looked at again. */
export interface AuditRecord {
  id: Id
  userName: string
  userNo: string
  userAddress: string
  /** "0" open, "100" done. */
  status: string
  statusStr: string
}

/** Every list answers in this form, also that of records. */
export interface AuditPage<T> {
  taskList: { list: T[]; hasNextPage: boolean }
}
