/*
 * Answers the requests to list, view, take, give back, save and delete a project's households.
 * They work on the customers of the shared Projects object, where fees.ts looks up an order's
 * user. Taking a household sets its operatorId, which bars others from taking it or giving it
 * back, and saving its form marks it done.
 */
import { page } from '../pages.ts'
import { failure, type SimServer } from '../types.ts'
import { projectsOf, type Customer } from './projects.ts'

const TO_DO = 1
const DONE = 2
const UNDER_WAY = 3

/**
 * Status splits the households in two, done or not: asking for 1 also returns those under way with
 * 3. Empty filters are skipped, and the text filters match any part.
 */
const matches = (customer: Customer, params: Record<string, any>) =>
  String(customer.projectId) === params.projectId &&
  (String(params.status) === String(DONE)) === (customer.status === DONE) &&
  (['userName', 'address', 'telephone', 'meterNo'] as const).every(
    (key) => !params[key] || String(customer[key] ?? '').includes(params[key]),
  ) &&
  (!params.operatorId || customer.operatorId === params.operatorId)

/** The households of a project, which crews take, fill in and give back. */
export const server: SimServer = (world) => {
  const projects = projectsOf(world)
  const find = (id: unknown) => projects.customers.find((customer) => customer.id === Number(id))

  return {
    '/eng/mobile/projectUser/getList': ({ params }) =>
      page(
        projects.customers.filter((customer) => matches(customer, params)),
        params,
      ),
    '/eng/mobile/projectUser/view': ({ params }) => find(params.id) ?? failure('用户不存在'),
    '/eng/mobile/projectUser/handleStatus': ({ params }) => {
      const customer = find(params.id)
      if (!customer) return failure('用户不存在')
      // The holder passes this check, so the same account can repeat a take or give the household
      // back.
      if (customer.operatorId && customer.operatorId !== params.accountNo)
        return failure('该用户已被他人领取')
      const isTaken = Number(params.status) === UNDER_WAY
      Object.assign(customer, {
        status: isTaken ? UNDER_WAY : TO_DO,
        operatorId: isTaken ? params.accountNo : '',
      })
      return null
    },
    '/eng/mobile/projectUser/save': ({ params }) => {
      const saved = JSON.parse(params.reqJson)
      const customer = find(saved.id)
      if (saved.id && !customer) return failure('用户不存在')
      // DONE comes last so that it wins over a status sent with the form.
      if (customer) Object.assign(customer, saved, { status: DONE })
      else {
        // One above the highest id, so after 9001 to 9025 comes 9026.
        const id = Math.max(...projects.customers.map((other) => other.id)) + 1
        projects.customers.unshift({ ...saved, id, status: TO_DO, projectId: Number(saved.projectId) })
      }
      return null
    },
    '/eng/mobile/projectUser/batchDelete': ({ params }) => {
      // Takes a single id as well as an array of them.
      const ids = [params.ids].flat().map(Number)
      projects.customers = projects.customers.filter(({ id }) => !ids.includes(id))
      return null
    },
  }
}
