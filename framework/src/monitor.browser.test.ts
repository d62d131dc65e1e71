/*
 * Checks which errors reach the monitoring client and in what form, and which builds show a
 * console on the page instead. A script in a data URL plays the client and writes what it is told
 * to `window.told`.
 */
import { settled, startApp, until } from '#testing'
import { afterEach, expect, test, vi } from 'vitest'
import { configureMonitor } from './monitor'
import { setOutsideServices } from './shell/outside'

/**
 * `watchErrors` replaces `console.error` for good, so the real one is kept to be put back.
 */
const log = console.error

afterEach(() => {
  console.error = log
  window.onerror = null
  window.__bl = undefined
  setOutsideServices({ monitorClient: '' })
})

const Home = { render: () => null }

test('a production build reports errors, from the start and without the login token', async () => {
  // Silenced before the start, so that `watchErrors` wraps this mock.
  console.error = vi.fn()
  const told: any[] = ((window as any).told = [])
  // Like the real client: takes its settings from the page, and may itself write errors to the console.
  const client = `const { config } = window.__bl
    window.__bl = {
      error: (error, { filename }) => { console.error('again'); told.push([error.message, filename]) },
      setConfig: (settings) => told.push(settings),
    }
    told.push(config.tag)`
  setOutsideServices({ monitorClient: `data:text/javascript,${encodeURIComponent(client)}` })
  history.replaceState(null, '', `${location.pathname}?token=secret#/Home?opId=8001`)

  const env = { server: 'production', monitor: true, tenantId: 'qo' } as const
  const { app } = await startApp({ screens: { Home }, env, keepSession: true })
  // The script may not have run yet; `startClient` holds this call and the next and passes them on
  // in order.
  console.error('early')
  configureMonitor({ uid: '8001' })
  await until(() => told.length >= 3)
  app.config.errorHandler!(new Error('in a component'), null, 'render')
  // Leaves no entry in `told`.
  window.onerror!('Script error.')
  // An Error has no enumerable fields of its own, so as JSON it becomes {}.
  window.onerror!('broken', `${location.origin}/main.js`, 3, 7, new Error('broken'))

  // Both queries are gone, the token's before the # and the one after it.
  const page = `${location.origin}${location.pathname}#/Home`
  expect(told).toEqual([
    'qo',
    ['early', page],
    { uid: '8001' },
    ['Error: in a component render', page],
    ['Message: broken - Error object: {}', `${location.origin}/main.js`],
  ])
})

test('nothing is fetched without a service; builds without monitoring get a console on the page', async () => {
  const isConsoleShown = () => !!document.getElementById('__vconsole')
  for (const [server, monitor] of [
    ['production', true],
    ['testing', true],
    ['development', false],
  ] as const) {
    await startApp({ screens: { Home }, env: { server, monitor } })
    // Absence can't be waited for, so a console or client gets 100 ms to turn up.
    await settled(100)
    expect([isConsoleShown(), window.__bl], server).toEqual([false, undefined])
  }
  await startApp({ screens: { Home }, env: { server: 'production', monitor: false } })
  await until(isConsoleShown)
})
