import { beforeEach, expect, test, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { RouterView } from 'vue-router'
import { settled, startApp, stopApp, until } from '#testing'
import { ulmic } from '../runtime'
import { cancelMap } from './guard'
import { arrivals } from './history'
import { currentPage } from './screens'

/** What the screens did, in order: "A ready", "A show". */
let log: string[] = []

const screen = (name: string, options: object = {}) =>
  defineComponent({
    name,
    data: () => ({ typed: '', fresh: 0 }),
    ulmReady() {
      log.push(`${name} ready`)
    },
    ulmShow() {
      log.push(`${name} show`)
    },
    ulmIgnore: () => ['fresh'],
    render() {
      return h(
        'div',
        { class: name },
        JSON.stringify({ ...(this as any).$route.params, typed: (this as any).typed }),
      )
    },
    ...options,
  })

const screens = { A: screen('A'), B: screen('B'), C: screen('C') }
const names = () =>
  ulmic.runtime.pageList.map(({ pageUrl }) => (typeof pageUrl === 'string' ? pageUrl : pageUrl.name))
const stored = () => JSON.parse(sessionStorage.getItem('pageList')!).length
const page = () => currentPage() as any

async function shows(name: string) {
  await until(() => currentPage()?.$options.name === name && !ulmic.runtime.isChangePage, `screen ${name}`)
  await settled()
}

async function open(target: any) {
  page().ulmOpenPage(target)
  await shows(typeof target === 'string' ? target : target.name)
}

beforeEach(async () => {
  await startApp({ screens })
  log = []
})

test('opening, going back and what a screen finds on its return', async () => {
  page().typed = 'kept'
  page().fresh = 5
  await open({ name: 'B', params: { id: 7 } })
  expect(page().$route.params).toEqual({ id: 7 })
  await open('C')
  expect(log).toEqual(['B ready', 'B show', 'C ready', 'C show'])

  page().ulmBackPage('A')
  expect(ulmic.runtime.currentPageIndex).toBe(0)
  await shows('A')
  expect(log.slice(4)).toEqual(['A show'])
  expect(page().$data).toEqual({ typed: 'kept', fresh: 0 })
  // The browser may still go forward; a reload may not.
  expect([names().length, stored()]).toEqual([3, 1])
})

test('a return by name brings new parameters', async () => {
  await open('B')
  await open('C')
  page().ulmBackPage({ name: 'B', params: { done: true } })
  await shows('B')
  expect(page().$route.params).toEqual({ done: true })
  page().ulmBackPage(5)
  await shows('A')
})

test('a reload of the page shows the same screen with its parameters, and the way back still leads home', async () => {
  page().typed = 'kept'
  await open({ name: 'B', params: { id: 7 } })
  stopApp()
  await startApp({ screens, keepSession: true })
  expect(page().$options.name).toBe('B')
  expect(page().$route.params).toEqual({ id: 7 })
  page().ulmBackPage()
  await shows('A')
  expect(page().typed).toBe('kept')
})

test('a second tap opens nothing twice, and what is asked during a move waits for it', async () => {
  const first = page()
  first.ulmOpenPage('B')
  first.ulmOpenPage('C')
  await shows('B')
  await settled(100)
  expect(names().slice(1)).toEqual(['B'])

  // A login by another user: back to the bottom, then that screen anew.
  await open('C')
  const login = page()
  login.ulmBackPage(9, false, () => login.ulmReloadPage('A'))
  await until(() => log.includes('A ready'))
  expect(names()[0]).toBe('A')
  expect(ulmic.runtime.currentPageIndex).toBe(0)
})

test('a reload of the shown screen starts it afresh', async () => {
  page().typed = 'gone'
  const done = vi.fn()
  page().ulmReloadPage('A', done)
  await until(() => log.includes('A show'))
  expect(log).toEqual(['A ready', 'A show'])
  expect(page().typed).toBe('')
  expect(done).toHaveBeenCalledOnce()
})

test('the browser back asks the screen, the browser forward returns to it', async () => {
  let agreed = false
  const asked = vi.fn((answer: (agreed: boolean) => void) => answer(agreed))
  await startApp({ screens: { ...screens, B: screen('B', { ulmBack: asked }) } })
  await open('B')
  history.back()
  await until(() => asked.mock.calls.length === 1)
  await settled(100)
  expect([page().$options.name, location.hash]).toEqual(['B', '#/B'])

  document.body.classList.add('van-overflow-hidden', 'van-toast--unclickable')
  agreed = true
  history.back()
  await until(() => asked.mock.calls.length === 2)
  await settled(100)
  expect(page().$options.name).toBe('B')

  document.body.className = ''
  page().typed = 'kept'
  history.back()
  await shows('A')
  history.forward()
  await shows('B')
  expect(ulmic.runtime.currentPageIndex).toBe(1)
})

test('a screen whose code does not arrive leaves everything as it was', async () => {
  const routes = [{ path: '/Lost', name: 'Lost', component: () => Promise.reject(new Error('no network')) }]
  await startApp({ screens, routes, start: '/A' })
  const callOff = vi.fn()
  cancelMap.set('request', callOff)
  page().typed = 'kept'
  page().ulmOpenPage('Lost')
  await until(() => document.querySelector('.van-toast'))
  await settled()
  expect([page().typed, names().length, ulmic.runtime.isChangePage]).toEqual(['kept', 1, false])
  page().ulmOpenPage('Unknown')
  await until(() => document.querySelector('.van-toast')?.textContent?.includes('该功能暂未开放'))
  expect(callOff).not.toHaveBeenCalled()
  await open('B')
  expect(callOff).toHaveBeenCalledOnce()
  expect(names().length).toBe(2)
})

test('tabs change inside their container, each with its own saved data', async () => {
  const meta = { PrefixName: 'test' }
  const container = defineComponent({
    name: 'Tabs',
    ulmIsTabbarContainer: () => true,
    ulmShow() {
      log.push('Tabs show')
    },
    render: () =>
      h('div', [
        h(RouterView, null, { default: ({ Component }: any) => h(Component, { key: arrivals.value }) }),
      ]),
  })
  const tab = (name: string) => ({
    path: `/${name}`,
    name,
    component: screen(name, { ulmIsTabbarPage: () => true }),
    meta,
  })
  await startApp({
    screens,
    routes: [
      {
        path: '/',
        redirect: '/one',
        component: container,
        meta: { ...meta, isTabbarContainer: true },
        children: [tab('one'), tab('two')],
      },
    ],
    start: '/one',
  })
  const shown = () => document.querySelector('.one, .two')!.className
  log = []
  page().ulmReloadPage('two')
  await until(() => log.includes('two show'))
  expect([shown(), log]).toEqual(['two', ['two ready', 'two show']])

  const { currentTabPage } = await import('./screens')
  ;(currentTabPage() as any).typed = 'kept'
  await open('A')
  log = []
  page().ulmBackPage()
  await until(() => log.includes('Tabs show'))
  expect(log).toEqual(['two show', 'Tabs show'])
  expect((currentTabPage() as any).typed).toBe('kept')
})
