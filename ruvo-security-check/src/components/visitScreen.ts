import { REQUEST_DROPPED, tellFailure, toast } from '#framework'
import { ask, choose, flagOn, showFirstFault } from '#ui'
import { stepQuestion } from '../record/stepping'
import type { Id } from '../record/types'
import { keepAndGo, type Visit, type VisitRules } from '../service/visit'
import { isOffline, tenantFlags } from '../state'

const NEXT = 1

/** A screen on which households are visited, with the mixins `neighbours` and `sendOnce`. */
interface VisitScreen<V extends Visit> {
  visit: V
  currentIndex: number
  hasPrevious: boolean
  hasNext: boolean
  sentIds: Id[]
  isSending: boolean
  /** Why there is nothing to show. */
  problem: string
  $el: unknown
  beginLoad(): () => boolean
  sendOnce(run: () => Promise<(() => void) | void>): Promise<void>
  submit(goOn: () => void): Promise<unknown>
  /** Brings the household at the current place onto the screen; what was there is left behind. */
  turnTo(): void
  ulmBackPage(): void
}

/**
 * Brings a household onto the screen with `open`, and begins to work on it: unless another one, or another screen, is
 * wanted by then, which `isCurrent` tells.
 */
export async function load<V extends Visit>(
  screen: VisitScreen<V>,
  open: () => Promise<V>,
  begin: (visit: V, isCurrent: () => boolean) => unknown,
) {
  const isCurrent = screen.beginLoad()
  const endLoading = toast.loading()
  screen.problem = ''
  try {
    const visit = await open()
    if (!isCurrent()) return
    screen.visit = visit
    endLoading()
    await begin(visit, isCurrent)
  } catch (failure) {
    if (!isCurrent()) return
    endLoading()
    screen.problem = (failure as Error).message
    if (failure !== REQUEST_DROPPED) tellFailure(failure)
  }
}

/** Whether the record could go out; shows what it lacks. */
export function isComplete<V extends Visit>({ visit, $el }: VisitScreen<V>, rules: VisitRules<V>) {
  const fault = rules.faultOf(visit)
  if (!fault) return true
  toast.fail(fault)
  showFirstFault($el as HTMLElement)
  return false
}

/** Keeps the draft because the user wants it, and leaves. */
export function save<V extends Visit>(screen: VisitScreen<V>, rules: VisitRules<V>) {
  const { visit } = screen
  const { drafts } = rules
  rules.faultOf(visit)
  if (drafts.isUntouched(visit)) return toast.fail('您还未录入数据，无需暂存')
  const isKept = drafts.isKnownKept(visit)
  return screen.sendOnce(async () => {
    rules.confirm?.(visit)
    rules.stopClock(visit)
    if (!(await rules.keep(visit))) throw new Error('暂存失败')
    await rules.handOn?.(visit)
    if (isKept) return screen.ulmBackPage()
    toast.success('暂存成功')
    return () => screen.ulmBackPage()
  })
}

/** Sends the record, and does `after`. `isAsked`: the tenant may want a question before. */
export async function send<V extends Visit>(
  screen: VisitScreen<V>,
  rules: VisitRules<V>,
  isAsked: boolean,
  after: () => void,
) {
  if (!isComplete(screen, rules)) return
  const { visit } = screen
  const isDoubted = isAsked && flagOn(tenantFlags(), 'confirmSubmitPromptBoxFlag')
  if (isDoubted && !(await ask({ message: '是否确认提交' }))) return
  await screen.sendOnce(async () => {
    toast.loading('正在提交')
    rules.confirm?.(visit)
    rules.stopClock(visit)
    await rules.send(visit)
    screen.sentIds.push(visit.item.taskRecordId!)
    await rules.handOn?.(visit)
    toast.success('提交成功')
    return after
  })
}

/** Goes to the neighbour in the list; what was entered is sent or kept first. */
export async function stepTo<V extends Visit>(
  screen: VisitScreen<V>,
  rules: VisitRules<V>,
  direction: number,
) {
  if (screen.isSending || !(direction === NEXT ? screen.hasNext : screen.hasPrevious)) return
  const { visit } = screen
  const goOn = () => {
    if (visit !== screen.visit) return
    screen.currentIndex += direction === NEXT ? 1 : -1
    screen.turnTo()
  }
  if (!rules.isEditable(visit)) return goOn()
  if (!isOffline()) {
    const isChanged = !rules.drafts.isUntouched(visit)
    const agreed = await choose({ message: stepQuestion(direction, isChanged) })
    if (agreed === undefined) return
    if (isChanged && agreed) return void (await screen.submit(goOn))
    if (!isChanged && !agreed) return
  }
  if (await keepAndGo(rules, visit)) goOn()
}
