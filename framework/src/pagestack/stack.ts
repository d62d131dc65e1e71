import { ulmic } from '../runtime'
import { ULMStorage } from '../storage'
import type { PageEntry, PageLocation, PageTarget } from '../types'
import { currentPage, currentTabPage, hasBegun } from './screens'
import type { ComponentPublicInstance } from 'vue'

/** Does a target lead to this entry? An entry kept as text matches when the text contains path or name. */
export function matches(target: PageLocation | undefined, entry: PageEntry | undefined): boolean {
  if (!target || !entry) return false
  const { name, path } = target
  const { pageUrl } = entry
  if (typeof pageUrl === 'string') {
    return (!!path && pageUrl.includes(path)) || (!!name && pageUrl.includes(name))
  }
  return (!!name && name === pageUrl.name) || (!!path && path === pageUrl.path)
}

/** How many screens a back move goes back: never below the bottom of the stack. */
export function backSteps(target?: number | PageTarget): number {
  const { pageList, currentPageIndex } = ulmic.runtime
  let steps = 1
  if (typeof target === 'number') {
    steps = target
  } else if (target) {
    const name = typeof target === 'string' ? target : target.name
    const found = pageList.findIndex((entry) => matches({ name }, entry))
    if (found >= 0 && found < currentPageIndex) steps = currentPageIndex - found
  }
  return Math.min(steps, currentPageIndex)
}

export function currentEntry(): PageEntry | undefined {
  return ulmic.runtime.pageList[ulmic.runtime.currentPageIndex]
}

const hasFields = (record: unknown): record is Record<string, any> =>
  typeof record === 'object' && record !== null && Object.keys(record).length > 0

export function savedData(entry = currentEntry()) {
  return hasFields(entry?.uiCache) ? entry.uiCache : undefined
}

/** The component's own data less what it does not want kept: the values themselves, without their wrapping. */
function ownData(component: ComponentPublicInstance, ignored: string[]) {
  const data = component.$.data
  return Object.fromEntries(
    Object.keys(data)
      .filter((key) => !ignored.includes(key))
      .map((key) => [key, data[key]]),
  )
}

const ignoredBy = (component: ComponentPublicInstance): string[] =>
  component.$options.ulmIgnore?.call(component) ?? []

/** Puts the data of the screen shown into its entry, from which it is rebuilt when the user returns. */
export function saveScreen() {
  const page = currentPage()
  const entry = currentEntry()
  if (!page || !entry) return
  if (page.$options.ulmIsTabbarContainer?.call(page)) {
    const tab = currentTabPage()
    const name = ulmic.router.currentRoute.value.name
    if (tab && name && hasBegun(tab)) {
      entry.uiCache = { [String(name)]: ownData(tab, [...ignoredBy(page), ...ignoredBy(tab)]) }
    }
  } else if (hasBegun(page)) {
    entry.uiCache = ownData(page, ignoredBy(page))
  }
}

/** Mirrors the stack up to `end` into the web view's session store, where it survives a reload. */
export function writeStack(end = ulmic.runtime.pageList.length) {
  const { pageList, currentPageIndex } = ulmic.runtime
  ULMStorage.putWebSessionValue(
    ['pageList', 'currentPageIndex'],
    [pageList.slice(0, end), Math.min(currentPageIndex, end)],
  )
}

export function readStack() {
  const [pageList, index] = ULMStorage.getWebSessionValue(['pageList', 'currentPageIndex'])
  const list: PageEntry[] = Array.isArray(pageList) ? pageList.filter((entry) => entry?.pageUrl) : []
  const last = Math.max(list.length - 1, 0)
  ulmic.runtime.pageList = list
  ulmic.runtime.currentPageIndex = Number.isInteger(index) ? Math.min(Math.max(index, 0), last) : last
}

/**
 * Brings the stack in line with the route in the address, which changes without the stack when the page was
 * reloaded at another address or the user comes back from a page outside the app.
 */
export function alignStack() {
  const { runtime, router } = ulmic
  const { name, path } = router.currentRoute.value
  const route = { name: String(name ?? ''), path }
  const { pageList, currentPageIndex: index } = runtime
  if (matches(route, pageList[index])) return
  if (matches(route, pageList[index - 1])) {
    runtime.currentPageIndex = index - 1
  } else {
    pageList.splice(index + 1)
    pageList.push({ pageUrl: window.location.href })
    runtime.currentPageIndex = pageList.length - 1
  }
  writeStack()
}

/** A screen finds the parameters that it was opened with in its route, also after a reload or a way back. */
export function fillParams(route: { params: Record<string, any> }) {
  const { params } = currentEntry() ?? {}
  if (hasFields(params) && !hasFields(route.params)) route.params = { ...params }
}
