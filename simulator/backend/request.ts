/*
 * Collects the body of a call and merges it with the query into one set of parameters. The content
 * type picks the parser: multipart also yields files, JSON or plain text is parsed as JSON, and
 * the rest is read as a form.
 */
import type { IncomingMessage } from 'node:http'
import qs from 'qs'
import { readMultipart } from './multipart.ts'
import type { SimFile } from './types.ts'

function readBody(request: IncomingMessage) {
  return new Promise<Buffer>((resolve, reject) => {
    const parts: Buffer[] = []
    request.on('data', (part: Buffer) => parts.push(part))
    request.on('end', () => resolve(Buffer.concat(parts)))
    request.on('error', reject)
  })
}

/** The parameters and files of a call, whatever way they travelled. */
export async function readParams(request: IncomingMessage, address: URL) {
  const body = await readBody(request)
  const kind = request.headers['content-type'] ?? ''
  // The query goes in first, so a body field of the same name replaces it.
  const params: Record<string, any> = qs.parse(address.search.slice(1))
  let files: Record<string, SimFile> = {}
  if (kind.startsWith('multipart/form-data')) {
    const parts = readMultipart(body, kind)
    Object.assign(params, parts.fields)
    files = parts.files
  } else if (/^(application\/json|text\/plain)/.test(kind)) {
    Object.assign(params, JSON.parse(body.toString() || '{}'))
  } else {
    // The raised limits keep long lists whole, where the defaults of qs would cut or reshape them.
    Object.assign(params, qs.parse(body.toString(), { arrayLimit: 10_000, parameterLimit: 100_000 }))
  }
  return { params, files }
}
