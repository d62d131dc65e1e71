/*
 * Runs the simulated back ends inside Vite's dev and preview servers. Both hooks load the server
 * module first and then mount one middleware; the dev hook also reloads the module when a file in
 * this folder changes.
 */
import type { IncomingMessage, ServerResponse } from 'node:http'
import { dirname } from 'node:path'
import { fileURLToPath } from 'node:url'
import { runnerImport, type Connect, type Plugin } from 'vite'

type Serve = (request: IncomingMessage, response: ServerResponse, next: () => void) => Promise<void>

const folder = fileURLToPath(new URL('.', import.meta.url))

/** The back ends that a developer's machine lacks, on the page's own host. An edited one works at once. */
export function simulatedServers(): Plugin {
  let serve: Serve
  const load = async () => {
    const { module } = await runnerImport<{ serve: Serve }>(`${folder}server.ts`)
    serve = module.serve
  }
  const listen = async (middlewares: Connect.Server) => {
    await load()
    middlewares.use((request, response, next) => {
      // Reads the variable anew for each request, so a reload takes effect without mounting the
      // middleware again.
      serve(request, response, next).catch((error) => {
        console.error(error)
        response.statusCode = 500
        response.end()
      })
    })
  }
  return {
    name: 'simulated-servers',
    configurePreviewServer: ({ middlewares }) => listen(middlewares),
    async configureServer({ middlewares, watcher }) {
      await listen(middlewares)
      watcher.add(folder)
      watcher.on('all', (_, file) => {
        // The folder path ends with a slash, which dirname leaves off, hence the slice.
        if (dirname(file).startsWith(folder.slice(0, -1))) load().catch(console.error)
      })
    },
  }
}
