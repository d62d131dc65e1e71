import { gzipSync } from 'node:zlib'
import type { Plugin } from 'vite'

/**
 * What comes together comes in one file: few files open a screen sooner than many small ones. The higher a file's
 * priority, the earlier it picks, each time with all that its parts need; charts and the like stay on their own.
 */
export const files = [
  { name: 'start', tags: ['$initial' as const], priority: 4 },
  { name: 'home', test: /ruvo-common[\\/]src[\\/]pages[\\/](home|tabbar)[\\/]/, priority: 3 },
  // For the kit and for products: neither brings it to those who need no rich text.
  { name: 'cleanHtml', test: /cleanHtml/, priority: 3 },
  {
    name: 'kit',
    test: /node_modules[\\/]@?vant[\\/]|ulmic-mobile-ui[\\/]src[\\/](?!charts|.*foldedHtml)/,
    priority: 2,
  },
  { name: 'shared', test: /ruvo-shared/, priority: 1 },
  { debugName: 'package', name: (id: string) => /[\\/](ruvo-[\w-]+)[\\/]src[\\/]/.exec(id)?.[1] },
]

/** Fails the build when more script comes before the login than a slow network brings at once. */
export function limitStart(maxKilobytes: number): Plugin {
  return {
    name: 'limit-start',
    writeBundle(_options, bundle) {
      const start = new Set(Object.values(bundle).filter((file) => file.type === 'chunk' && file.isEntry))
      let bytes = 0
      for (const file of start) {
        if (file.type !== 'chunk') continue
        bytes += gzipSync(file.code).length
        for (const name of file.imports) start.add(bundle[name])
      }
      const kilobytes = Math.round(bytes / 1000)
      if (kilobytes <= maxKilobytes) return
      this.error(
        `${kilobytes} kB of script come before the login, ${maxKilobytes} at most: ` +
          'load with import() what only a later screen needs',
      )
    },
  }
}
