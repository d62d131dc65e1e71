/*
 * Runs whole apps in a real browser to check the root component: the forced login, the way back,
 * queued questions, the voice dialog and the pictures shown for broken photos. The tests start an
 * app with small screens made by `bar`, act through the page or `ulmic.rootView`, and then compare
 * the address, the list of pages or the calls of a spy. The fixed waits between steps give
 * transitions and hooks time to finish, so shortening them can make a test check too early.
 */
import { askBack, ulmic } from '#framework'
import { mountKit, settled, startApp, until } from '#testing/kit'
import { App, ask, ULMUIPlugin } from '#ui'
import { Popup } from 'vant'
import { afterEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { defineComponent, h, resolveComponent, withDirectives } from 'vue'

/**
 * A minimal screen with just a titled navigation bar. `options` comes last, so a test can add
 * hooks such as `ulmReady` or replace `render` altogether.
 */
const bar = (title: string, options: object = {}) =>
  defineComponent({
    name: title,
    render: () => h('div', { class: 'tz-screen' }, h(resolveComponent('tz-navigation'), { title })),
    ...options,
  })

/**
 * `options` is spread last and may add routes, a start address or a login configuration.
 */
const start = (screens: Record<string, any>, options = {}) =>
  startApp({ root: App, use: (app) => app.use(ULMUIPlugin), screens, ...options })

afterEach(() => vi.restoreAllMocks())

test('losing the login opens the login screen, once', async () => {
  const loginConfig = { forceLogin: true, loginPageName: 'Login' }
  const { store } = await start({ Home: bar('首页'), Login: bar('登录') }, { loginConfig })
  await expect.element(page.getByText('登录')).toBeVisible()

  // Setting the operator's id is what counts as logged in here; emptying it below loses the login.
  store.commit('ulmic/ULMIC_OP_ID', '8001')
  ulmic.rootView!.ulmBackPage()
  await until(() => location.hash === '#/Home')
  await settled(400)
  store.commit('ulmic/ULMIC_OP_ID', '')
  await expect.element(page.getByText('登录')).toBeVisible()
  // Two pages are Home and a single login screen; opening the login twice would make the list
  // longer.
  expect(ulmic.runtime.pageList.length).toBe(2)
})

test('an address opens nothing until somebody has logged in', async () => {
  const loginConfig = { forceLogin: true, loginPageName: 'Login' }
  const ulmReady = vi.fn()
  const screens = { Home: bar('首页'), Login: bar('登录'), Drafts: bar('草稿', { ulmReady }) }
  const { store } = await start(screens, { loginConfig })
  await expect.element(page.getByText('登录')).toBeVisible()
  await settled(400)
  location.hash = '#/Drafts'
  // The address is first changed by hand and must fall back to the login. The wait after it gives
  // `Drafts` time to show up wrongly, which the spy would record.
  await until(() => location.hash === '#/Login')
  await settled(400)
  expect([location.hash, ulmReady.mock.calls.length]).toEqual(['#/Login', 0])
  // The same address now goes through, which shows that the missing login was what held it back.
  store.commit('ulmic/ULMIC_OP_ID', '8001')
  location.hash = '#/Drafts'
  await until(() => ulmReady.mock.calls.length)
})

test('a login lost while a screen loads comes first', async () => {
  const ulmReady = vi.fn()
  const form = bar('表单', { ulmReady })
  // A lazily loaded screen that takes half a second, long enough to lose the login in between.
  const slow = () => settled(500).then(() => form)
  const { store } = await start(
    { Home: bar('首页'), Login: bar('登录') },
    {
      routes: [{ path: '/Form', name: 'Form', component: slow, meta: { PrefixName: 'test' } }],
      start: '/Home',
      loginConfig: { loginPageName: 'Login' },
    },
  )
  store.commit('ulmic/ULMIC_OP_ID', '8001')
  await settled()
  ulmic.rootView!.ULMBase.currentPage()!.ulmOpenPage('Form')
  // Not awaited on purpose: the login must be lost while `Form` is still loading.
  store.commit('ulmic/ULMIC_OP_ID', '')
  await expect.element(page.getByText('登录')).toBeVisible()
  // Outlasts the 500 ms of loading, so a form that still opened over the login would be noticed.
  await settled(600)
  expect([location.hash, ulmic.runtime.pageList.length, ulmReady.mock.calls.length]).toEqual([
    '#/Login',
    2,
    0,
  ])
})

test('the back arrow asks the screen, and stands back while a popup is open', async () => {
  // The spy counts the current call as well, so the first press gets `1 > 1`, a no, and the second
  // `2 > 1`, a yes.
  const ulmBack = vi.fn((answer: (agreed: boolean) => void) => answer(ulmBack.mock.calls.length > 1))
  await start({ Home: bar('首页'), Form: bar('表单', { ulmBack }) })
  ulmic.rootView!.ulmOpenPage('Form')
  await expect.element(page.getByText('表单')).toBeVisible()
  await settled(400)

  // Vant sets this class on the body while a popup locks scrolling; setting it by hand imitates an
  // open popup.
  document.body.classList.add('van-overflow-hidden')
  await expect.element(page.getByText('返回')).not.toBeInTheDocument()
  document.body.classList.remove('van-overflow-hidden')
  await page.getByText('返回').click()
  await settled(100)
  expect(location.hash).toBe('#/Form')
  await page.getByText('返回').click()
  await until(() => location.hash === '#/Home')
})

test('the way back closes popups, the topmost first, and leaves those that insist on an answer', async () => {
  const popup = (closeOnClickOverlay: boolean) =>
    defineComponent({
      data: () => ({ show: true }),
      render() {
        // The popup reports its closing through `update:show`, and the screen has to store it, or
        // the popup would stay open.
        return h(Popup, { ...this.$data, closeOnClickOverlay, 'onUpdate:show': (show) => (this.show = show) })
      },
    })
  // `firm` does not close on a click beside it, which marks it as insisting on an answer; `loose`
  // does.
  const [firm, loose] = [popup(false), popup(true)]
  const render = () => h('div', { class: 'tz-screen' }, [h(firm), h(loose), h(loose)])
  await start({ Home: bar('首页'), Form: bar('表单', { render }) })
  ulmic.rootView!.ulmOpenPage('Form')
  const open = () =>
    [...document.querySelectorAll('.van-popup')].filter((one) => one.checkVisibility()).length
  // Popups open before each step back: the two loose ones go one by one, then the firm one stays
  // however often the user asks. The address must not change meanwhile.
  for (const left of [3, 2, 1, 1]) {
    await settled(600)
    expect([open(), location.hash]).toEqual([left, '#/Form'])
    askBack()
  }
})

test('a question asked by ulmBack may be answered with yes', async () => {
  // The answer arrives later, through the promise of `ask`, so the way back has to wait for it.
  const ulmBack = (answer: (agreed: boolean) => void) => void ask({ message: '确定离开？' }).then(answer)
  await start({ Home: bar('首页'), Form: bar('表单', { ulmBack }) })
  ulmic.rootView!.ulmOpenPage('Form')
  await settled(400)
  await page.getByText('返回').click()
  await page.getByText('确认').click()
  await until(() => location.hash === '#/Home')
})

test('questions queue up, each is answered once, and leaving the page means no', async () => {
  await start({ Home: bar('首页'), Form: bar('表单') })
  ulmic.rootView!.ulmOpenPage('Form')
  await settled(400)
  const first = ask({ message: '一' })
  const second = ask({ message: '二' })
  // Its turn comes after the second question, and as it no longer holds by then, it is answered
  // with no.
  const outdated = ask({ message: '三', stillHolds: () => false })
  await page.getByText('确认').click()
  expect(await first).toBe(true)
  await expect.element(page.getByText('二')).toBeVisible()
  // Going back answers the open question with no. The screen beneath stays, as the address at the
  // end shows.
  history.back()
  expect([await second, await outdated]).toEqual([false, false])
  await settled(100)
  expect(location.hash).toBe('#/Form')
})

test('the voice dialog tells its caller once', async () => {
  await start({ Home: bar('首页') })
  const [confirm, cancel] = [vi.fn(), vi.fn()]
  const press = async (name: string) => {
    // Looked up anew on each try, since the dialog may not be rendered yet when `press` is called.
    const buttons = () => [...document.querySelectorAll('#app .van-dialog button')]
    await userEvent.click(
      await until(() => buttons().find(({ textContent }) => textContent?.trim() === name)),
    )
  }
  ulmic.rootView!.showVoice(confirm, cancel)
  await press('确认')
  await settled(400)
  // Opened without callbacks: those of the first opening must not be called again, so `cancel`
  // stays at 0 although it is pressed.
  ulmic.rootView!.showVoice()
  await press('取消')
  expect([confirm.mock.calls.length, cancel.mock.calls.length]).toEqual([1, 0])
})

test('a photo that cannot be read or loaded shows a picture in its place', async () => {
  const Photos = defineComponent({
    props: { sources: { type: Array, required: true } },
    render(this: any) {
      return this.sources.map((source: string) => h(LazyPhoto, { source, key: source }))
    },
  })
  const { element } = await mountKit(Photos, { sources: ['file:///storage/1.jpg', '/missing.jpg'] })
  const sources = () => [...element.querySelectorAll('img')].map(({ src }) => src)
  // Waits until both original addresses have been replaced, whether the photo was unreadable or
  // failed to load.
  await until(() => sources().every((source) => !source.includes('missing') && !source.includes('storage')))
  await settled(200)
  // The two failures show different pictures.
  expect(new Set(sources()).size).toBe(2)
})

/**
 * Takes the directive from the app's own registry, where the plugin put it. The constant may stand
 * below its use because it is read only when `Photos` renders.
 */
const LazyPhoto = defineComponent({
  props: { source: { type: String, required: true } },
  render(this: any) {
    const { lazyImage } = this.$.appContext.directives
    return withDirectives(h('img'), [[lazyImage, this.source]])
  },
})
