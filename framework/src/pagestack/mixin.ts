import { onBeforeUnmount, onMounted, type ComponentOptions, type ComponentPublicInstance } from 'vue'
import { ulmic, type RootView } from '../runtime'
import { needOwnFlags } from '../net/flags'
import { startupGate } from '../startup'
import type { PageTarget } from '../types'
import { ULMUtility } from '../utility'
import { askBack } from './back'
import { followBrowser, watchPopups } from './browser'
import { ignoredBy, runHooks } from './hooks'
import { keepEntries } from './keep'
import { backPage, isLeaving, moved, openPage, openUrl, reloadPage } from './moves'
import {
  addPart,
  addShown,
  currentPage,
  kindOf,
  removePart,
  removeShown,
  screenOf,
  unstarted,
  type ScreenKind,
} from './screens'
import { scrollBack } from './scrolling'
import { alignStack, currentEntry, fillParams, matches, savedData, savePart } from './stack'
import { onBackButton } from '../shell/events'

const restored = new WeakMap<object, Record<string, any>>()
const restorable = new WeakSet<object>()

/**
 * Lets a screen start from its saved data. The options are shared by all instances of a component, so they are
 * wrapped once and the instance decides. Starting from the data (not writing into it) fires no watcher.
 */
function makeRestorable(options: ComponentOptions) {
  if (restorable.has(options)) return
  restorable.add(options)
  const initial = options.data as undefined | ((this: any, vm: any) => Record<string, any>)
  options.data = function (this: ComponentPublicInstance, vm: any) {
    const data = initial?.call(this, vm) ?? {}
    const saved = restored.get(this.$)
    if (!saved) return data
    const ignored = ignoredBy(this)
    const kept = Object.entries(saved).filter(([key]) => !ignored.includes(key))
    return { ...data, ...Object.fromEntries(kept) }
  }
}

/** The data that this screen or tab page is to be rebuilt from. */
function dataFor(component: ComponentPublicInstance, kind: ScreenKind) {
  const saved = savedData()
  if (kind === 'screen') return component.$options.ulmIsTabbarContainer?.call(component) ? undefined : saved
  const name = String(ulmic.router.currentRoute.value.name ?? '')
  return component.$options.ulmIsTabbarPage?.call(component) ? saved?.[name] : undefined
}

/** The switches of the screen shown: all that stands on it waits for them together, once. */
let flags: Promise<void> | undefined

/** After the start-up and the transition that brings the screen in. */
async function display(component: ComponentPublicInstance, isFirst: boolean) {
  await startupGate()
  const { runtime } = ulmic
  const transition = runtime.transitionPromise
  try {
    await transition
  } catch {
    // Another screen took this one's place before it had come in.
    return
  } finally {
    if (transition === runtime.transitionPromise) runtime.isChangePage = false
  }
  await (flags ??= needOwnFlags(currentPage()?.$options.ulmFollowsFlags?.()))
  // The user may have gone on meanwhile: a screen on its way out begins nothing any more.
  if (isLeaving()) await moved()
  const screen = screenOf(component)
  if (component.$.isUnmounted || (screen && screen !== currentPage())) return
  unstarted.delete(component)
  const { ulmReady, ulmShow } = component.$options
  if (isFirst) runHooks(component, ulmReady)
  runHooks(component, ulmShow)
}

/** A component inside a screen that keeps its data with it takes back what it had, once. */
function createPart(component: ComponentPublicInstance, name: string) {
  const entry = currentEntry()
  const { parts } = entry ?? {}
  if (parts?.[name]) restored.set(component.$, parts[name])
  delete parts?.[name]
  makeRestorable(component.$options)
  addPart(component, name)
  onBeforeUnmount(() => {
    removePart(component)
    // Opened again, it starts from what it held when it was closed, not from the last pause before.
    if (entry) savePart(component, name, entry)
  }, component.$)
}

function createScreen(component: ComponentPublicInstance, kind: 'screen' | 'tab') {
  const entry = currentEntry()
  const saved = dataFor(component, kind)
  const hadData = kind === 'screen' ? !!savedData(entry) : !!saved
  if (saved) restored.set(component.$, saved)
  if (!hadData) unstarted.add(component)
  makeRestorable(component.$options)
  addShown(kind, component)
  if (kind === 'screen') {
    const prefix = ULMUtility.getPrefixName(ulmic.router.currentRoute.value)
    ulmic.runtime.currentConfig = ulmic.runtime.configs[prefix]
    flags = undefined
  }
  onMounted(() => {
    // The tab page has been made by now, so its container may forget.
    if (kind === 'screen' && entry) {
      entry.uiCache = null
      scrollBack(component, entry.scrollTop)
    }
    display(component, !hadData).catch(console.error)
  }, component.$)
  onBeforeUnmount(() => removeShown(kind, component), component.$)
}

function listenToNetwork() {
  const tell = () => ulmic.store.commit('ulmic/ULMIC_NETWORK', navigator.onLine ? 1 : 0)
  window.addEventListener('online', tell)
  window.addEventListener('offline', tell)
}

function startRoot(root: RootView) {
  ulmic.rootView = root
  watchPopups()
  alignStack()
  fillParams(ulmic.router.currentRoute.value)
  onMounted(async () => {
    followBrowser()
    onBackButton(() => askBack())
    listenToNetwork()
    keepEntries()
    window.addEventListener('statusTap', () => {
      const page = currentPage()
      page?.$options.ulmStatusTap?.call(page)
    })
    await startupGate()
    if (ulmic.runtime.loginConfig.forceLogin) root.checkLoginState?.()
  }, root.$)
}

/** Runs in every component of the app, the control kit's too: what it does for those must cost next to nothing. */
export const pageStackMixin: ComponentOptions = {
  beforeCreate(this: ComponentPublicInstance) {
    if (!this.$.parent) return startRoot(this as RootView)
    const kind = kindOf(this.$)
    if (kind) return createScreen(this, kind)
    const { ulmReady, ulmShow, ulmPart } = this.$options
    if (ulmPart) createPart(this, ulmPart.call(this))
    if (ulmReady || ulmShow) onMounted(() => void display(this, true).catch(console.error), this.$)
  },
}

/** The nearest lower entry that belongs to another package. */
function productEntrance() {
  const { pageList, currentPageIndex, currentConfig } = ulmic.runtime
  const prefix = currentConfig ? currentConfig.PrefixName : ''
  const routes = ulmic.router.getRoutes().filter((route) => route.meta.PrefixName === prefix)
  for (let index = currentPageIndex - 1; index >= 0; index--) {
    const own = routes.some(({ name, path }) => matches({ name: String(name ?? ''), path }, pageList[index]))
    if (!own) return index
  }
  return -1
}

/** The page-stack methods of every component. */
export const pageStackMethods = {
  ulmOpenPage(this: ComponentPublicInstance | void, page: PageTarget, isUp = false, cb?: () => void) {
    openPage(this || undefined, page, isUp, cb)
  },
  ulmBackPage(
    this: ComponentPublicInstance | void,
    target?: number | PageTarget,
    isDown = false,
    cb?: () => void,
  ) {
    backPage(this || undefined, target, isDown, cb)
  },
  ulmReloadPage(this: ComponentPublicInstance | void, page: PageTarget, cb?: () => void) {
    reloadPage(this || undefined, page, cb)
  },
  /** Leaves the product's screens, back to where its first one was opened. */
  ulmBackPage2(this: ComponentPublicInstance | void) {
    const index = productEntrance()
    if (index >= 0) backPage(this || undefined, ulmic.runtime.currentPageIndex - index)
    else reloadPage(this || undefined, 'COHome')
  },
  /** Leaves the app for a full address in the same web view. */
  ulmOpenUrl(this: ComponentPublicInstance | void, url: string) {
    openUrl(url)
  },
}
