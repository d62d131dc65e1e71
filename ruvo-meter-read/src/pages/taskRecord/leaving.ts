import { toast } from '#framework'
import { ask, choose, flagOn, keepOrAsk, showFirstFault } from '#ui'
import { h } from 'vue'
import { isEditable, isInputAwaited, type Reading } from '../../record/reading'
import { isBalanceHalf, isFormValid } from '../../record/readingFaults'
import { isOffline, tenantFlags } from '../../state'
import { leaveSignature } from './handOff'
import { isChanged, keep } from './visit'

/** Labels that end in one column. */
const LINES = [
  ['　　　表号：', 'meterNo'],
  ['　上次抄表：', 'lastMeterNum'],
  ['　本次抄表：', 'thisMeterNum'],
  ['　　使用量：', 'usedQuantity'],
]

/**
 * Lets the field that was just left do its work, and its questions be answered. Answers whether the tap that left it
 * may go on: not past a warning.
 */
export async function settleInput(reading: Reading) {
  const isJustLeft = isInputAwaited(reading)
  // Not every phone has a tap on a button leave the field.
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur()
  await new Promise((resolve) => setTimeout(resolve))
  const isWarned = await reading.questions
  return !(isJustLeft && isWarned)
}

export function keepAndGo(reading: Reading) {
  reading.isTiming = false
  return keepOrAsk(() => keep(reading))
}

/** Whether the reader may go back from the form; `product` is where he came from. */
export async function mayLeave(reading: Reading, product?: string) {
  if (isInputAwaited(reading)) return false
  if (!isEditable(reading)) return true
  await settleInput(reading)
  if (!(await keepAndGo(reading))) return false
  await leaveSignature(reading, product)
  return true
}

function meterLines({ item }: Reading) {
  const lines = item.recordList.flatMap((meter) =>
    LINES.map(([label, key]) => h('div', `${label}${meter[key] ?? ''}`)),
  )
  return h('div', { style: 'text-align: left' }, lines)
}

/** Whether the readings are complete and the reader wants them sent; he is told what they lack. */
export async function maySend(reading: Reading, form: HTMLElement) {
  reading.checkFlag = 1
  if (isBalanceHalf(reading)) toast.fail('请检查表余量信息')
  else if (!isFormValid(reading)) {
    toast.show('请检查必填信息！')
    showFirstFault(form)
  } else if (flagOn(tenantFlags(), 'commitRecordConfirmFlag')) {
    return ask({ title: '抄表信息', message: () => meterLines(reading), confirmButtonText: '提交' })
  } else return true
  return false
}

/** What becomes of the readings before the reader goes on to a neighbour, such as "下一户". */
export async function decide(reading: Reading, neighbour: string): Promise<'send' | 'go' | 'stay'> {
  const keepAndGoOn = async () => ((await keepAndGo(reading)) ? 'go' : 'stay')
  if (!isEditable(reading)) return 'go'
  if (isOffline()) return keepAndGoOn()
  const isSilent = flagOn(tenantFlags(), 'appUpperLowerSwitchNotShowPromptFlag')
  if (!isChanged(reading)) {
    const isAgreed = isSilent || (await ask({ message: `未录入数据，是否进入${neighbour}` }))
    // An earlier draft whose entries were taken back must not be sent later.
    return isAgreed ? keepAndGoOn() : 'stay'
  }
  if (isSilent) {
    const problem = isFormValid(reading) ? isBalanceHalf(reading) && '表余量信息不全' : '表单必填信息不全'
    if (!problem) return 'send'
    reading.checkFlag = 1
    return (await ask({ message: `${problem}，是否继续` })) ? keepAndGoOn() : 'stay'
  }
  const isSent = await choose({ message: `即将进入${neighbour}，是否提交数据` })
  if (isSent === undefined) return 'stay'
  return isSent ? 'send' : keepAndGoOn()
}
