/** Records as the server sends them, with the fields that are read. Ids and figures come as numbers or texts. */
export type Id = string | number

/** One node of a project's process, and the crew's part in it. */
export interface ProjectItem {
  id: number
  projectId: Id
  projectTypeDesc: string
  pictureRemark?: string
  nodeName: string
  nodeType: number
  priorityStr?: string
  contactStr?: string
  timeoutStr?: string
  address: string
  telephone?: string
  dispatchTime: string
  /** When and why it was rejected. */
  auditTime?: string
  auditRemark?: string
  finishTime?: string
  /** The project has several households, each with forms of its own. */
  multiUser?: boolean
  chargeFlag?: boolean
  /** Forms, by `templetType`: of the item, and of a household in it. */
  execTempletType?: Id
  multiUserTempletType?: Id
  userInfoTempletType?: Id
  userExecTempletType?: Id
}

/** A household of a project. */
export interface ProjectUser {
  id: number
  userName: string
  address: string
  /** 0 void, 1 to do, 2 done, 3 under way. */
  status: number
  /** Who works on it. */
  operatorId?: string
}

export interface Fee {
  id: Id
  /** The number that people know. */
  orderNo: string
  /** 0 unpaid, 1 paid or entered, 2 closed. */
  status: number
  statusStr: string
  chargeType?: string
  chargeTypeStr?: string
  chargeTime?: string
  amountPlan: Id
  amountPay?: Id
  user?: { userName: string; address: string }
}

export interface FeeLine {
  id: Id
  stuffName: string
  price: Id
  unit: string
  quantity: Id
  totalCost: Id
  createTime: string
}

export interface Stuff {
  id: Id
  name: string
  price: Id
  unit: string
  quantity?: Id
}

export interface ProcessNode {
  nodeName: string
  /** 104: its details are a budget. */
  nodeType: number
  /** It is this node's turn. */
  selected?: boolean
  projectItemId: Id
  showTempletType?: Id
  detailList?: {
    acceptPerson: string
    description: string
    startTime?: string
    endTime?: string
    cost?: string
  }[]
}

interface Costed {
  quantity: Id
  unit: string
  totalCost: Id
}

/** What a project will cost. */
export interface Budget {
  startTime: string
  endTime: string
  /** How long the work will take. */
  costTime: string
  remark?: string
  items: (Costed & { feeTypeName: string; stuffs?: (Costed & { name: string; price: Id })[] })[]
}

/** A kind of task that an item has records of. */
export interface TaskTypeOption {
  templetType: Id
  typeId: Id
  typeName: string
}
