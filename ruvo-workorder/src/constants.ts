/** What a worker may do with an order: codes in its `operations`. */
export const ACTION = {
  giveBack: '7',
  cancel: '9',
  phone: '16',
  appoint: '17',
  mark: '18',
  navigate: '19',
  confirm: '20',
  delay: '23',
  unbindPrepaid: '104',
}

/** States that lists ask for. */
export const STATUS = { toAudit: '0', open: '201', finishToAudit: '290', finished: '300' }

/** Nobody works on an order with a state above. */
export const LAST_OPEN = 250

/** Forms that the server describes, by `templetType`. Sub-tasks have theirs from 101 on. */
export const TEMPLATE = {
  create: 4,
  execute: 8,
  process: 11,
  confirmCard: 13,
  makeCard: 14,
  createRelated: 17,
  searchPool: 22,
  searchTasks: 23,
  searchAudit: 24,
  searchDispatch: 25,
  auditFinish: 29,
}
