/*
 * Answers the form lab from fixed form data, a customer list made from the town's households and
 * one record. Only the record changes: saving merges into it, and the record path returns the
 * result.
 */
import { buildings, groups, organizations, persons, sections, templates } from './formData.ts'
import { households } from '../town.ts'
import type { SimServer } from '../types.ts'

/**
 * Made once on load, so each lab server searches the same list.
 */
const customers = households().map((customer) => ({
  customerNo: customer.userNo,
  customerName: customer.userName,
  phone: customer.mobile,
  address: customer.addressDesc,
}))

const notice =
  '<p><b>用气安全告知</b></p><ol><li>使用燃气时请保持通风，人离火灭。</li><li>请勿私自拆改燃气管道和表具。</li>' +
  '<li>闻到燃气味请关阀、开窗，到室外拨打抢修电话。</li><li>软管每18个月更换一次，长度不超过两米。</li></ol>'

/** What the form lab asks: its template with every type of field, options, searches and the saved record. */
export const server: SimServer = () => {
  // Belongs to one server, so a new server starts again from these three values.
  let record: Record<string, unknown> = {
    notice,
    manual: [{ photoUrl: '/manuals/meter.pdf', name: '表具手册.pdf' }],
    source: { meter: 'G2.5', year: 2021 },
  }

  return {
    '/lab/form/template': () => sections,
    '/lab/form/record': () => record,
    '/lab/form/save': ({ params }) => {
      // Merges the top level only: sending source with just a meter would drop its year, while
      // fields not sent stay.
      record = { ...record, ...params.record }
    },

    '/lab/template': ({ params }) => [{ templetDetailList: templates[params.code] ?? [] }],
    '/lab/customer': ({ params }) => customers.find(({ customerNo }) => customerNo === params.customerNo),
    '/lab/customers': ({ params }) =>
      customers.filter(({ customerName }) => customerName.includes(params.customerName)),
    '/lab/buildings': () => buildings,
    '/lab/organizations': () => organizations,
    '/lab/groups': () => groups,
    '/lab/persons': ({ params }) => persons[params.acceptGroupId] ?? [],
  }
}
