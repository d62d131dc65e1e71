import type { PageLocation } from '#framework'

type Fields = Record<string, any>

/** The name of the screen, and what stands between the link's first "?" and the next one. */
function split(link: string) {
  const [name, query = ''] = link.split('?')
  return { name, query }
}

/** A menu's link: pieces without exactly one "=" are dropped. */
export function parseMenuLink(link: string): PageLocation {
  const at = link.indexOf('?')
  const pieces = at < 0 ? [] : link.slice(at + 1).split('&')
  const pairs = pieces.map((piece) => piece.split('=')).filter((parts) => parts.length === 2)
  return { name: split(link).name, params: Object.fromEntries(pairs) }
}

/** A message's link: every named piece counts, and the screen learns that a message opened it. */
export function parseMessageLink(link: string): PageLocation {
  const { name, query } = split(link)
  const pairs = query.split('&').map((piece) => piece.split('='))
  const given = Object.fromEntries(pairs.filter(([key]) => key).map(([key, value = '']) => [key, value]))
  const params: Fields = { from: 'Message', ...given }
  if (name === 'SCTaskRecord') {
    const taskRecordIdList = [params.taskRecordId || 0]
    Object.assign(params, { type: 'message', currentIndex: 0, taskRecordIdList })
  }
  return { name, params }
}

/**
 * Adds fields to an address. The pages that read them take the values as they stand; only what would end a
 * value early is escaped.
 */
export function appendQuery(address: string, fields: Fields, write = (text: string) => text) {
  const text = (value: unknown) =>
    write(value == null ? '' : String(value))
      .replace(/&/g, '%26')
      .replace(/#/g, '%23')
  const query = Object.entries(fields).map(([name, value]) => `${name}=${text(value)}`)
  return `${address}${address.includes('?') ? '&' : '?'}${query.join('&')}`
}
