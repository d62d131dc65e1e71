import type { Task, Template } from './types'

const DAILY = '管线日常巡检'
const HEAT = '热力巡检'

/** What sort of task a map shows: what it draws and offers hangs on these. */
export interface TaskKind {
  /** A round along the pipes. */
  isDaily: boolean
  isHeat: boolean
  /** Its points are counted, else the records of its devices. */
  isPointTask: boolean
  /** It names its devices; else they are looked for in the visible area. */
  hasOwnDevices: boolean
  /** Its template is about pipes, not devices. */
  isForPipes: boolean
}

export const isPointTemplate = (templateName?: string) => [DAILY, HEAT].includes(templateName ?? '')

export function taskKind(task: Partial<Task>, template: Partial<Template> = {}): TaskKind {
  const isHeat = task.templateName === HEAT
  return {
    isDaily: task.templateName === DAILY,
    isHeat,
    isPointTask: isPointTemplate(task.templateName),
    hasOwnDevices: Number(task.foundWithDev) === 0 || isHeat,
    isForPipes: Number(template.templateType) === 1,
  }
}

export interface StateLook {
  name: string
  colour: string
}

const [RED, YELLOW, BLUE] = ['#d6322d', '#b8860b', '#2376c9']
const RECORD_STATES: Record<number, StateLook> = {
  2: { name: '执行中', colour: YELLOW },
  3: { name: '已执行', colour: BLUE },
  4: { name: '已执行', colour: BLUE },
}

/** A state's word and colour: of a point, or of a record. */
export function stateLook(isPointTask: boolean, status: unknown): StateLook {
  if (!isPointTask) return RECORD_STATES[Number(status)] ?? { name: '未执行', colour: RED }
  return Number(status) === 1 ? { name: '已完成', colour: BLUE } : { name: '未完成', colour: RED }
}

/** How far a task is, in percent. */
export function progressText(done: number, open: number) {
  const all = done + open
  return all ? `${((done / all) * 100).toFixed(2)}%` : '100%'
}
