/*
 * Takes a customer's reading from its arrival on the form to its being kept on the device or sent
 * in. Keeping and sending share one draft keeper, and an open record is first given its validity,
 * the seconds spent and the phones typed, so that the draft carries them. Sending ends with the
 * meters closed for editing and a payment offered.
 */
import { draftKeeper, formatTime, type RequestFailure } from '#framework'
import type { PhotoPlace } from '#shared'
import { flagOn, tell } from '#ui'
import { TaskRecordCacheModel } from '../../models'
import { offerPayment } from '../../record/payment'
import { doubtPhones, typedPhones } from '../../record/phones'
import { isEditable, type Reading } from '../../record/reading'
import { isBalanceHalf, isFormValid } from '../../record/readingFaults'
import { loadChoices } from '../../service/choices'
import { loadAside } from '../../service/customerData'
import { markPhotos } from '../../service/photoMark'
import { doTaskRecordSubmit } from '../../service/submit'
import { commonFlags, tenantFlags } from '../../state'

export const drafts = draftKeeper<Reading>({
  model: () => TaskRecordCacheModel,
  record: ({ item }) => item,
  isOpen: isEditable,
  time: { field: 'meterreadTime', entries: ({ recordList }) => recordList },
})

export const isChanged = (reading: Reading) => drafts.differs(reading, reading.origin)

function note(reading: Reading, isValidate: boolean) {
  const { item, clock } = reading
  Object.assign(item, { isValidate, costTime: clock.seconds, typedPhones: typedPhones(reading) })
}

/** Notes in the record what lists tell of its draft. */
function judge(reading: Reading) {
  // A record that is no longer editable keeps the notes it has; the callers still hand it to the
  // draft keeper.
  if (!isEditable(reading)) return
  note(reading, isFormValid(reading) && !isBalanceHalf(reading))
}

/** Answers whether the device has taken what was typed. */
export function keep(reading: Reading) {
  judge(reading)
  return drafts.keep(reading)
}

export function keepUnasked(reading: Reading) {
  judge(reading)
  return drafts.keepUnasked(reading)
}

/** Sends readings that are complete. */
export async function send(reading: Reading) {
  const { item, origin } = reading
  note(reading, true)
  // Held before anything goes out, because `item.typedPhones` may be empty by the time `keep`
  // below runs, and the names are still needed then to copy the numbers into `origin`.
  const phones = item.typedPhones!
  await drafts.send(reading, async (keepStep) => {
    const flags = { tenantFlag: tenantFlags(), commonTenantFlag: commonFlags() }
    const keep = () => {
      // Numbers that have gone out are the server's: somebody may correct them before the next try.
      for (const name of item.typedPhones!.length ? [] : phones)
        origin.recordList[0][name] = item.recordList[0][name]
      return keepStep()
    }
    await doTaskRecordSubmit({ ...reading, ...flags, taskRecord: item, keep }).catch(
      (failure: RequestFailure) => {
        // Without a response nobody knows whether the server took the numbers, so those still
        // listed are marked as doubtful. The failure is thrown on, which skips the closing of the
        // meters below.
        if (!failure.response) doubtPhones(reading, item.typedPhones!)
        throw failure
      },
    )
    // Runs once the server has accepted the record. With state 1 and no `editFlag`, `isMeterOpen`
    // no longer counts the meter as open, and `isCanDoTask` gives view instead of edit.
    for (const meter of item.recordList) Object.assign(meter, { editFlag: false, recordState: 1 })
  })
  offerPayment(reading)
}

/** Looks for the reader's position, as long as the customer is on the form. */
function locate(reading: Reading) {
  const { item, photoOtherData } = reading
  const [{ userNo, addressDesc }] = item.recordList
  const told = ({ state, latitude, longitude }: PhotoPlace) => {
    reading.locating = state
    if (latitude !== undefined) Object.assign(item, { latitude, longitude })
  }
  const taken = { userNo, address: addressDesc ?? item.addressDesc }
  const isKept = flagOn(tenantFlags(), 'lngLatFlag')
  // Without the tenant's flag the photos still get the customer number and address, but `told` is
  // not passed, so neither the position nor `locating` is written here. What `markPhotos` returns
  // goes to `calledOff` with the reading.
  reading.calledOff.push(markPhotos(photoOtherData, isKept ? { ...taken, told } : taken))
}

function warnOfExpiry(reading: Reading) {
  // Year and month compare as one figure, so 202501 is later than 202412. During the period's own
  // month nothing is said.
  const isOver = formatTime(Date.now(), 'YYYYMM') > reading.item.recordList[0].meterreadPeriod
  if (isEditable(reading) && isOver && flagOn(tenantFlags(), 'expireNotCommitFlag')) {
    tell({ message: '该户已过抄表周期，请勿抄表' })
  }
}

/** The customer is on the form; the reader can work. */
export function begin(reading: Reading) {
  reading.isTiming = isEditable(reading)
  locate(reading)
  if (!reading.isWater) {
    loadChoices(reading)
    loadAside(reading)
  }
  warnOfExpiry(reading)
}
