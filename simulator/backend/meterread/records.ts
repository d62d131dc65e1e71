/*
 * Opens a customer's record, stores the readings sent for it and finds the records before and
 * after it. A reading carries a `time` that works as its version: the app gets it with the record,
 * sends it back, and is refused if the stored one has changed since. Storing sets a new version,
 * so the next submission has to carry that one.
 */
import { failure, type SimServer } from '../types.ts'
import { formatNow } from '../time.ts'
import { bookOf, isRead, newVersion, type SimPlanned } from './book.ts'
import { rowsOf } from './customerRow.ts'

const CHANGED_MEANWHILE = '200041'

/** A customer's record: opened, sent in, and the ones beside it. */
export const server: SimServer = (world) => {
  const book = bookOf(world)
  const rows = rowsOf(world)
  // Lets a missing entry pass through as undefined, so callers need not test before converting.
  const row = (planned?: SimPlanned) => planned && rows(planned)
  // Sorting makes the result independent of the order of the readings: ids 'b' and 'a' give 'a,b'.
  // The ids in a request must be sorted and joined by commas likewise to match.
  const idsOf = ({ readings }: SimPlanned) =>
    readings
      .map(({ taskRecordId }) => taskRecordId)
      .sort()
      .join()

  return {
    '/meterread/mobile/record/queryTaskRecordUserDetail': ({ params }) => {
      const { taskId, innerUserNo, taskRecordIds } = params
      const planned = book.planned.find(
        (one) =>
          (!taskId || one.taskId === String(taskId)) &&
          book.customerOf(one).innerUserNo === String(innerUserNo) &&
          (!taskRecordIds || idsOf(one) === taskRecordIds),
      )
      return row(planned) ?? failure('未查询到抄表记录')
    },

    '/meterread/mobile/record/batchProcess': ({ params }) => {
      const sent: Record<string, any>[] = JSON.parse(params.reqJsonArray)
      const readings = sent.map(({ taskRecordId }) => book.reading(taskRecordId))
      // Both checks cover the whole batch before anything is written, so a batch is stored
      // completely or not at all.
      if (readings.some((reading) => !reading)) return failure('记录不存在')
      if (readings.some((reading, at) => reading!.time !== String(sent[at].time))) {
        return failure('数据已更新，请重新录入', CHANGED_MEANWHILE)
      }
      readings.forEach((reading, at) => {
        const meterreadTime = sent[at].meterreadTime || formatNow()
        Object.assign(reading!, {
          // A meter that was passed over stays open.
          recordState: sent[at].ignoreFlag ? 0 : 1,
          editFlag: !!sent[at].ignoreFlag,
          time: newVersion(),
          sent: { ...sent[at], meterreadTime },
        })
      })
      return null
    },

    '/meterread/mobile/queryUpperAndLowerAccount': ({ params }) => {
      const here = book.byReading(params.taskRecordId)
      const isDone = String(params.execState) === '1'
      // The customer in hand stays in the list whatever his state. Once read he would otherwise
      // drop out of the open ones, and his neighbours could not be found.
      const list = book.planned.filter(
        (one) => one.taskId === here?.taskId && (one === here || isRead(one) === isDone),
      )
      const at = list.indexOf(here!)
      // Beyond either end of the list the index hits nothing, and that side is left undefined. The
      // same happens on both sides for an unknown record.
      return { upper: row(list[at - 1]), lower: row(list[at + 1]) }
    },
  }
}
