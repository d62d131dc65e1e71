import type { RouteComponent, RouteRecordRaw } from 'vue-router'

/** A screen: route name, title and folder; last its path, where that doesn't follow from the name. */
export type ScreenRow = [name: string, title: string, folder: string, path?: string]

const pathOf = (name: string) => `/${name.replace(/^[A-Z]{2}/, (prefix) => prefix.toLowerCase())}`

/**
 * The routes of a package's screens. `found` is what `import.meta.glob` says of its folder `pages`: a row whose
 * folder isn't there yet is left out, and whoever opens it reads that the screen is still to come.
 */
export function screenRoutes(rows: ScreenRow[], found: Record<string, () => Promise<unknown>>) {
  return rows.flatMap(([name, title, folder, path = pathOf(name)]): RouteRecordRaw[] => {
    const component = found[`./pages/${folder}/index.vue`] as (() => Promise<RouteComponent>) | undefined
    return component ? [{ name, path, component, meta: { title } }] : []
  })
}
