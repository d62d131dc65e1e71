import { flagOn, formFault } from '#ui'
import { tenantFlags } from '../state'
import { modeOf } from './access'
import { isBackwards, isEnough, meterStatus } from './meterStatus'
import { fieldsOfMeter, isEditable, meterField, type Reading } from './reading'
import { meterProblem } from './waterChecks'

/** Has the readings objected to that would make a usage below nothing. */
export function refuseBackwards(reading: Reading) {
  reading.item.recordList.forEach((meter, index) => {
    const field = meterField(reading, index, 'thisMeterNum')
    if (field) field.checkFuncList = [() => (isBackwards(meter) ? '本次抄表不能小于上次抄表' : '')]
  })
}

/** What the form objects to first, whatever of it has been drawn. */
export function readingFault({ sections, item }: Reading) {
  const [meter] = item.recordList
  const groups = sections.map(({ templetDetailList }) => templetDetailList)
  return formFault(groups, meter, modeOf(meter))
}

/** Whether one of a meter's fields objects to what it holds; its reading is looked at apart. */
const isMeterRefused = (reading: Reading, index: number) =>
  fieldsOfMeter(reading, index).some((field) => {
    if (Array.isArray(field) || field.enName === 'thisMeterNum') return false
    const value = reading.item.recordList[index][field.enName]
    return field.checkFuncList?.some((check) => check?.(field.name, value))
  })

export const statusesOf = (reading: Reading) =>
  reading.item.recordList.map((meter, index) =>
    meterStatus(meter, tenantFlags(), isMeterRefused(reading, index)),
  )

function areMetersRead(reading: Reading) {
  const { recordList } = reading.item
  if (recordList.length < 2 || !isEditable(reading)) return true
  const open = statusesOf(reading).filter((_, index) => recordList[index].editFlag)
  return isEnough(open, tenantFlags())
}

/** What the meters together still lack. */
export function metersFault(reading: Reading) {
  if (reading.isWater) return meterProblem(reading)
  return areMetersRead(reading) ? '' : '请输入表信息'
}

export const isFormValid = (reading: Reading) => !readingFault(reading) && !metersFault(reading)

export const isBalanceHalf = ({ item }: Reading) =>
  flagOn(tenantFlags(), 'showMeterBalanceQuantityFlag') && item.safeMeterBalanceQuantityStatus === 1
