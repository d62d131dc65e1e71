import type { RouteLocationResolved } from 'vue-router'
import { ulmic } from '../runtime'
import type { PageEntry, PageTarget } from '../types'

/** The route of a page, or nothing when there is no such screen. Its parameters stay with the stack's entry. */
export function locate(page: PageTarget): RouteLocationResolved | undefined {
  const { router } = ulmic
  const { name, path, query } = typeof page === 'string' ? { name: page, path: undefined, query: {} } : page
  const [text, rest = ''] = (name ?? path ?? '').split(/(?=[?#])(.*)/s)
  const own = router.hasRoute(text) ? router.resolve({ name: text }).path : `/${text.replace(/^\//, '')}`
  const route = router.resolve(own + rest)
  const record = route.matched.at(-1)
  if (!record || record.redirect) return undefined
  return router.resolve({ path: route.path, query: { ...route.query, ...query }, hash: route.hash })
}

/** The route of an entry; nothing when it is a page outside the app. */
export function routeOf({ pageUrl }: PageEntry) {
  return locate(typeof pageUrl === 'string' ? pageUrl.replace(/^.*#(?=\/)/, '') : pageUrl)
}
