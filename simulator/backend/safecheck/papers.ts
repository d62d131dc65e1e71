/*
 * Builds the lines of a printed notice from a visit's row and keeps the photos of the signed
 * paper. The photos are stored in the visit's sent data, where showPrintPhotos and the visit's
 * record read them.
 */
import type { SimServer } from '../types.ts'
import { visitsOf } from './inspections.ts'

const line = (content: string, more: object = {}) => ({
  content,
  position: 0,
  size: 0,
  fontstyle: 0,
  newlineNum: 0,
  cutoffline: 0,
  contenttype: 0,
  ...more,
})

/**
 * The keys are the template types that a print request names; without one, lines takes the first.
 */
const TITLES: Record<string, string> = {
  safechecDocuments: '入户安检单',
  safecheckVisiteNotMeet: '到访不遇通知单',
  safecheckRefused: '拒绝入户通知单',
}

/** Paper for the customer, and what was signed on it. */
export const server: SimServer = (world) => {
  const visits = visitsOf(world)
  const lines = (taskRecordId: string, templateType = 'safechecDocuments') => {
    const visit = visits.find(taskRecordId)
    // An unknown visit gives null instead of lines.
    if (!visit) return null
    const { userName, addressDesc, safecheckStateName, lastExecTime } = visits.row(visit)
    return [
      line(TITLES[templateType], { position: 1, size: 1, fontstyle: 1 }),
      line(`用户名：${userName}`),
      line(`地址：${addressDesc}`),
      line(`安检结果：${safecheckStateName}`, { cutoffline: 1 }),
      line(lastExecTime, { newlineNum: 2 }),
    ]
  }
  return {
    '/safecheck/mobile/print/taskRecord/blueTooth': ({ params }) =>
      lines(params.taskRecordId, params.templateType),
    '/safecheck/mobile/print/taskRecord/pos': ({ params }) => ({ lines: lines(params.taskRecordId) }),
    '/safecheck/mobile/showPrintPhotos': ({ params }) => ({
      printPhotos: visits.find(params.taskRecordId)?.sent.printPhotos ?? [],
    }),
    '/safecheck/mobile/submitPrintPhotos': ({ params }) => {
      const { taskRecordId, printPhotos } = JSON.parse(params.reqJson)
      const visit = visits.find(taskRecordId)
      // A new object is needed: visits built from the same sample share one sent object, and
      // writing into it would give the photos to the others as well.
      if (visit) visit.sent = { ...visit.sent, printPhotos }
      return null
    },
  }
}
