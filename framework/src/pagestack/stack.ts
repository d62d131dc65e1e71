import { toRaw, type ComponentPublicInstance } from 'vue'
import { inShell, ulmic } from '../runtime'
import { DEVICE_WIDE, putWebSession, ULMStorage } from '../storage'
import type { PageEntry, PageLocation, PageTarget } from '../types'
import { routeOf } from './address'
import { address, historyPlace } from './history'
import { ignoredBy } from './hooks'
import { partsOf, unstarted, type shownScreen } from './screens'
import { scrollArea } from './scrolling'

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

function dataOf(component: ComponentPublicInstance, ignored = ignoredBy(component)) {
  return Object.fromEntries(Object.entries(toRaw(component.$.data)).filter(([key]) => !ignored.includes(key)))
}

export function savePart(part: ComponentPublicInstance, name: string, entry: PageEntry) {
  entry.parts = { ...entry.parts, [name]: dataOf(part) }
}

/** Whose data each entry holds: a screen that the user returns to is another component. */
export const savedFrom = new WeakMap<PageEntry, object>()

/** Puts the data of the screen shown into its entry, from which it is rebuilt when the user returns. */
export function saveScreen({ page, shown }: ReturnType<typeof shownScreen>, entry?: PageEntry) {
  // A screen that was left before its hooks ran starts anew when the user returns.
  if (!page || !shown || !entry || unstarted.has(shown)) return
  const data = dataOf(shown, [...ignoredBy(page), ...ignoredBy(shown)])
  savedFrom.set(entry, page)
  const isContainer = page !== shown
  entry.uiCache = isContainer ? { [String(ulmic.router.currentRoute.value.name)]: data } : data
  // A part that has not been opened since the last return keeps what it had.
  for (const [name, part] of partsOf(page)) savePart(part, name, entry)
  entry.scrollTop = scrollArea(page)?.scrollTop
}

/** The text of each entry, with the fields that it was made of. */
let texts = new WeakMap<PageEntry, { fields: unknown[]; text: string }>()

export const forgetTexts = () => void (texts = new WeakMap())

/** A screen can hold much, and those below the one shown stay as they are: only what is new is put into text. */
function textOf(entry: PageEntry) {
  const fields = Object.entries(entry).flat()
  const last = texts.get(entry)
  if (last?.fields.length === fields.length && fields.every((field, at) => field === last.fields[at])) {
    return last.text
  }
  const text = JSON.stringify(entry)
  texts.set(entry, { fields, text })
  return text
}

const textOfAll = (entries: PageEntry[]) => `[${entries.map(textOf)}]`

/** Mirrors the stack into the web view's session store, where it survives a reload. */
export function writeStack(list = ulmic.runtime.pageList, index = ulmic.runtime.currentPageIndex) {
  const { opId } = ulmic.store.state.ulmic
  // After a logout, and until a start knows who is there, they are still his who had them last.
  if (opId) ULMStorage.putWebSessionValue('pageOwner', opId)
  const put = (entries: PageEntry[]) =>
    putWebSession(['pageList'], [entries], textOfAll) && putWebSession(['currentPageIndex'], [index])
  const bare = (entry: PageEntry) => ({ ...entry, uiCache: null, parts: undefined })
  // What the screens hold may be more than the store takes. What is being typed, the way back and the parameters
  // matter more than the screens below.
  if (put(list) || put(list.map((entry, at) => (at === index ? entry : bare(entry))))) return
  put(list.map(bare))
}

/** Leaves only the screen shown, with `home` to go back to: those before it were another user's. */
export function forgetScreens(home: PageTarget) {
  const { runtime } = ulmic
  const [first] = runtime.pageList
  const entry = currentEntry()
  if (!entry) return
  runtime.pageList = entry === first ? [entry] : [{ pageUrl: home, place: first.place }, entry]
  runtime.currentPageIndex = runtime.pageList.length - 1
  // At once: a reload would bring the others back.
  writeStack()
}

/** In another tab of the browser somebody else may have logged in meanwhile. The phone shell has no tabs. */
function isAnotherUsers(owner: string) {
  let opId = ''
  if (!inShell()) ULMStorage.getSavedValue('opId', (saved) => (opId = saved), DEVICE_WIDE)
  return !!owner && !!opId && owner !== opId
}

export function readStack() {
  const [pageList, index, owner] = ULMStorage.getWebSessionValue([
    'pageList',
    'currentPageIndex',
    'pageOwner',
  ])
  const isReadable = Array.isArray(pageList) && !isAnotherUsers(owner)
  const list: PageEntry[] = isReadable ? pageList.filter((entry) => entry?.pageUrl) : []
  const last = Math.max(list.length - 1, 0)
  ulmic.runtime.pageList = list
  ulmic.runtime.currentPageIndex = Number.isInteger(index) ? Math.min(Math.max(index, 0), last) : last
}

/** The entry whose address the browser shows, at its place in the history; -1 for one that the stack doesn't know. */
export function entryAtAddress() {
  const { pageList, currentPageIndex } = ulmic.runtime
  const place = historyPlace()
  return pageList.findIndex((entry, index) => {
    // A page beside the app may have written the entry, without its place.
    const isThere = entry.place === place || (!entry.place && index === currentPageIndex)
    return isThere && routeOf(entry)?.fullPath === address()
  })
}

/** After a load of the page: an address that the stack doesn't know goes on top. */
export function alignStack() {
  const { runtime } = ulmic
  const place = historyPlace()
  const known = entryAtAddress()
  if (known >= 0) {
    runtime.currentPageIndex = known
  } else {
    const below = runtime.pageList.filter((entry) => !(entry.place! >= place))
    runtime.pageList = [...below, { pageUrl: window.location.href, place }]
    runtime.currentPageIndex = below.length
  }
  writeStack()
}

/** A screen finds the parameters that it was opened with in its route, also after a reload or a way back. */
export function fillParams(route: { params: Record<string, any> }) {
  const { params } = currentEntry() ?? {}
  if (hasFields(params) && !hasFields(route.params)) route.params = { ...params }
}
