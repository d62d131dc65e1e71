import { readFile } from 'node:fs/promises'
import { fileURLToPath } from 'node:url'
import type { Plugin } from 'vite'

const PAGE = '/example/index.html'
const folder = fileURLToPath(new URL('.', import.meta.url))

/** Serves the plugin test page beside the app, as it lies on the phone. */
export const testPage = (): Plugin => ({
  name: 'plugin-test-page',
  apply: 'serve',
  enforce: 'pre',
  resolveId: (id) => (id.startsWith('/example/') ? folder + id.slice('/example/'.length) : undefined),
  configureServer(server) {
    server.middlewares.use(async (request, response, next) => {
      if (request.url?.split('?')[0] !== PAGE) return next()
      const html = await readFile(`${folder}index.html`, 'utf8')
      response.setHeader('Content-Type', 'text/html; charset=utf-8')
      response.end(await server.transformIndexHtml(PAGE, html))
    })
  },
})
