/*
 * Answers the two questions a screen asks before it hands on an order, which crews there are and
 * who is in them, each as label and value pairs.
 */
import { groups, people } from '../staff.ts'
import type { SimServer } from '../types.ts'

/** Whom an order can be given to: crews, and their people. */
export const server: SimServer = () => ({
  '/workorder/mobile/organization/selectDealGroup': () =>
    groups.map(({ id, name }) => ({ label: name, value: id })),
  '/workorder/mobile/organization/queryDealUserList': ({ params }) => {
    // An id that fits no crew leaves `crew` undefined, and the filter then lets everybody through.
    const crew = groups.find(({ id }) => id === params.acceptGroupId)
    return people
      .filter(({ accountNo }) => !crew || crew.members.includes(accountNo))
      .map(({ accountNo, userName }) => ({ label: userName, value: accountNo }))
  },
})
