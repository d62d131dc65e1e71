import { deliverEntry, type Attempt } from '#framework'
import type { Id } from '../record/types'
import { call } from './server'

const query = async <T>(path: string, params: object) =>
  (await call<T | null>(path, params, { texts: { unanswered: '提交超时' } })).result

/** Those of the tags that other meters carry already. */
export const boundTags = async (rfIds: string) =>
  (await query<string[]>('scatter/isRfIdRepeat', { rfIds })) ?? []

type Row = Record<string, any>

/** What the register tells of a customer. */
const factsOf = ({ userNo, userName, addressDesc, meterList }: Row) => ({
  userNo: userNo ?? '',
  userName: userName ?? '',
  addressDesc: addressDesc ?? '',
  meterNo: meterList?.[0]?.meterNo ?? '',
})

/**
 * Answers the inspection that was made for the new customer; nothing where only the register tells that he has
 * arrived.
 */
export async function addCustomer(attempt: Attempt, request: { user: Row }): Promise<Id | undefined> {
  const asked = factsOf(request.user)
  // A number that nobody typed may be given by the server.
  const facts = Object.fromEntries(Object.entries(asked).filter(([, fact]) => fact))
  const added = await deliverEntry({
    attempt,
    content: request,
    facts,
    list: async (known) => {
      const found = await query<Row[]>('scatter/bizUserInfoList', {
        startNum: 0,
        pageSize: 50,
        ...factsOf({}),
        ...known,
        telephone: '',
        barCodeId: '',
        rfId: '',
      })
      return (found ?? []).map((row) => ({ id: row.addressId, ...factsOf(row) }))
    },
    send: async () => (await query<Row>('user/addUser', { reqJson: JSON.stringify(request) })) ?? {},
  })
  return (added as Row).taskRecordId
}
