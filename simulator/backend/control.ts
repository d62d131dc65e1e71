/*
 * Answers the simulator's own requests, by which the panel and the tests steer a world: logging in
 * as somebody, making calls go wrong, setting the customer, running events and reading back what
 * happened. Changes go straight into the world passed in, so they affect later calls to it. An
 * unknown action answers undefined.
 */
import type { Behaviour } from './behaviour.ts'
import panel from './panel.html?raw'
import { payDesk } from './payments.ts'
import { people } from './staff.ts'
import { SimPage } from './types.ts'
import type { SimWorld } from './world.ts'

const users = people.filter(({ password }) => !!password)

/** Puts the login onto the device, as a user who has typed it left it there, and opens the app. */
function enterAs(name: string) {
  // The name must belong to someone with a password, else reading accountNo below throws.
  const user = users.find(({ loginName }) => loginName === name)!
  const saved = {
    opId: user.accountNo,
    sysUserId: user.accountNo,
    offline: false,
    userInfo: {},
    tenantInfo: {},
  }
  // Each value is stored under its plain key and again with the prefix "phone:".
  return new SimPage(`<script>
    for (const [key, value] of Object.entries(${JSON.stringify(saved)}))
      for (const place of ['', 'phone:']) localStorage.setItem(place + key, JSON.stringify(value))
    sessionStorage.clear()
    location.replace('/')
  </script>`)
}

/** What the panel and the tests ask of a world, under /__simulator/. */
export function control(world: SimWorld, action: string, params: Record<string, any>): unknown {
  const desk = world.share(payDesk)
  switch (action) {
    case '':
      return new SimPage(panel)
    case 'enter':
      return enterAs(params.as)
    case 'behave':
      // Parameters with nothing beyond a path clear every behaviour, not just those for that path;
      // { path: 'fee', outcome: 'fail' } adds one.
      if (Object.keys(params).some((key) => key !== 'path')) world.behaviours.push(params as Behaviour)
      else world.behaviours = []
      return
    case 'calls':
      return world.received
    case 'customer':
      return desk.meet(params)
    case 'happen':
      return world.events.get(params.name)!.run(params.given ?? {})
    case 'state':
      // The latest 30 calls, newest first; slice copies, so reverse leaves the world's own list in
      // order.
      return {
        users: users.map(({ loginName, userName, departmentDesc }) => ({
          loginName,
          userName,
          departmentDesc,
        })),
        behaviours: world.behaviours,
        customer: desk.customer,
        payments: desk.orders,
        events: [...world.events].map(([name, { fields }]) => ({ name, fields })),
        received: world.received.slice(-30).reverse(),
      }
  }
}
