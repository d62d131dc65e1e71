/*
 * Drives the page stack against the browser's own history and session store, with plain screens
 * that log their hooks. A test moves through the component methods or through `history`, waits
 * until the expected screen has settled, then compares the log, the stack in memory and the stored
 * one. `log` is shared by all screens, so it has to be emptied before a step whose hooks are to be
 * counted. A reload is played by stopping the app and starting it again on the same session.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { defineComponent, h } from 'vue'
import { RouterView } from 'vue-router'
import { settled, startApp, stopApp, until } from '#testing'
import { ulmic } from '../runtime'
import { cancelMap } from '../net/inFlight'
import { arrivals } from './history'
import { currentPage } from './screens'
import { forgetScreens } from './stack'

/** What the screens did, in order: "A ready", "A show". */
let log: string[] = []

/**
 * `typed` stands for data that are kept, `fresh` for data left out through `ulmIgnore`. The
 * options come last, so a test can add a hook or replace one of these.
 */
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
/**
 * Covers the whole list, with the entries above the current one that a step back leaves for the
 * browser's forward.
 */
const names = () =>
  ulmic.runtime.pageList.map(({ pageUrl }) => (typeof pageUrl === 'string' ? pageUrl : pageUrl.name))
const stored = () => JSON.parse(sessionStorage.getItem('pageList')!).length
const page = () => currentPage() as any

/**
 * `isChangePage` falls when the transition ends, but the hooks run a little later, after the
 * switches have come. The last wait leaves time for them.
 */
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

/**
 * No `pagehide` is sent here, so the new app finds what the last move or pause wrote, not what was
 * typed since.
 */
async function reload() {
  stopApp()
  await startApp({ screens, keepSession: true })
}

// A row without a fifth value expects a new start: empty text and `ready` before `show`. Only a
// screen that gets covered is saved; one left by going back is not, which is why C is empty each
// time the browser goes forward to it.
test('after each kind of move a screen has its data and parameters and gets its hooks', async () => {
  // What happens; the screen then shown with its parameters; the text that it was left with, if it is kept.
  const way: [string, () => unknown, string, object, string?][] = [
    ['open with parameters', () => page().ulmOpenPage({ name: 'B', params: { id: 7 } }), 'B', { id: 7 }],
    ['open by name', () => page().ulmOpenPage('C'), 'C', {}],
    ['back', () => page().ulmBackPage(), 'B', { id: 7 }, 'open with parameters'],
    ['browser forward', () => history.forward(), 'C', {}],
    ['browser back', () => history.back(), 'B', { id: 7 }, 'back'],
    ['browser forward again', () => history.forward(), 'C', {}],
    ['reload of the page', reload, 'C', {}],
    ['back after a reload', () => page().ulmBackPage(), 'B', { id: 7 }, 'browser back'],
    ['the same page anew', () => page().ulmReloadPage({ name: 'B', params: { id: 8 } }), 'B', { id: 8 }],
    ['reload of a page with parameters', reload, 'B', { id: 8 }],
    ['another page instead', () => page().ulmReloadPage('C'), 'C', {}],
    ['open on top', () => page().ulmOpenPage('B'), 'B', {}],
    ['back by name', () => page().ulmBackPage({ name: 'A', params: { done: 1 } }), 'A', { done: 1 }, 'start'],
    ['reload of a page come back to', reload, 'A', { done: 1 }, 'start'],
    ['open from there', () => page().ulmOpenPage('C'), 'C', {}],
    ['back by too many', () => page().ulmBackPage(5), 'A', { done: 1 }, 'reload of a page come back to'],
  ]
  Object.assign(page(), { typed: 'start', fresh: 5 })
  for (const [what, act, name, params, kept] of way) {
    log = []
    // Most steps return nothing, but `reload` answers a promise and has to be finished before the
    // log is watched.
    await act()
    await until(() => log.includes(`${name} show`), what)
    await shows(name)
    expect(page().$route.params, what).toEqual(params)
    expect(page().$data, what).toEqual({ typed: kept ?? '', fresh: 0 })
    expect(log, what).toEqual(kept ? [`${name} show`] : [`${name} ready`, `${name} show`])
    // Each step leaves its own name as the text, so a later row can tell which visit its data come
    // from. B typed "back" before the browser went forward, and "browser back" has to find just
    // that.
    Object.assign(page(), { typed: what, fresh: 5 })
  }
})

test('of another user’s screens nothing is left, not even for a reload', async () => {
  await open({ name: 'B', params: { id: 'private' } })
  page().typed = 'secret'
  await open('C')
  // A stays at the bottom and C on top as the screen shown; B between them goes, with its
  // parameter and its text.
  forgetScreens('A')
  expect([names(), sessionStorage.getItem('pageList')]).toEqual([
    ['A', 'C'],
    expect.not.stringMatching(/secret|private/),
  ])
  await reload()
  page().ulmBackPage()
  await shows('A')
  // The browser's history can't drop a place in the middle. One step back in the stack therefore
  // has to land on A's own place, not on the one B had.
  expect([names(), history.state.position]).toEqual([['A', 'C'], ulmic.runtime.pageList[0].place])
})

test('a tab that is reloaded after another user’s login shows its address, and nothing that was typed', async () => {
  const reloadTyped = async (typed: string) => {
    page().typed = typed
    // Without this event the text would never reach the store, and its absence after the reload
    // would prove nothing.
    window.dispatchEvent(new Event('pagehide'))
    await reload()
    return [page().$options.name, page().typed, names().length]
  }
  ulmic.store.commit('ulmic/ULMIC_OP_ID', '8001')
  await open({ name: 'B', params: { id: 7 } })
  await open('C')
  localStorage.setItem('opId', '"8002"')
  // The tab's stack belongs to 8001, the login to 8002: only the address survives, as a stack of
  // one. The next reload meets the same user again and keeps his text.
  expect(await reloadTyped('secret')).toEqual(['C', '', 1])
  expect(await reloadTyped('his own')).toEqual(['C', 'his own', 1])
  localStorage.removeItem('opId')
})

test('an address that is no page is refused', async () => {
  const before = sessionStorage.getItem('pageList')
  const script = 'javascript:document.title="taken"'
  for (const url of [script, ` ${script.replace('j', 'J')}`, 'data:text/html,x', 'http://']) {
    page().ulmOpenUrl(url)
  }
  await until(() => document.querySelector('.van-toast')?.textContent === '链接无法打开')
  expect(document.title).not.toBe('taken')
  // Leaving writes the stack with the new address first, so a refusal has to come before that.
  expect(sessionStorage.getItem('pageList')).toBe(before)
})

test('going back keeps the way forward for the browser, but not over a reload', async () => {
  await open('B')
  await open('C')
  page().ulmBackPage('A')
  await shows('A')
  // Memory still holds A, B and C for the way forward, while only the part up to A is stored.
  expect([names().length, stored()]).toEqual([3, 1])
})

test('a second tap changes nothing', async () => {
  const twice: [string, () => void, string[]][] = [
    ['open', () => page().ulmOpenPage('B'), ['B']],
    ['open', () => page().ulmOpenPage('C'), ['B', 'C']],
    ['back', () => page().ulmBackPage(), ['B']],
  ]
  // At once, the second tap finds the code still loading and takes the place of the first wish. A
  // millisecond later the move may be past calling off, and a tap from the screen being left is
  // dropped.
  for (const delay of [0, 1]) {
    for (const [what, act, way] of twice) {
      const tapped = page()
      // Once another screen is shown, a tap would be a new wish and not a second one, so it is
      // left out.
      const tap = () => currentPage() === tapped && act()
      tap()
      if (delay) await settled(delay)
      tap()
      await settled(150)
      expect(names().slice(1, ulmic.runtime.currentPageIndex + 1), `${what}, ${delay} ms`).toEqual(way)
      expect(page().$options.name).toBe(way.at(-1))
    }
    // More steps than there are screens end at the bottom one, where the next round has to begin.
    page().ulmBackPage(9)
    await shows('A')
  }
})

test('back and on to another screen in one breath does both', async () => {
  await open('B')
  const left = page()
  left.ulmBackPage()
  // This has to follow in the same tick: `isGoingBack` holds only until the next microtask, and
  // without it the opening would call off the step back.
  left.ulmOpenPage('C')
  await until(() => log.includes('C show'))
  expect(names().slice(1)).toEqual(['C'])
})

test('what a callback asks for waits until its move has arrived', async () => {
  await open('B')
  await open('C')
  // A login by another user: back to the bottom, then that screen anew.
  const login = page()
  // The reload replaces the entry that is current when it runs. Ahead of the step back it would
  // hit C at index 2 and not A at index 0.
  login.ulmBackPage(9, false, () => login.ulmReloadPage('A'))
  // A has saved data from being covered, so going back alone gives it `show`; `ready` can only
  // come from the reload.
  await until(() => log.includes('A ready'))
  expect([names()[0], ulmic.runtime.currentPageIndex]).toEqual(['A', 0])
})

test('a screen that is left before its hooks ran gets them when the user returns', async () => {
  // A transition that never ends holds back the hooks of B. `isChangePage` stays true as well, so
  // the next lines wait for the name alone.
  ulmic.runtime.transitionPromise = new Promise(() => {})
  page().ulmOpenPage('B')
  await until(() => page().$options.name === 'B')
  page().ulmOpenPage('C')
  await until(() => page().$options.name === 'C')
  ulmic.runtime.transitionPromise = undefined
  page().ulmBackPage()
  await shows('B')
  // B was left before it had started, so its return still counts as the first display.
  expect(log).toEqual(['B ready', 'B show'])
})

test('a draft that takes long puts back no older state of its screen', async () => {
  const drafts: (() => void)[] = []
  // Each call hands its `resolve` to the test, which thus decides when a draft is written.
  const slow = screen('Slow', { ulmKeep: () => new Promise<void>((resolve) => drafts.push(resolve)) })
  await startApp({ screens: { ...screens, Slow: slow } })
  const keep = () => window.dispatchEvent(new Event('pagehide'))
  await open('Slow')
  page().typed = 'old'
  keep()
  await open('B')
  page().ulmBackPage()
  await shows('Slow')
  page().typed = 'new'
  keep()
  // The draft of the first instance ends only now, when a second one has saved its data to the
  // same entry. `keepScreen` compares the instance in `savedFrom` before it saves again; otherwise
  // "old" would replace "new".
  drafts[0]()
  await settled()
  expect(JSON.parse(sessionStorage.getItem('pageList')!)[1].uiCache.typed).toBe('new')
})

test('what a pause keeps: the screen shown, once the phone has time, and not those below it again', async () => {
  const toJSON = vi.fn(() => 'rows')
  // Turning the data of A into text calls `toJSON`, so the mock tells whether a screen below is
  // written out again.
  page().typed = { toJSON }
  await open('B')
  window.dispatchEvent(new Event('pagehide'))
  toJSON.mockClear()
  // Never calls back by itself, like a phone that stays busy; the test gives the sign further
  // down.
  const whenIdle = vi.spyOn(window, 'requestIdleCallback').mockReturnValue(0)
  const typed = () =>
    JSON.parse(sessionStorage.getItem('pageList')!).map(({ uiCache }: any) => uiCache?.typed)
  page().typed = 'new'
  document.body.click()
  await until(() => whenIdle.mock.calls.length)
  // The pause is over but the phone has no time yet, so the store still has the empty text from
  // `pagehide`.
  expect(typed()).toEqual(['rows', ''])
  whenIdle.mock.calls[0][0]({} as IdleDeadline)
  await until(() => typed()[1])
  expect([typed(), toJSON.mock.calls]).toEqual([['rows', 'new'], []])
})

test('what came late for a screen below is kept when the app may end', async () => {
  const photos: string[] = []
  page().typed = { photos }
  await open('B')
  // The saved data of A hold this same array, so the photo is in them already; only the text made
  // from them is out of date. `keepAll` forgets such texts before it writes.
  photos.push('late')
  window.dispatchEvent(new Event('pagehide'))
  expect(JSON.parse(sessionStorage.getItem('pageList')!)[0].uiCache.typed).toEqual({ photos: ['late'] })
})

test('a reload calls back when the screen is there', async () => {
  const done = vi.fn(() => expect(page().$options.name).toBe('B'))
  page().ulmReloadPage('B', done)
  await shows('B')
  expect(done).toHaveBeenCalledOnce()
})

test('more than the session store holds: the way back and the parameters stay', async () => {
  // So much text takes long to lay out.
  page().$el.style.display = 'none'
  // Six million characters are beyond the usual quota of a session store. The text may get lost
  // then, but not the entries and their parameters.
  page().typed = 'x'.repeat(6e6)
  await open({ name: 'B', params: { id: 7 } })
  await reload()
  expect(page().$route.params).toEqual({ id: 7 })
  page().ulmBackPage()
  await shows('A')
  expect(page().typed).toBe('')
})

test('the browser back asks the screen, the browser forward returns to it', async () => {
  let agreed = false
  const asked = vi.fn((answer: (agreed: boolean) => void) => answer(agreed))
  await startApp({ screens: { ...screens, B: screen('B', { ulmBack: asked }) } })
  await open('B')
  history.back()
  await until(() => asked.mock.calls.length === 1)
  await settled(100)
  // The browser has moved before the screen can be asked. After a refusal the address has to be
  // back at B too.
  expect([page().$options.name, location.hash]).toEqual(['B', '#/B'])

  // These are the marks that Vant leaves on the body for a locked background and a toast that
  // blocks taps. The screen is asked and agrees, yet nothing may move meanwhile.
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

test('a dialog that a reload has brought back closes without its screen', async () => {
  await open('B')
  const close = () => document.body.classList.remove('van-overflow-hidden')
  // Plays a dialog that opens with the screen and closes itself on the browser's back. The first
  // step back is used up by it, and only the second leaves B.
  const mounted = () => {
    document.body.classList.add('van-overflow-hidden')
    window.addEventListener('popstate', close, { once: true })
  }
  await startApp({ screens: { ...screens, B: screen('B', { mounted }) }, keepSession: true })
  history.back()
  await until(() => !document.body.classList.contains('van-overflow-hidden'), 'the closed dialog')
  await settled(300)
  expect(page().$options.name).toBe('B')
  history.back()
  await shows('A')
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

test('while a screen loads, the one shown stays in use, and the newest wish counts', async () => {
  let arrive = (_component: object) => {}
  // The code arrives when the test says so, here after the user has chosen B instead.
  const component = () => new Promise<any>((resolve) => (arrive = resolve))
  await startApp({ screens, routes: [{ path: '/Slow', name: 'Slow', component }], start: '/A' })
  page().ulmOpenPage('Slow')
  await settled(100)
  // Typed after the tap on Slow: the data are saved when the screen is covered, not when the wish
  // is made.
  page().typed = 'meanwhile'
  await open('B')
  arrive(screen('Slow'))
  await settled(100)
  expect(names().slice(1)).toEqual(['B'])
  page().ulmBackPage()
  await shows('A')
  expect(page().typed).toBe('meanwhile')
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
  // The container was not rebuilt, so its own `show` is missing here.
  expect([shown(), log]).toEqual(['two', ['two ready', 'two show']])

  const { currentTabPage } = await import('./screens')
  ;(currentTabPage() as any).typed = 'kept'
  await open('A')
  log = []
  page().ulmBackPage()
  await until(() => log.includes('Tabs show'))
  // On the way back both are built anew. The tab page is mounted before its container and so comes
  // first, and as its data were saved under its route name, it gets no second `ready`.
  expect(log).toEqual(['two show', 'Tabs show'])
  expect((currentTabPage() as any).typed).toBe('kept')
})
