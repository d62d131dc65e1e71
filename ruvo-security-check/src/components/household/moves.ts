import { ask, choose } from '#ui'
import { stepQuestion } from '../../record/stepping'
import { isOffline } from './list'

const NEXT = 1

/** What a screen does for the household that it shows. */
interface HouseholdScreen {
  item: object
  currentIndex: number
  hasPrevious: boolean
  hasNext: boolean
  isSending: boolean
  isEditable: boolean
  origin?: object
  differsFrom(other?: object): boolean
  keepAndGo(): Promise<boolean>
  submit(goOn: () => void): Promise<unknown>
  resetData(): void
  openHousehold(): void
}

/** Goes to the neighbour in the list; what was entered is sent or kept first. */
export async function stepTo(screen: HouseholdScreen, direction: number) {
  if (screen.isSending || !(direction === NEXT ? screen.hasNext : screen.hasPrevious)) return
  const from = screen.item
  const goOn = () => {
    if (from !== screen.item) return
    screen.currentIndex += direction === NEXT ? 1 : -1
    screen.resetData()
    screen.openHousehold()
  }
  if (!screen.isEditable) return goOn()
  if (!isOffline()) {
    const isChanged = screen.differsFrom(screen.origin)
    const agreed = await choose({ message: stepQuestion(direction, isChanged) })
    if (agreed === undefined) return
    if (isChanged && agreed) return void (await screen.submit(goOn))
    if (!isChanged && !agreed) return
  }
  if (await screen.keepAndGo()) goOn()
}

interface Leaving {
  validate(): boolean
  endKeepTime(): void
  keep(isTimed?: boolean): Promise<boolean>
}

/** Keeps the draft before the record is left; a device that does not take it makes the user decide. */
export async function keepBefore(screen: Leaving, isTimed = false) {
  screen.validate()
  screen.endKeepTime()
  if (await screen.keep(isTimed)) return true
  return ask({ message: '暂存失败，离开后本次录入的数据将丢失，是否离开？' })
}
