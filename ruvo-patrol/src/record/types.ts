/** Records as the server sends them, with the fields that are read. Ids and figures come as numbers or texts. */
export type Id = string | number

export interface Task {
  id: Id
  taskName: string
  /** 1 to do, 2 under way, 3 and 4 done. */
  status: number
  statusDesc: string
  /** Set while under way: its record was rejected in the audit. */
  finishTime?: string
  canAsign?: boolean
  templateId: Id
  templateName: string
  /** 1 pipelines, 2 devices. */
  templateType: number
  /** 0: the task names its devices; 1: they are looked for around the user. */
  foundWithDev: number
  notDoneCount: number
  percentCompleted: string
  beginTimeFmt: string
  endTimeFmt: string
}

export interface Template {
  id: Id
  tempName: string
  tempNameEn?: string
  templateType?: number
  /** 0: it may be chosen. */
  status?: number
  /** 0: one form; others hold several. */
  overall: number
  dynamicAdd?: number
  content?: string
}

/** A form within a template; `content` is the JSON text of its items. */
export interface SubTemplate {
  id: Id
  tempName: string
  tempNameEn: string
  content: string
  overall?: number
}

/** A question of a template, and in a record its answer. */
export interface TemplateItem {
  nameEn: string
  name: string
  inputType: number
  canEdit?: boolean
  value?: string
  /** 2: two inputs side by side, joined by ",". */
  inputCnt?: number
  /** Words to choose from, joined by "&&". */
  extraValue?: string
  group?: string
  /** Counts the repetitions of a form within the form, from 1. */
  subGroup?: number | ''
  groupName?: string
  formula?: string
  /** An abnormal answer is a hidden danger, of the kind `issueValue`. */
  asIssue?: boolean
  issueValue?: Id
}

/** A record in a list. */
export interface PatrolRecord {
  id: Id
  taskId?: Id
  recordName: string
  deviceId?: Id
  deviceTypeDesc?: string
  deviceAddress?: string
  /** 1 and 2 open, 3 and 4 done. */
  status: number
  statusDesc?: string
  /** 2: rejected in the audit. */
  auditStatus?: number
  issueItemNum?: number
  hasSubTemplate?: boolean
  templateName: string
  /** Of the form within the template that it was made with. */
  tempNameEn?: string
}

export interface PatrolPoint {
  id: Id
  name: string
  address: string
  status: number
  taskId: Id
  recordId?: Id
  deviceId?: Id
  staffAddress?: string
  staffAddressRemark?: string
  photoUrl?: string
}

export interface Device {
  [attribute: string]: any
  id: Id
  deviceName: string
  deviceTypeDesc?: string
  deviceCode?: string
  address?: string
  addressRemark?: string
}

export interface Attribute {
  name: string
  value: string
  /** 9: photos. */
  inputType: number
}

export interface DictionaryEntry {
  id: Id
  dicKey: string
  dicValue: string
  isDefault?: number
}

export interface IssueKind {
  value: number
  name: string
}

/** A hidden danger in a list. */
export interface Issue {
  id: Id
  issueName: string
  address: string
  /** 1 to 3, the first most urgent. */
  priority: Id
  priorityDesc: string
  /** It has become an event. */
  turnEvent?: Id
  /** It may be accepted. */
  acceptance?: boolean
  createTimeFmt: string
  updateTimeFmt?: string
  deviceId?: Id
  deviceName?: string
  deviceCode?: string
  handlerName?: string
}

/** A building site near the pipes. */
export interface ConstructionCare {
  id: Id
  constructionName: string
  constructionCompany: string
  constructionResponsibleName: string
  /** Joined by ",". */
  constructionMobile: string
  lastCareTime?: string
  careFrequency: Id
  careFrequencyUnit: string
  /** 1 ordinary, 2 key, 3 somebody stays there. */
  careLevel: number
  levelDesc: string
  /** 0 watched over, 1 closed. */
  careStatus: number
  careStatusDesc?: string
  startTime: string
  isLawful: number
  lawfulDesc: string
  constructionAttention?: string
  influenceWebsiteDesc?: string
  constructionScope?: string
  careLiableId: Id
  careLiableName: string
  careExecIds: string
  careExecName: string
  constructionAddress: string
  constructionAddressDescribe?: string
  constructionLon: Id
  constructionLat: Id
  licencePhotoUrl?: string
  constructionPhotoUrl?: string
  closeTime?: string
}

export interface Car {
  id: Id
  carName: string
  brand: string
  licensePlate: string
  staffName: string
  department: string
  purpose: string
  buyTime: string
  statusDesc: string
  photoUrl?: string
}

/** Something that came up on a round and has to be dealt with. */
export interface PatrolEvent {
  id: Id
  eventName: string
  /** 1 open, 3 handled; 2 with a time of handling: rejected in the audit. */
  status: number
  statusDesc?: string
  handleTimeFmt?: string
  /** It is dealt with device by device. */
  foundWithDev?: number
}

/** The same, as it stands in the list of a device. */
export interface EventTodo extends Omit<PatrolEvent, 'id'> {
  eventId: Id
  recordId?: Id
  templateName: string
  priority: Id
  priorityDesc: string
}

/** A kind of events; each is dealt with by a form of its own. */
export interface EventType {
  id: Id
  eventType: string
}

/** Where a task is to be done: a district by its name, or a polygon. */
export interface TaskArea {
  /** 1: a district. */
  areaType: number
  areaName?: string
  /** "longitude,latitude", joined by "&". */
  coordinates?: string
  areaColor: string
  borderColor: string
}

/** A length of pipe that was searched for leaks, and what an analysis says of it. */
export interface DetectedPipe {
  [fact: string]: any
  id: Id
  pipeName: string
  detectTypeDesc: string
  detectionStartPoint: string
  detectionEndPoint: string
  /** Of an analysis 1 under way; of all 3 passed, 4 not passed. */
  auditStatus: number
  /** 1: it leaks. */
  leakStatus?: number
}

export interface DetectionDetail {
  leakDetection: DetectedPipe
  /** What was found at each point. */
  detectionPointList?: TemplateItem[][]
  /** What is asked at a new point. */
  template?: TemplateItem[]
}

/** Where the phone is; empty where nobody knows. */
export interface Position {
  lng: Id
  lat: Id
  address: string
}
