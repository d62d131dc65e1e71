import type { ComponentInternalInstance, ComponentPublicInstance } from 'vue'

/** Components that only carry another one: no screen has them as a parent in its own eyes. */
const CARRIERS = new Set(['RouterView', 'BaseTransition', 'KeepAlive', 'AsyncComponentWrapper'])

function isCarrier({ type }: ComponentInternalInstance) {
  return typeof type === 'function' || CARRIERS.has((type as { name?: string }).name ?? '')
}

/** The component that a router view shows `instance` in, or nothing when no router view shows it. */
function routedHost(instance: ComponentInternalInstance) {
  let routed = false
  let host = instance.parent
  while (host && isCarrier(host)) {
    routed ||= (host.type as { name?: string }).name === 'RouterView'
    host = host.parent
  }
  return routed ? host : null
}

export type ScreenKind = 'screen' | 'tab' | undefined

/** A screen is shown by the root component's router view, a tab page by that of the tab container. */
export function kindOf(instance: ComponentInternalInstance): ScreenKind {
  if (!instance.parent || !isCarrier(instance.parent)) return undefined
  const host = routedHost(instance)
  if (!host) return undefined
  if (!host.parent) return 'screen'
  return host.proxy?.$options.ulmIsTabbarContainer?.call(host.proxy) ? 'tab' : undefined
}

const shown: Record<'screen' | 'tab', ComponentPublicInstance[]> = { screen: [], tab: [] }

export function addShown(kind: 'screen' | 'tab', component: ComponentPublicInstance) {
  shown[kind].push(component)
}

export function removeShown(kind: 'screen' | 'tab', component: ComponentPublicInstance) {
  const at = shown[kind].indexOf(component)
  if (at >= 0) shown[kind].splice(at, 1)
}

export function isPage(component?: ComponentPublicInstance | null) {
  return !!component && kindOf(component.$) === 'screen'
}

/** The screen shown; during a change of screens the newer one. */
export function currentPage(): ComponentPublicInstance | undefined {
  return shown.screen.at(-1)
}

export function currentTabPage(): ComponentPublicInstance | undefined {
  return shown.tab.at(-1)
}

/** The screen, and what the user sees of it: in a tab container the tab page. */
export function shownScreen() {
  const page = currentPage()
  return { page, shown: page?.$options.ulmIsTabbarContainer?.call(page) ? currentTabPage() : page }
}

/** Screens and tab pages whose first hooks have yet to run. */
export const unstarted = new WeakSet<ComponentPublicInstance>()

/** Components inside a screen whose data are kept with it, by the name that they gave themselves. */
const parts = new Map<ComponentPublicInstance, string>()

export function addPart(component: ComponentPublicInstance, name: string) {
  parts.set(component, name)
}

export const removePart = (component: ComponentPublicInstance) => void parts.delete(component)

export const partsOf = (page: ComponentPublicInstance) =>
  [...parts].filter(([part]) => screenOf(part) === page).map(([part, name]) => [name, part] as const)

/** The screen that a component belongs to. */
export function screenOf(component: ComponentPublicInstance): ComponentPublicInstance | undefined {
  let instance: ComponentInternalInstance | null = component.$
  while (instance) {
    if (instance.proxy && shown.screen.includes(instance.proxy)) return instance.proxy
    instance = instance.parent
  }
  return undefined
}
