export interface MessageRecord {
  id: string
  title: string
  content: string
  productCode: string
  messageType: number | string
  readFlag: boolean
  /** The screen that the message is about. */
  targetUrl?: string
  /** One letter for the product that sent it. */
  productName: string
}

const LETTERS: Record<string, string | undefined> = {
  P0201: '工',
  P0202: '安',
  P0203: '抄',
  P0204: '巡',
  P0205: '信',
  P0206: '稽',
  P0207: '售',
}

const NOTICE = '1'

export const isNotice = ({ messageType }: MessageRecord) => String(messageType) === NOTICE

/** A message as the server sends it, made ready for the list. */
export const toShown = (message: Omit<MessageRecord, 'productName'>): MessageRecord => ({
  ...message,
  content: (message.content ?? '').replace(/\r\n/g, '\n').replace(/[【】]/g, ''),
  productName: LETTERS[message.productCode] ?? '任',
})
