/*
 * Builds and keeps the items, task records and households that the engineering servers share
 * within a world. projectsOf makes them at its first call for a world and hands out the same
 * object afterwards. The samples follow from their index by remainders, so the mix of states is
 * the same each time. Handlers replace the arrays as well as change the records, so the arrays
 * must be read from the object at each use and not held on to.
 */
import type { ProjectItem, ProjectUser } from '../../../ruvo-engineering/src/record/types.ts'
import { picture } from '../picture.ts'
import { day } from '../time.ts'
import { households } from '../town.ts'
import type { SimWorld } from '../world.ts'
import { CONSTRUCTION, HOUSEHOLD_FORMS, SURVEY, taskTypes } from './templates.ts'

/**
 * Strings, because the list in items.ts compares them strictly with the status of the request.
 */
export const OPEN = '200'
export const FINISHED = '300'

/** An item with its office's side and the values of its form. */
export interface Item extends ProjectItem {
  state: string
  /**
   * Goes with an open state: finishing the item clears it, and a rejection sets it while reopening
   * the item.
   */
  rejected: boolean
  values: Record<string, any>
}

interface TaskRecord {
  id: number
  projectItemId: number
  taskTypeId: string
  [field: string]: any
}

/**
 * Open to further fields, since saving a household copies whatever its form sends.
 */
export type Customer = ProjectUser & { projectId: number; [field: string]: any }

const NODES: Record<number, string> = { 101: '勘察设计', 105: '管道施工', 106: '户内安装' }
const TYPES = ['居民新装', '商业改造', '老旧管网更新', '表具迁移']

function makeItem(world: SimWorld, at: number): Item {
  // Takes every third household, so 14 items reach up to index 39 and the town needs at least 40.
  const { userName, addressDesc, mobile } = world.share(households)[at * 3]
  const nodeType = [101, 105, 106][at % 3]
  // Among the 14 items those at 4 and 9 are finished and those at 3 and 10 rejected. The two would
  // first meet at 24, so a longer list would need another rule.
  const isOver = at % 5 === 4
  const rejected = at % 7 === 3
  const projectTypeDesc = TYPES[at % TYPES.length]
  return {
    id: 701 + at,
    projectId: 301 + at,
    projectTypeDesc,
    nodeName: NODES[nodeType],
    nodeType,
    priorityStr: at % 4 === 0 ? '加急' : '',
    contactStr: at % 3 === 1 ? '已联系' : '',
    timeoutStr: at % 6 === 2 ? '即将超时' : '',
    address: addressDesc,
    telephone: mobile,
    dispatchTime: `${day(-at - 1)} 09:${10 + at}`,
    auditTime: rejected ? `${day(-1)} 16:20` : undefined,
    auditRemark: rejected ? '照片看不清阀门铭牌，请补拍。' : undefined,
    finishTime: isOver ? `${day(at > 4 ? -1 : 0)} 08:05` : undefined,
    // One project takes in a whole building.
    multiUser: at === 2,
    chargeFlag: at % 3 !== 1 || at === 2,
    execTempletType: nodeType === 101 ? SURVEY : CONSTRUCTION,
    multiUserTempletType: at === 2 ? HOUSEHOLD_FORMS.userInfoTempletType : undefined,
    ...HOUSEHOLD_FORMS,
    state: isOver ? FINISHED : OPEN,
    rejected,
    values: {
      projectName: `${addressDesc}${projectTypeDesc}`,
      address: addressDesc,
      contact: userName,
      telephone: mobile,
      // One finished and one rejected record have been filled in before.
      ...(isOver || rejected
        ? {
            surveyResult: '1',
            pressure: '1',
            remark: '现场已复核',
            workDate: day(-2),
            photoList: ['阀井', '立管'].map((text, place) => ({
              photoKey: `${at}-${place}`,
              photoUrl: picture(text, '#5b7a8c'),
            })),
          }
        : {}),
      taskIds: at % 2 ? ['T1'] : ['T1', 'T2', 'T3'],
    },
  }
}

/** A building's households: some done, one in a colleague's hands. */
const makeCustomer = (world: SimWorld, at: number): Customer => {
  // All belong to project 303, which is that of the item at 2, the one with multiUser set. Each
  // household needs at least one meter.
  const { userName, addressDesc, mobile, meters } = world.share(households)[at]
  // Those at 5, 11, 17 and 23 are done, and the one at 1 is under way with operator 8005.
  const status = at % 6 === 5 ? 2 : at === 1 ? 3 : 1
  return {
    id: 9001 + at,
    projectId: 303,
    userName,
    address: addressDesc,
    telephone: mobile,
    meterNo: meters[0].meterNo,
    status,
    operatorId: at === 1 ? '8005' : '',
  }
}

/** Projects with their items, records and households: `world.share(projects(world))`. */
export class Projects {
  items: Item[]
  tasks: TaskRecord[]
  customers: Customer[]

  constructor(world: SimWorld) {
    this.items = Array.from({ length: 14 }, (_, at) => makeItem(world, at))
    this.customers = Array.from({ length: 25 }, (_, at) => makeCustomer(world, at))
    // Needs the items first. Items at even places have three tasks and get one record each, for
    // the first task type; item 701 gets record 7010.
    this.tasks = this.items
      .filter(({ values }) => values.taskIds.length > 1)
      .map(({ id }) => ({
        id: id * 10,
        projectItemId: id,
        taskTypeId: taskTypes[0].value,
        valveModel: 'Q41F-16C DN50',
        valvePlace: '楼前阀井',
      }))
  }

  /**
   * Ids arrive as text or numbers; one that isn't a number finds nothing.
   */
  item(id: unknown) {
    return this.items.find((item) => item.id === Number(id))
  }
}

/**
 * Weak keys let a world's data go together with the world.
 */
const kept = new WeakMap<SimWorld, Projects>()

export function projectsOf(world: SimWorld) {
  let projects = kept.get(world)
  if (!projects) kept.set(world, (projects = new Projects(world)))
  return projects
}
