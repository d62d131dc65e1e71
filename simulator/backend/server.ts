import { randomUUID } from 'node:crypto'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { refusal, takeBehaviour, withFields } from './behaviour.ts'
import { control } from './control.ts'
import { readParams } from './request.ts'
import { callsOf } from './servers.ts'
import { SimAnswer, SimPage, type SimHandler } from './types.ts'
import { SimWorld } from './world.ts'

interface Entered {
  world: SimWorld
  calls: Map<string, SimHandler>
  /** When it was asked last. */
  visited: number
}

/** Every visitor with a cookie `simulator=NAME` has a world to himself, so that tests do not meet. */
const worlds = new Map<string, Entered>()

function begin(): Entered {
  const world = new SimWorld()
  return { world, calls: callsOf(world), visited: 0 }
}

// Servers that don't fit together are told at the start.
begin()

const HOUR = 3_600_000

/** A world holds every photo that was sent to it: one that nobody has visited for an hour makes room for a new one. */
function makeRoom() {
  for (const [name, { visited }] of worlds) if (Date.now() - visited > HOUR) worlds.delete(name)
}

function enter(name: string) {
  if (!worlds.has(name)) makeRoom()
  const entered = worlds.get(name) ?? begin()
  entered.visited = Date.now()
  worlds.set(name, entered)
  return entered
}

/** Test files that run side by side in the browser are told apart by the page that asks. */
const nameOf = ({ headers }: IncomingMessage) =>
  /(?:^|;\s*)simulator=([^;]+)/.exec(headers.cookie ?? '')?.[1] ??
  /[?&]iframeId=([^&]+)/.exec(headers.referer ?? '')?.[1] ??
  ''

const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms))

function send(response: ServerResponse, status: number, body: unknown) {
  response.statusCode = status
  response.setHeader('Content-Type', 'application/json;charset=utf-8')
  response.end(JSON.stringify(body))
}

function sendPage(response: ServerResponse, html: string) {
  response.setHeader('Content-Type', 'text/html;charset=utf-8')
  response.end(html)
}

function sendPicture({ pictures }: SimWorld, id: string, response: ServerResponse) {
  const kept = pictures.get(id)
  response.statusCode = kept ? 200 : 404
  if (kept) response.setHeader('Content-Type', kept.type)
  response.end(kept?.content)
}

/** Keeps a picture and answers its address. */
const keepIn =
  ({ pictures }: SimWorld) =>
  (content: Buffer, type: string) => {
    const id = randomUUID()
    pictures.set(id, { content, type })
    // Lists of attached files tell a picture by its ending.
    return `/__simulator/pictures/${id}.${type.split(/[/+]/)[1]}`
  }

export async function serve(request: IncomingMessage, response: ServerResponse, next: () => void) {
  const address = new URL(request.url ?? '/', 'http://localhost')
  const name = nameOf(request)
  const { world, calls } = enter(name)

  const [isOwn, action = '', id] = /^\/__simulator(?:\/(\w+)(?:\/([\w-]+).*)?)?$/.exec(address.pathname) ?? []
  if (action === 'pictures') return sendPicture(world, id, response)
  if (isOwn) {
    if (action === 'reset') worlds.delete(name)
    const told = await control(world, action, (await readParams(request, address)).params)
    return told instanceof SimPage ? sendPage(response, told.html) : send(response, 200, told ?? {})
  }

  // "web" builds put the package's name before the path.
  const asked = decodeURIComponent(address.pathname)
  const path = [asked, asked.replace(/^\/[^/]+/, '')].find((known) => calls.has(known))
  if (path === undefined) return next()

  const { params, files } = await readParams(request, address)
  world.received.push({ path, params })
  if (world.received.length > 500) world.received.shift()

  const behaviour = takeBehaviour(world, path)
  const { outcome = 'ok', delay = 0, done, twice, result } = behaviour
  const handle = () =>
    calls.get(path)!({ path, params, files, headers: request.headers, keepPicture: keepIn(world) })
  const answered = outcome === 'ok' || done ? await handle() : undefined
  const given = twice ? await handle() : answered

  if (delay) await pause(delay)
  if (outcome === 'silent') return
  if (outcome === 'error') return send(response, 500, {})
  const shown = refusal(behaviour) ?? withFields(given, result)
  if (shown instanceof SimPage) return sendPage(response, shown.html)
  if (shown instanceof SimAnswer) return send(response, 200, shown.envelope)
  send(response, 200, { responseCode: '100000', message: '操作成功', result: shown ?? null, args: {} })
}
