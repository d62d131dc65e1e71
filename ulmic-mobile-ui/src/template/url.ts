export interface TemplateUrl {
  path: string
  /** The query's items as they stand, and split at every "="; nothing is decoded. */
  items: { text: string; parts: string[] }[]
}

/** The addresses that descriptors carry. What an item means differs by who reads it. */
export function readTemplateUrl(url: string): TemplateUrl {
  const at = url.indexOf('?')
  if (at < 0) return { path: url, items: [] }
  const items = url
    .slice(at + 1)
    .split('&')
    .filter(Boolean)
  return { path: url.slice(0, at), items: items.map((text) => ({ text, parts: text.split('=') })) }
}

/** The items as fixed parameters; one without a value sends the empty text. */
export const itemParams = ({ items }: TemplateUrl): Record<string, string> =>
  Object.fromEntries(items.map(({ parts: [name, value = ''] }) => [name, value]))
