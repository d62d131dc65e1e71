/*
 * Gives each account a box of notices and messages, created on its first request and kept for the
 * life of the server. Reading marks rows in that box, which the lists and the unread counts then
 * reflect. Whether the account looks after pipes is asked when the box is created, and that
 * settles its messages for good.
 */
import { day } from '../time.ts'
import { failure, type SimRequest, type SimServer } from '../types.ts'
import { pageInResult } from '../pages.ts'
import { customerMessages, notices as noticeRows, pipeMessages, type MessageRow } from './newsData.ts'
import { hasPipes } from '../staff.ts'

interface Readable {
  id: string
  readFlag: boolean
}

/**
 * Builds new rows on each call, so one person's read flags do not touch another's. A notice 10
 * days old starts unread, one of 11 days read.
 */
const asNotices = () =>
  noticeRows.map(([back, time, title, content], at) => ({
    id: `N${at + 1}`,
    title,
    content,
    publishTime: `${day(-back)} ${time}`,
    readFlag: back > 10,
  }))

/**
 * As with notices, but messages count as read from the sixth day on.
 */
const asMessages = (rows: MessageRow[]) =>
  rows.map(([back, time, productCode, messageType, title, content, targetUrl], at) => ({
    id: `M${at + 1}`,
    title,
    content,
    time: `${day(-back)} ${time}`,
    productCode,
    messageType,
    readFlag: back > 5,
    targetUrl,
  }))

/** A flag that is not given fits all. */
const byFlag = <T extends Readable>(rows: T[], params: Record<string, any>) =>
  pageInResult(
    rows.filter((row) => !params.readFlag || String(row.readFlag) === params.readFlag),
    params,
  )

/**
 * Ids that match nothing are passed over; only something other than a list is refused.
 */
function markRead(rows: Readable[], ids: unknown) {
  if (!Array.isArray(ids)) return failure('请选择记录')
  for (const row of rows) if (ids.includes(row.id)) row.readFlag = true
}

/** Notices to all staff, and each person's own messages. */
export const server: SimServer = () => {
  const boxes = new Map<
    string,
    { notices: ReturnType<typeof asNotices>; messages: ReturnType<typeof asMessages> }
  >()
  const boxOf = ({ params: { accountNo } }: SimRequest) => {
    // Both lists are built together, so a request for notices also fixes the messages.
    const box = boxes.get(accountNo) ?? {
      notices: asNotices(),
      messages: asMessages(hasPipes(accountNo) ? pipeMessages : customerMessages),
    }
    boxes.set(accountNo, box)
    return box
  }

  return {
    '/tolvar/common/front/notice/query': (request) => byFlag(boxOf(request).notices, request.params),
    '/tolvar/common/front/notice/read': (request) =>
      markRead(boxOf(request).notices, request.params.noticeIdList),

    '/tolvar/message/getProductList': ({ params }) =>
      hasPipes(params.accountNo)
        ? { 管网巡检: 'P0204', 工程: 'P0208', 稽查: 'P0206' }
        : { 入户安检: 'P0202', 抄表: 'P0203', 工单: 'P0201' },
    '/tolvar/message/front/messageType': () => ({ 1: '公告', 2: '消息', 3: '任务' }),
    '/tolvar/message/front/notReadCount': (request) => {
      const { productCode } = request.params
      const unread = boxOf(request).messages.filter(
        (message) => !message.readFlag && (!productCode || message.productCode === productCode),
      )
      // The three types are always listed, so a type without unread messages reports 0 instead of
      // being absent.
      return [1, 2, 3].map((type) => ({
        type,
        count: unread.filter(({ messageType }) => messageType === type).length,
      }))
    },
    '/tolvar/message/front/list': (request) => {
      const { productCode, messageType } = request.params
      // The type is a number in the rows but text in the request, hence the conversion. Marking
      // later by id still reaches these rows, as filtering copies the list and not its objects.
      const fitting = boxOf(request).messages.filter(
        (message) =>
          (!productCode || message.productCode === productCode) &&
          (!messageType || String(message.messageType) === messageType),
      )
      // The read flag and the paging come last, so pages are cut from rows that already fit.
      return byFlag(fitting, request.params)
    },
    '/tolvar/message/front/read': (request) =>
      markRead(boxOf(request).messages, request.params.messageIdList),
  }
}
