import { randomUUID } from 'node:crypto'
import type { IncomingMessage, ServerResponse } from 'node:http'
import qs from 'qs'
import type { Connect, Plugin } from 'vite'
import { readMultipart } from './multipart.ts'
import { servers } from './servers.ts'
import { SimAnswer, SimPage, type SimFile, type SimHandler } from './types.ts'

/**
 * The back ends that a developer's machine lacks, on the page's own host.
 *
 * Every visitor with a cookie `simulator=NAME` has a world of data to himself, so that tests do not meet.
 * A POST to /__simulator/behave with {path, outcome, delay, times} makes calls whose path contains `path`
 * (all, when it is empty) slow or failing: outcome "fail" (business failure, with `message`), "expired"
 * (login over), "error" (status 500) or "silent" (no answer). /__simulator/reset starts the world afresh.
 */
interface Behaviour {
  path?: string
  outcome?: 'ok' | 'fail' | 'expired' | 'error' | 'silent'
  message?: string
  delay?: number
  times?: number
}

interface World {
  handlers: Record<string, SimHandler>
  pictures: Map<string, { content: Buffer; type: string }>
  behaviours: Behaviour[]
  /** The calls received, newest last; read by tests at /__simulator/calls. */
  calls: { path: string; params: unknown }[]
}

const worlds = new Map<string, World>()

function newWorld(): World {
  return {
    handlers: Object.assign({}, ...servers.map((server) => server())),
    pictures: new Map(),
    behaviours: [],
    calls: [],
  }
}

function worldName(request: IncomingMessage) {
  return /(?:^|;\s*)simulator=([^;]+)/.exec(request.headers.cookie ?? '')?.[1] ?? ''
}

function worldOf(name: string) {
  const world = worlds.get(name) ?? newWorld()
  worlds.set(name, world)
  return world
}

function readBody(request: IncomingMessage) {
  return new Promise<Buffer>((resolve, reject) => {
    const parts: Buffer[] = []
    request.on('data', (part: Buffer) => parts.push(part))
    request.on('end', () => resolve(Buffer.concat(parts)))
    request.on('error', reject)
  })
}

/** The handler of a path, with or without the package prefix that "web" builds put before it. */
function findHandler(handlers: World['handlers'], path: string) {
  for (const known of [path, path.replace(/^\/[^/]+/, '')]) {
    if (Object.prototype.hasOwnProperty.call(handlers, known))
      return { path: known, handler: handlers[known] }
  }
  return undefined
}

function send(response: ServerResponse, status: number, body: unknown) {
  response.statusCode = status
  response.setHeader('Content-Type', 'application/json;charset=utf-8')
  response.end(JSON.stringify(body))
}

async function control(action: string, request: IncomingMessage, response: ServerResponse) {
  const name = worldName(request)
  const world = worldOf(name)
  if (action === 'behave') {
    const behaviour = JSON.parse((await readBody(request)).toString() || '{}') as Behaviour
    if (behaviour.outcome || behaviour.delay) world.behaviours.push(behaviour)
    else world.behaviours = []
  } else if (action === 'reset') {
    worlds.delete(name)
  } else if (action === 'calls') {
    return send(response, 200, world.calls)
  }
  send(response, 200, {})
}

function takeBehaviour(world: World, path: string) {
  const behaviour = [...world.behaviours].reverse().find((entry) => path.includes(entry.path ?? ''))
  if (behaviour?.times != null && --behaviour.times <= 0) {
    world.behaviours.splice(world.behaviours.indexOf(behaviour), 1)
  }
  return behaviour
}

const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms))

async function serve(request: IncomingMessage, response: ServerResponse, next: Connect.NextFunction) {
  const address = new URL(request.url ?? '/', 'http://localhost')
  const [, action] = /^\/__simulator\/(behave|reset|calls)$/.exec(address.pathname) ?? []
  if (action) return control(action, request, response)

  const world = worldOf(worldName(request))
  const picture = /^\/__simulator\/pictures\/([\w-]+)/.exec(address.pathname)
  if (picture) {
    const kept = world.pictures.get(picture[1])
    response.statusCode = kept ? 200 : 404
    if (kept) response.setHeader('Content-Type', kept.type)
    return response.end(kept?.content)
  }

  const found = findHandler(world.handlers, decodeURIComponent(address.pathname))
  if (!found) return next()

  const body = await readBody(request)
  const kind = request.headers['content-type'] ?? ''
  let params: Record<string, any> = qs.parse(address.search.slice(1))
  let files: Record<string, SimFile> = {}
  if (kind.startsWith('multipart/form-data')) {
    const parts = readMultipart(body, kind)
    params = { ...params, ...parts.fields }
    files = parts.files
  } else if (kind.startsWith('application/json')) {
    params = { ...params, ...JSON.parse(body.toString() || '{}') }
  } else {
    params = { ...params, ...qs.parse(body.toString(), { arrayLimit: 10_000, parameterLimit: 100_000 }) }
  }
  world.calls.push({ path: found.path, params })
  if (world.calls.length > 500) world.calls.shift()

  const behaviour = takeBehaviour(world, found.path)
  if (behaviour?.delay) await pause(behaviour.delay)
  switch (behaviour?.outcome) {
    case 'silent':
      return
    case 'error':
      return send(response, 500, {})
    case 'expired':
      return send(response, 200, { responseCode: '10001003', message: '登录已失效，请重新登录' })
    case 'fail':
      return send(response, 200, { responseCode: '200001', message: behaviour.message ?? '服务处理失败' })
  }

  const keepPicture = (content: Buffer, type: string) => {
    const id = randomUUID()
    world.pictures.set(id, { content, type })
    // Lists of attached files tell a picture by its ending.
    return `/__simulator/pictures/${id}.${type.split(/[/+]/)[1]}`
  }
  const result = await found.handler({
    path: found.path,
    params,
    files,
    headers: request.headers,
    keepPicture,
  })
  if (result instanceof SimPage) {
    response.setHeader('Content-Type', 'text/html;charset=utf-8')
    return response.end(result.html)
  }
  send(
    response,
    200,
    result instanceof SimAnswer
      ? result.envelope
      : { responseCode: '100000', message: '操作成功', result: result ?? null, args: {} },
  )
}

export function simulatedServers(): Plugin {
  const listen = (middlewares: Connect.Server) => {
    middlewares.use((request, response, next) => {
      serve(request, response, next).catch((error) => {
        console.error(error)
        send(response, 500, {})
      })
    })
  }
  return {
    name: 'simulated-servers',
    configureServer: (server) => listen(server.middlewares),
    configurePreviewServer: (server) => listen(server.middlewares),
  }
}
